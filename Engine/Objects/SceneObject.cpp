/*
 * Leads scene objects through their life: making, switching on and off, family, pose, calls by
 * name and the end. Steps and operations of components run in the middle of this and may switch,
 * move or destroy the very things being handled, so lists are copied as references first and
 * states are asked again afterwards. Whether an object is active follows from its own switch and
 * from its parent or scene, and is worked out anew after each change to them here. World poses are
 * worked out when read and forgotten down the tree when something moves.
 */
#include "SceneObject.h"

#include <algorithm>

#include "Destruction.h"
#include "Engine/Log/Log.h"
#include "Engine/Scenes/Scene.h"
#include "Steps.h"

template const Class& ClassOf<Component>();
template const Class& ClassOf<SceneObject>();
template const Type& TypeOf<Ref<SceneObject>>();

namespace {
    // Not found is no error: most callers ask whether something is there.
    SceneObject* Walk(SceneObject* from, std::string_view path, SceneObject* (*step)(SceneObject*, std::string_view)) {
        while (from && !path.empty()) {
            const size_t end = std::min(path.find('/'), path.size());
            from = step(from, path.substr(0, end));
            // "Body/Head" loses 5 characters, then "Head" only its 4, as no slash follows;
            // removing more than is left would be undefined.
            path.remove_prefix(std::min(end + 1, path.size()));
        }
        return from;
    }
}

Ref<SceneObject> SceneObject::Make(const std::string& name, Ref<SceneObject> parent) {
    auto* object = new SceneObject(name);
    if (parent) object->Join(*parent);
    else Scenes::Active().Take(*object);
    object->UpdateActive();
    return object;
}

SceneObject::~SceneObject() = default;

void SceneObject::SetLayer(int layer) {
    if (layer < 0 || layer > 31) throw BadValue("layers are numbered 0 to 31, not " + std::to_string(layer));
    _layer = layer;
}

// ---------------------------------------------------------------- coming and going

void SceneObject::SetActive(bool active) {
    _ownActive = active;
    UpdateActive();
}

void SceneObject::UpdateActive() {
    // Below a parent only the parent's state counts, and a root asks its scene. Without either, as
    // with a template, it stays off. Once _ending is set, nothing switches it on again.
    const bool active = _ownActive && !_ending && (_parent ? _parent->_active : _scene && _scene->IsAwake());
    if (active == _active) return;
    if (!active) return SwitchOff();

    std::vector<Ref<Component>> woken;
    // The whole tree is marked before the first step runs, so steps see the final state of their
    // relatives.
    MarkActive(true, woken);
    Wake(woken);
}

void SceneObject::SwitchOff() {
    std::vector<Ref<Component>> components;
    MarkActive(false, components);
    for (const Ref<Component>& component : components) {
        // A last step may have switched it on again, or taken it out of here.
        const auto isOff = [&] { return component && !component->_object->_active; };
        if (isOff()) Deactivate(*component);
        if (isOff()) Routines::StopAll(*component);
    }
}

// Only marks and gathers. No step runs in here, so the plain lists can't change underway. A child
// that is switched off itself is passed over with all below it, since those stay inactive either
// way. Parents come before children in the result, and so do their steps.
void SceneObject::MarkActive(bool active, std::vector<Ref<Component>>& changed) {
    _active = active;
    for (Component* component : _components) changed.push_back(component);
    for (SceneObject* child : _children)
        if (child->_ownActive && child->_active != active) child->MarkActive(active, changed);
}

// All are created before the first one is activated, so that in its activated step each finds the others ready.
// Those that are switched off by then have their turn when they are switched on.
void SceneObject::Wake(const std::vector<Ref<Component>>& components) {
    // Activate turns back while this is set, so a created step that switches things on can't
    // activate one of these too early. None needs a check for being destroyed yet, as no step has
    // run since they were gathered.
    for (const Ref<Component>& component : components) component->_waking = true;
    for (const Ref<Component>& component : components)
        if (component && component->_object->_active) Create(*component);
    for (const Ref<Component>& component : components) {
        if (!component) continue;
        component->_waking = false;
        Activate(*component);
    }
}

