/*
 * Searches, switches and changes what is below an object, and makes copies of templates. The
 * recursive walks deal with one level before they go deeper. The two selectors differ only in the
 * test that they hand to Select.
 */
#include "ObjectTrees.h"

#include <algorithm>

#include "Engine/Physics/CharacterController.h"

static bool Holds(const ObjectTrees::Names& names, const std::string& name) { return std::ranges::count(names, name); }

Ref<SceneObject> ObjectTrees::FindTransform(const Ref<SceneObject>& myParent, const std::string& findName) {
    if (!myParent) return {};
    // Direct children go first, so one of them wins over a deeper object of the same name. After
    // that, one child's branch is searched to its end before the next.
    if (const Ref<SceneObject> child = myParent->Child(findName)) return child;
    for (const Ref<SceneObject>& child : myParent->Children())
        if (const Ref<SceneObject> found = FindTransform(child, findName)) return found;
    return {};
}

// A later find overwrites an earlier one of the same name, so the last one visited stays. Names
// that turn up nowhere get no entry. The parent must not be none.
static void Gather(const Ref<SceneObject>& parent, const ObjectTrees::Names& names, ObjectTrees::Objects& found) {
    for (const std::string& name : names)
        if (const Ref<SceneObject> child = parent->Child(name)) found[child->Name()] = child;
    for (const Ref<SceneObject>& child : parent->Children()) Gather(child, names, found);
}
ObjectTrees::Objects ObjectTrees::FindTransformList(const Ref<SceneObject>& myParent, const Names& findNames) {
    Objects found;
    if (myParent) Gather(myParent, findNames, found);
    return found;
}

// Children from count on keep their state: with count 3 and five children, only 0 to 2 are
// switched. In mode 1 the test still gets the outer child, while its first child is switched, if
// there is one.
static void Select(
    const Ref<SceneObject>& parent, int count, int mode, const std::function<bool(int, const SceneObject&)>& isChosen) {
    if (!parent) return;
    for (int i = 0; i < std::min(count, parent->ChildCount()); i++) {
        const Ref<SceneObject> child = parent->Child(i), target = mode == 1 ? child->Child(0) : child;
        if (target) target->SetActive(isChosen(i, *child));
    }
}
void ObjectTrees::SelectChildByName(
    const Ref<SceneObject>& parent, const std::string& nameOf, int childsCount, int mode) {
    Select(parent, childsCount, mode, [&](int, const SceneObject& child) { return child.Name() == nameOf; });
}
void ObjectTrees::SelectChildByNumber(const Ref<SceneObject>& parent, int number, int childsCount, int mode) {
    Select(parent, childsCount, mode, [&](int index, const SceneObject&) { return index == number; });
}

void ObjectTrees::ActivateChildrens(const Ref<SceneObject>& parent, bool state) {
    if (!parent) return;
    for (const Ref<SceneObject>& child : parent->Children()) child->SetActive(state);
}
void ObjectTrees::DestroyAllChildren(const Ref<SceneObject>& parent) {
    if (!parent) return;
    // This must be a copy, since SetParent takes the children out of the parent's own list. All
    // are detached before the first is destroyed, so the parent is already empty while Destroy
    // runs.
    const std::vector<Ref<SceneObject>> children = parent->Children();
    for (const Ref<SceneObject>& child : children) child->SetParent({});
    for (const Ref<SceneObject>& child : children) child->Destroy();
}

void ObjectTrees::SetLayerRecursively(const Ref<SceneObject>& obj, int newLayer, const Names& excludeNames) {
    if (!obj) return;
    // An excluded top object still lets the walk go on below it, but an excluded child is never
    // entered, so its whole branch keeps its layers.
    if (!Holds(excludeNames, obj->Name())) obj->SetLayer(newLayer);
    for (const Ref<SceneObject>& child : obj->Children())
        if (!Holds(excludeNames, child->Name())) SetLayerRecursively(child, newLayer, excludeNames);
}
void ObjectTrees::SetCollidersRecursively(const Ref<SceneObject>& obj, bool how) {
    if (!obj) return;
    const Ref<Collider> collider = obj->Get<Collider>();
    // A CharacterController is a collider too, but it keeps its state; the walk still goes on
    // below it.
    if (collider && !dynamic_cast<CharacterController*>(collider.Get())) collider->SetEnabled(how);
    for (const Ref<SceneObject>& child : obj->Children()) SetCollidersRecursively(child, how);
}
void ObjectTrees::SetMaterialRecursively(const Ref<SceneObject>& obj, const Material& mat, const Names& excludeNames) {
    if (!obj) return;
    // The exclude name "Gun" covers an object "GunGlow", and "GunGlow" covers "Gun". A match ends
    // the walk for the whole branch, even at the top object.
    for (const std::string& name : excludeNames)
        if (name.find(obj->Name()) != name.npos || obj->Name().find(name) != name.npos) return;
    if (const Ref<Model> model = obj->Get<Model>()) model->SetMaterial(mat);
    for (const Ref<SceneObject>& child : obj->Children()) SetMaterialRecursively(child, mat, excludeNames);
}

Ref<SceneObject> ObjectTrees::InstantiateGO(const std::string& path, const Ref<SceneObject>& myParent,
    const Vector3& pos, const Vector3& rot, const Vector3& scale) {
    const Ref<SceneObject> object = InstantiateGO(Template(path), myParent);
    if (!object) return {};
    // These replace what the copy brought along, also when the caller leaves them at their
    // defaults.
    object->SetLocalPosition(pos);
    object->SetLocalEulerAngles(rot);
    object->SetLocalScale(scale);
    return object;
}
Ref<SceneObject> ObjectTrees::InstantiateGO(const Template& source, const Ref<SceneObject>& myParent) {
    return source ? Copy(source, {myParent, Keep::Nothing}) : nullptr;
}
