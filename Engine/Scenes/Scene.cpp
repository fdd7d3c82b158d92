/*
 * Keeps the loaded scenes and a queue of changes to them. Load and Unload only append a step to
 * the queue; once per frame the work at the end runs the front step, which stays there until it
 * answers true. Objects that survive loads lie in a scene of their own, which Loaded leaves out
 * and All puts last. The list of loaded scenes must hold at least one whenever Active is called,
 * since that returns its front; hence the "(empty)" scenes.
 */
#include "Scene.h"

#include <algorithm>
#include <deque>
#include <list>
#include <map>

#include "Engine/Content/ContentCheck.h"
#include "Engine/Content/Copier.h"
#include "Engine/Content/DataFile.h"
#include "Engine/Content/Resources.h"
#include "Engine/Content/Templates.h"
#include "Engine/Log/Log.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/RunState.h"

namespace {
    struct State {
        Scene surviving{"(surviving)"};
        // A list, because objects keep pointers to their scene, and these must stay good while
        // other scenes are added, moved or erased.
        std::list<Scene> loaded;                    // the active one first
        std::deque<std::function<bool()>> changes;  // each answers whether it is over
        State() { loaded.emplace_back("(empty)"); }
    };
    State& TheState() {
        // Never freed, so that it is still there for whatever runs while the program's statics are
        // destroyed.
        static State& state = *new State;
        return state;
    }
    BEGINS_ANEW(TheState().changes)

    std::vector<Scene*> Loaded() {
        std::vector<Scene*> loaded;
        for (Scene& scene : TheState().loaded) loaded.push_back(&scene);
        return loaded;
    }

    // "Scenes/Harbor" gives "Harbor". Without a slash rfind gives npos, and npos + 1 wraps to 0,
    // so the whole text is kept.
    std::string NameOf(const std::string& path) { return path.substr(path.rfind('/') + 1); }

    std::map<int, std::string> ReadNumbers() {
        std::map<int, std::string> numbers;
        const std::filesystem::path path = Resources::Find("scenes", ".xml");
        if (path.empty()) return numbers;
        const DataFile file(path, "scenes");
        for (const pugi::xml_node& scene : file.Top().children("scene"))
            file.Try(scene, [&] {
                const std::string to = scene.attribute("path").value();
                if (Resources::Find(to, ".xml").empty()) throw BadValue("there is no scene \"" + to + "\"");
                // Of two entries with the same number the later one wins.
                numbers[int(ReadWhole(scene.attribute("number").value(), 0, INT_MAX))] = to;
            });
        return numbers;
    }
    const ContentCheck::Part check([](const ContentCheck::Part::Report&) { ReadNumbers(); });
}

// ---------------------------------------------------------------- one scene

void Scene::Take(SceneObject& root) {
    root._scene = this;
    _roots.push_back(&root);
}

void Scene::Drop(SceneObject& root) {
    root._scene = nullptr;
    // The root has to be in the list, since erase needs a valid position.
    _roots.erase(std::ranges::find(_roots, &root));
}

// All objects are there before the first one takes a step.
void Scene::Fill(const SceneObject& content) {
    const Ref<SceneObject> top = Copier::CopyAsleep(content);
    // Without components the top object is only a wrapper: its children become the roots and it is
    // destroyed. With components it becomes a root itself, beside its former children. The list is
    // a copy, as Leave takes the children away from it.
    const std::vector<Ref<SceneObject>> children = top->Children();
    if (!top->Components().empty()) Take(*top);
    for (const Ref<SceneObject>& child : children) {
        child->Leave();
        Take(*child);
    }
    if (top->Components().empty()) top->DestroyNow();

    // All roots are marked active before any component is woken, so that the first steps of one
    // object already find the others active.
    std::vector<Ref<Component>> woken;
    for (SceneObject* root : _roots)
        if (root->_ownActive && !root->_active) root->MarkActive(true, woken);
    SceneObject::Wake(woken);
}