void SceneObject::Create(Component& component) {
    // Marked before the step, so it runs once at most, however often the object is switched off
    // and on.
    if (std::exchange(component._created, true)) return;
    Guard([&] { return component.Place("created"); }, [&] { component.OnCreated(); });
}

void SceneObject::Activate(Component& component) {
    if (component._activated || component._waking || component._ended) return;
    if (!component._enabled || !component._created || !component._object->_active) return;
    // Set before the step, so that a step which switches its own object off is seen by Deactivate,
    // which ignores whatever isn't activated.
    component._activated = true;
    Guard([&] { return component.Place("activated"); }, [&] { component.OnActivated(); });
    // Switched off within its own activated step: it must not get into Steps now, since Deactivate
    // has already been through.
    if (!component._activated) return;
    if (component._ran) Steps::Enter(component);
    else Steps::AwaitFirstRun(component);
}

void SceneObject::Deactivate(Component& component) {
    if (!component._activated) return;
    // Cleared first, so a deactivated step that leads back here finds nothing left to do.
    component._activated = false;
    Steps::Leave(component);
    Guard([&] { return component.Place("deactivated"); }, [&] { component.OnDeactivated(); });
}

// ---------------------------------------------------------------- family

void SceneObject::Join(SceneObject& parent) {
    _parent = &parent;
    parent._children.push_back(this);
}

// Counts on Join having set both sides: whoever has a _parent stands in its _children, or the
// erase would have nothing valid to remove.
void SceneObject::Leave() {
    if (_parent) _parent->_children.erase(std::ranges::find(_parent->_children, this));
    if (_scene) _scene->Drop(*this);
    _parent = nullptr;
}

static long familyChanges = 0;
long SceneObject::FamilyChanges() { return familyChanges; }

void SceneObject::SetParent(Ref<SceneObject> parent, Keep keep) {
    // With the same parent, the place among the siblings stays and no step runs; only
    // Keep::Nothing still resets the pose.
    if (parent.Get() == _parent) {
        if (keep == Keep::Nothing) SetLocalPose({});
        return;
    }
    // A ring would make the walks up to the root endless.
    if (parent && (parent == this || parent->IsBelow(*this))) throw BadValue(_name + " can't be put below itself");

    // Both are read before Leave, because they may depend on the parent that is lost there.
    const Pose world = WorldPose();
    Scene* const scene = InScene();
    familyChanges++;
    Leave();
    if (parent) Join(*parent);
    else Scenes::TakeRoot(*this, scene);
    Place(keep, world);
    // Last, as it may run steps, and those should find the new family and pose in place.
    UpdateActive();
}

// Comes after the new parent is set, as SetWorldPose works out the local pose from it. Even an
// unchanged local pose means another place in the world now, so the remembered world pose has to
// be forgotten.
void SceneObject::Place(Keep keep, const Pose& world) {
    if (keep == Keep::WorldPose) SetWorldPose(world);
    else if (keep == Keep::Nothing) SetLocalPose({});
    else PoseMoved();
}

Ref<SceneObject> SceneObject::Child(int index) const {
    return index >= 0 && index < ChildCount() ? _children[index] : nullptr;
}

Ref<SceneObject> SceneObject::Child(std::string_view path) const {
    // "../Lamp" finds a sibling, but not from a root, where ".." already ends in none. Among
    // children of one name the first is taken.
    return Walk(const_cast<SceneObject*>(this), path, [](SceneObject* from, std::string_view name) -> SceneObject* {
        if (name == "..") return from->_parent;
        if (name == ".") return from;
        const auto found = std::ranges::find(from->_children, name, &SceneObject::_name);
        return found == from->_children.end() ? nullptr : *found;
    });
}

std::vector<Ref<SceneObject>> SceneObject::Children() const { return {_children.begin(), _children.end()}; }

