#include "Scene.h"

#include <algorithm>
#include <list>

#include "Engine/Content/Resources.h"
#include "Engine/Content/Templates.h"
#include "Engine/Log/Log.h"
#include "Engine/Time/Frame.h"

namespace {
    struct State {
        Scene surviving{"(surviving)", true};
        std::list<Scene> loaded;
        std::vector<std::shared_ptr<SceneLoad>> loads;
        State() { loaded.emplace_back("(empty)", true); }
    };
    State& TheState() {
        static State& state = *new State;
        return state;
    }
}

void Scene::Take(SceneObject& root) {
    root._scene = this;
    _roots.push_back(&root);
}

void Scene::Drop(SceneObject& root) {
    root._scene = nullptr;
    std::erase(_roots, &root);
}

void Scene::Clear() {
    while (!_roots.empty()) _roots.front()->DestroyNow();
}

Scene& Scenes::Active() { return TheState().loaded.back(); }

std::vector<Scene*> Scenes::All() {
    std::vector<Scene*> all;
    for (Scene& scene : TheState().loaded) all.push_back(&scene);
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

static Ref<SceneObject> FindBelow(const SceneObject& object, std::string_view name) {
    for (const Ref<SceneObject>& child : object.Children()) {
        if (!child->IsActive()) continue;
        if (child->Name() == name) return child;
        if (const Ref<SceneObject> found = FindBelow(*child, name)) return found;
    }
    return {};
}

Ref<SceneObject> Scenes::Find(std::string_view name) {
    const bool rootsOnly = name.starts_with('/');
    if (rootsOnly) name.remove_prefix(1);
    for (SceneObject* root : ActiveRoots()) {
        if (root->Name() == name) return root;
        if (rootsOnly) continue;
        if (const Ref<SceneObject> found = FindBelow(*root, name)) return found;
    }
    return {};
}

void Scenes::Enter(SceneObject& object, const Ref<SceneObject>& parent, Keep keep) {
    if (parent) {
        const Pose pose = object.LocalPose();
        object.Join(*parent);
        if (keep == Keep::WorldPose) object.SetWorldPose(pose);
    } else {
        Active().Take(object);
    }
    object.UpdateActive();
}

void Scenes::Clear(DestructionCause cause) {
    const Destruction::Because because(cause);
    State& state = TheState();
    for (Scene& scene : state.loaded) scene.Clear();
    state.surviving.Clear();
    state.loaded.clear();
    state.loaded.emplace_back("(empty)", true);
    state.loads.clear();
}