// Last steps may make new objects; these go too. Where that never ends, the later ones don't wake any more.
void Scene::Clear(const std::vector<Scene*>& scenes) {
    const auto isFull = [](const Scene* scene) { return !scene->_roots.empty(); };
    // Where last steps make new objects each time, rounds 0 to 9 leave the scene awake and rounds
    // 10 to 19 put it to sleep. After that it is given up, even if roots are left.
    for (int round = 0; round < 20 && std::ranges::any_of(scenes, isFull); round++)
        for (Scene* scene : scenes) {
            scene->_awake = round < 10;
            // Destroying one root changes _roots and can take others with it or move them to
            // another scene. So the loop runs over a copy and looks at each root again.
            const std::vector<Ref<SceneObject>> roots(scene->_roots.begin(), scene->_roots.end());
            for (const Ref<SceneObject>& root : roots)
                if (root && root->_scene == scene) root->DestroyNow();
        }
    for (Scene* scene : scenes) scene->_awake = true;
}

// ---------------------------------------------------------------- all of them

Scene& Scenes::Active() { return TheState().loaded.front(); }

std::vector<Scene*> Scenes::All() {
    std::vector<Scene*> all = Loaded();
    all.push_back(&TheState().surviving);
    return all;
}

std::vector<SceneObject*> Scenes::ActiveRoots() {
    std::vector<SceneObject*> roots;
    for (const Scene* scene : All())
        for (SceneObject* root : scene->_roots)
            if (root->IsActive()) roots.push_back(root);
    return roots;
}

Ref<SceneObject> Scenes::Find(std::string_view name) {
    const bool rootsOnly = name.starts_with('/');
    if (rootsOnly) name.remove_prefix(1);
    // Goes depth first, and an inactive object hides all that lies below it. "/Dock" compares
    // "Dock" with the roots alone, while "Dock" also looks through their children.
    const auto find = [&](auto& again, SceneObject& object) -> SceneObject* {
        if (!object._active) return nullptr;
        if (object._name == name) return &object;
        if (!rootsOnly)
            for (SceneObject* child : object._children)
                if (SceneObject* found = again(again, *child)) return found;
        return nullptr;
    };
    for (SceneObject* root : ActiveRoots())
        if (SceneObject* found = find(find, *root)) return found;
    return {};
}

// An object that survives scene loads does so as a root; one that does not belongs to the scene that it came from.
void Scenes::TakeRoot(SceneObject& root, Scene* from) {
    // The active scene takes the root when `from` is null or is the surviving scene itself, as
    // when an object stops surviving.
    State& state = TheState();
    if (root._scene) root._scene->Drop(root);
    (root._survives ? state.surviving : from && from != &state.surviving ? *from : Active()).Take(root);
}

void Scenes::Enter(SceneObject& object, const Ref<SceneObject>& parent, Keep keep) {
    // Read before the object gets a parent, which would change it, so that Place still has the old
    // world pose. Becoming active comes last, when parent and pose are settled.
    const Pose pose = object.WorldPose();
    if (parent) object.Join(*parent);
    else TakeRoot(object, nullptr);
    object.Place(keep, pose);
    object.UpdateActive();
}

void Scenes::Clear(DestructionCause cause) {
    const Destruction::Because because(cause);
    State& state = TheState();
    // Loads that still wait are dropped with the queue and never get done.
    state.changes.clear();
    Scene::Clear(Loaded());
    // Goes over the loaded scenes once more too, because last steps of surviving objects may have
    // put new ones there.
    Scene::Clear(All());
    // Who calls this from a last step still needs its scene.
    std::erase_if(state.loaded, [](const Scene& scene) { return scene._roots.empty(); });
    // In front, so that it is the active one even when a scene with roots left is kept behind it.
    state.loaded.emplace_front("(empty)");
}

// ---------------------------------------------------------------- loading

std::string Scenes::PathOf(int number) {
    // Read once, at the first call; later changes to the table aren't seen while the program runs.
    static const std::map<int, std::string> numbers = ReadNumbers();
    const auto found = numbers.find(number);
    return found == numbers.end() ? "" : found->second;
}