// The real list that this object stands in, not a copy, so SetSiblingIndex can reorder it in
// place. Null for an object with neither parent nor scene.
std::vector<SceneObject*>* SceneObject::Siblings() const {
    return _parent ? &_parent->_children : _scene ? &_scene->_roots : nullptr;
}

int SceneObject::SiblingIndex() const {
    const auto* siblings = Siblings();
    return siblings ? int(std::ranges::find(*siblings, this) - siblings->begin()) : 0;
}

void SceneObject::SetSiblingIndex(int index) {
    familyChanges++;
    auto* siblings = Siblings();
    if (!siblings) return;
    std::erase(*siblings, this);
    // Clamped after the object has been taken out: among 4 siblings, index 9 becomes 3, which is
    // the last place.
    siblings->insert(siblings->begin() + Clamp(index, 0, int(siblings->size())), this);
}

Ref<SceneObject> SceneObject::Root() {
    SceneObject* root = this;
    while (root->_parent) root = root->_parent;
    return root;
}

// An object isn't below itself, which is why SetParent asks about that separately.
bool SceneObject::IsBelow(const SceneObject& other) const {
    for (const SceneObject* above = _parent; above; above = above->_parent)
        if (above == &other) return true;
    return false;
}

void SceneObject::SurviveSceneLoads() {
    _survives = true;
    if (!_parent && _scene) Scenes::TakeRoot(*this, _scene);
}

Scene* SceneObject::InScene() const {
    const SceneObject* root = this;
    while (root->_parent) root = root->_parent;
    return root->_scene;
}

// ---------------------------------------------------------------- pose

const Pose& SceneObject::WorldPose() const {
    if (!_worldKnown) {
        // Asking the parent makes its pose known too, and so on up to the root. PoseMoved relies
        // on this.
        _world = _parent ? _parent->WorldPose() * _local : _local;
        _worldKnown = true;
    }
    return _world;
}

// Whoever knows its pose knows those above it, so below something unknown there is nothing to forget.
void SceneObject::PoseMoved() {
    // Of three moves without a read in between, only the first goes down the tree and tells the
    // watchers. These must not watch or unwatch this object from within PoseChanged, since the
    // list is being walked.
    if (!_worldKnown) return;
    _worldKnown = false;
    for (PoseWatcher* watcher : _watchers) watcher->PoseChanged();
    for (SceneObject* child : _children) child->PoseMoved();
}

void SceneObject::SetLocalPose(const Pose& pose) {
    _local = pose;
    // Kept at unit length, as in SetLocalRotation, so that rounding errors don't pile up over many
    // turns.
    _local.rotation = pose.rotation.Normalized();
    PoseMoved();
}

void SceneObject::SetWorldPose(const Pose& pose) {
    if (!_parent) return SetLocalPose(pose);
    const Pose& above = _parent->WorldPose();
    // World scale 3 below a parent of scale 2 needs 1.5 here. Where the parent's scale is 0 no
    // factor can reach the wanted size, so 1 avoids the division by zero.
    const Vector3 scale{above.scale.x ? pose.scale.x / above.scale.x : 1,
        above.scale.y ? pose.scale.y / above.scale.y : 1, above.scale.z ? pose.scale.z / above.scale.z : 1};
    SetLocalPose({above.PointFromOutside(pose.position), above.rotation.Inverse() * pose.rotation, scale});
}

void SceneObject::SetPosition(const Vector3& position) {
    SetLocalPosition(_parent ? _parent->WorldPose().PointFromOutside(position) : position);
}
void SceneObject::SetRotation(const Quaternion& rotation) {
    // The world rotation is the parent's times the local one, so the parent's inverse goes on the
    // left.
    SetLocalRotation(_parent ? _parent->Rotation().Inverse() * rotation : rotation);
}

void SceneObject::SetLocalPosition(const Vector3& position) {
    _local.position = position;
    PoseMoved();
}
void SceneObject::SetLocalRotation(const Quaternion& rotation) {
    _local.rotation = rotation.Normalized();
    PoseMoved();
}
void SceneObject::SetLocalScale(const Vector3& scale) {
    _local.scale = scale;
    PoseMoved();
}

// The new turn stands on the right, which makes it about the object's own axes; in TurnAbout it
// stands on the left and is about an axis of the world.
void SceneObject::Turn(const Vector3& degrees) { SetLocalRotation(_local.rotation * Quaternion::Euler(degrees)); }
void SceneObject::TurnAbout(const Vector3& worldAxis, float degrees) {
    SetRotation(Quaternion::About(worldAxis, degrees) * Rotation());
}
void SceneObject::LookAt(const Vector3& point, const Vector3& up) {
    SetRotation(Quaternion::Look(point - Position(), up));
}

// ---------------------------------------------------------------- components

Component& SceneObject::Attach(const Class& componentClass) {
    if (!componentClass.make) throw BadValue(componentClass.name + " can't stand on an object by itself");
    Component* component = componentClass.make();
    component->_class = &componentClass;
    component->_object = this;
    _components.push_back(component);
    return *component;
}

Component& SceneObject::Add(const Class& componentClass) {
    Component& component = Attach(componentClass);
    // On an inactive object the steps wait until it is switched on, when MarkActive gathers the
    // new component with the others.
    if (_active) Wake({&component});
    return component;
}

// ---------------------------------------------------------------- calls by name

bool SceneObject::CallOwn(const std::string& operation, const std::vector<Value>& arguments) {
    bool received = false;
    // A copy of references, because an operation may add or destroy components; one destroyed
    // before its turn reads none and is passed over.
    for (const Ref<Component>& receiver : GetAll<Component>()) {
        Component* const component = receiver.Get();
        const Class::Operation* found = component ? component->ItsClass().FindOperation(operation) : nullptr;
        if (!found) continue;
        received = true;
        // Given 3 arguments, an operation with 2 parameters gets the first 2; given 1, it gets
        // just that one.
        const size_t taken = std::min(arguments.size(), found->parameters.size());
        const auto call = [&] { component->ItsClass().Call(component, operation, {arguments.data(), taken}); };
        Guard([&] { return component->Place(operation); }, call);
    }
    return received;
}

bool SceneObject::Call(const std::string& operation, const std::vector<Value>& arguments, Receiver receiver) {
    const bool received = CallOwn(operation, arguments);
    if (!received && receiver == Receiver::Required)
        Log::Error(_name + " has nothing that answers to \"" + operation + "\".");
    return received;
}

bool SceneObject::CallUpwards(const std::string& operation, const std::vector<Value>& arguments, Receiver receiver) {
    bool received = false;
    for (Ref<SceneObject> object = this; object;) {
        // Read before the call, as an operation may move or destroy the object.
        const Ref<SceneObject> above = object->Parent();
        // Not ||, which would stop calling after the first receiver.
        received |= object->CallOwn(operation, arguments);
        object = above;
    }
    if (!received && receiver == Receiver::Required)
        Log::Error("Neither " + _name + " nor anything above it answers to \"" + operation + "\".");
    return received;
}

// Asks the components, then the object itself, until one answers with true.
template <class Deed>
bool SceneObject::AskEach(const std::string& name, Deed deed) const {
    // "ItemPerks.Perk.Level" splits at the last dot into "ItemPerks.Perk" and "Level". Without a
    // dot, npos + 1 wraps to 0 and the whole name is the member. A class may be given by its last
    // part: "Perk" fits "ItemPerks.Perk" but not "SuperPerk".
    const size_t dot = name.rfind('.');
    const std::string of = dot == name.npos ? "" : name.substr(0, dot), member = name.substr(dot + 1);
    const auto ask = [&](const Class& its, void* owner) {
        return (of.empty() || its.name == of || its.name.ends_with("." + of)) && deed(its, owner, member);
    };
    // What every component has too, such as Destroy, is meant of the object.
    const bool isOfAll = of.empty() && ClassOf<Component>().FindOperation(member);
    // "Destroy" goes to the object here, while "Lamp.Destroy" names a class and goes on to the
    // component.
    if (isOfAll && ask(ClassOf<SceneObject>(), const_cast<SceneObject*>(this))) return true;
    for (Component* one : _components)
        if (ask(one->ItsClass(), one)) return true;
    return ask(ClassOf<SceneObject>(), const_cast<SceneObject*>(this));
}