std::string Scenes::PathOf(const std::string& nameOrPath) {
    // "Harbor" fails the first try for want of the folder and is found as "Scenes/Harbor"; the
    // full path is found at once.
    for (const std::string& path : {nameOrPath, "Scenes/" + nameOrPath})
        if (path.starts_with("Scenes/") && !Resources::Find(path, ".xml").empty()) return path;
    return {};
}

std::shared_ptr<SceneLoad> Scenes::Load(int number, Loading loading) {
    const std::string path = PathOf(number);
    return Load(path.empty() ? std::to_string(number) : path, loading);
}

std::shared_ptr<SceneLoad> Scenes::Load(const std::string& scene, Loading loading) {
    // Owned by the queued step and by the pointer returned, whose deleter lifts the hold.
    // Otherwise a held load that nobody has any more would block the changes behind it for good.
    auto load = std::make_shared<SceneLoad>();
    load->_loading = loading;
    load->_path = PathOf(scene);
    if (load->_path.empty()) Log::Error("There is no scene \"" + scene + "\" to load.");
    else TheState().changes.push_back([load] { return Finish(*load); });
    // Nobody can let it go on once he has dropped it.
    return {load.get(), [load](SceneLoad* dropped) { dropped->_held = false; }};
}

void Scenes::Unload(const std::string& scene) {
    const std::filesystem::path file = Resources::Find(PathOf(scene), ".xml");
    // The name is worked out now but looked up when the step runs, so that a load requested
    // earlier can still bring the scene in.
    TheState().changes.push_back([name = file.empty() ? NameOf(scene) : file.stem().string()] {
        std::list<Scene>& loaded = TheState().loaded;
        const auto found = std::ranges::find(loaded, name, &Scene::Name);
        if (found == loaded.end()) {
            Log::Error("The scene " + name + " is not loaded, so it can't be unloaded.");
            return true;
        }

        const Destruction::Because unload(DestructionCause::SceneUnload);
        loaded.splice(loaded.begin(), loaded, found);  // what its last steps make goes with it
        Scene::Clear({&*found});
        loaded.erase(found);
        if (loaded.empty()) loaded.emplace_back("(empty)");
        return true;
    });
}

static int era = 0;
int Scenes::Era() { return era; }

bool Scenes::Finish(SceneLoad& load) {
    // Read before anything is cleared, so that a scene that can't be read leaves the loaded ones
    // as they are.
    const Template content(load._path);
    if (!content) {
        Log::Error("The scene " + load._path + " can't be read.");
        return true;
    }
    load._progress = 0.9f;
    // Keeps this step at the front of the queue: it is tried again after the next frame, and later
    // changes wait.
    if (load._held) return false;

    std::list<Scene>& loaded = TheState().loaded;
    const std::string name = Resources::Find(load._path, ".xml").stem().string();
    if (load._loading == Loading::Single) {
        const Destruction::Because unload(DestructionCause::SceneUnload);
        // The objects go while their scenes still exist, as last steps may ask for the active one.
        Scene::Clear(Loaded());
        loaded.clear();
        era++;
    }
    // Added at the back, so an additive scene doesn't become the active one; after a Single load
    // it is alone and therefore the front.
    loaded.emplace_back(name).Fill(*content.Top());
    load._progress = 1;
    Guard("a notice that " + name + " is loaded", [&] { onLoaded(name, load._loading); });
    return true;
}

// One change after each frame, so that each scene is seen.
static const Frame::Work change(Stage::SceneSwitch, [] {
    std::deque<std::function<bool()>>& changes = TheState().changes;
    if (changes.empty()) return;
    // A copy, because the step may call Scenes::Clear, which empties the queue and would destroy
    // the function while it runs. That is also why the queue is checked again before the pop.
    const std::function<bool()> next = changes.front();
    if (next() && !changes.empty()) changes.pop_front();
});