SceneObject::Member<Class::Operation> SceneObject::FindOperation(const std::string& name) const {
    Member<Class::Operation> found{};
    AskEach(name, [&](const Class& its, void* owner, const std::string& member) {
        // Overwritten with each one asked, so a null member at the end means that nobody had it.
        found = {owner, its.FindOperation(member)};
        return bool(found.member);
    });
    if (!found.member) throw BadValue(_name + " has no operation \"" + name + "\"");
    return found;
}

Value SceneObject::CallOne(const std::string& name, const std::vector<Value>& arguments) {
    // Passes the arguments uncut and without Guard, unlike CallOwn.
    const auto [owner, operation] = FindOperation(name);
    return operation->Call(owner, arguments);
}

std::function<Value()> SceneObject::FindReadable(const std::string& name) const {
    std::function<Value()> read;
    AskEach(name, [&](const Class& its, void* owner, const std::string& member) {
        const Class::Field* field = its.FindField(member);
        const Class::Operation* operation = its.FindOperation(member);
        // A field comes before an operation of the same name. What can't be read leaves `read`
        // empty, and the next one is asked. The function holds a plain pointer to the owner, so it
        // must not be kept longer than that.
        if (field && field->open) read = [=] { return field->type->Get(field->address(owner)); };
        else if (operation && operation->result && operation->parameters.empty())
            read = [=] { return operation->call(owner, {}); };
        return bool(read);
    });
    if (!read) throw BadValue(_name + " has no public \"" + name + "\" to read");
    return read;
}

Value SceneObject::Read(const std::string& name) const { return FindReadable(name)(); }

// ---------------------------------------------------------------- the end

void SceneObject::Destroy() { Destruction::Ask(*this); }
void SceneObject::DestroyAfter(float seconds) { Destruction::Ask(*this, seconds); }

void SceneObject::DestroyNow() {
    // Set before any step runs, so a last step that destroys this object again changes nothing.
    if (std::exchange(_ending, true)) return;
    // The whole tree is deactivated before the first destroyed step in it runs.
    if (_active) SwitchOff();
    EndTree();
}

// Children see their parents alive until they have ended themselves; one that leaves the tree in time lives on.
// What a last step destroys by itself may already be gone when its turn comes.
void SceneObject::EndTree() {
    _ending = true;
    for (const Ref<Component>& component : GetAll<Component>())
        if (component) End(*component);
    while (!_children.empty()) _children.front()->EndTree();
    // A last step of this object may have destroyed its parent, whose EndTree then ended this one
    // too. Going on would bury it twice, and it would be deleted twice. Reading it here still
    // works, as Burial holds the memory.
    if (!IsAlive()) return;

    for (Component* component : std::exchange(_components, {})) Bury(*component);
    // Out of the family first, since that points here with plain pointers. Then references go
    // blind, and the memory waits in Burial because code of this object may still be running
    // further up the call stack.
    Leave();
    Die();
    Burial::Take(this);
}

void SceneObject::End(Component& component) {
    // What was never created gets no destroyed step, but is marked as ended all the same, so
    // Activate turns it away.
    if (std::exchange(component._ended, true) || !component._created) return;
    Deactivate(component);
    Guard([&] { return component.Place("destroyed"); }, [&] { component.OnDestroyed(); });
}

void SceneObject::Bury(Component& component) {
    // One that was destroyed by itself is already buried.
    if (!component.IsAlive()) return;
    Steps::Leave(component);
    Routines::StopAll(component);
    component.Die();
    Burial::Take(&component);
}
