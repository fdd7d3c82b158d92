#pragma once
#include <functional>

#include "Engine/Events/HandlerList.h"
#include "Engine/Objects/Destruction.h"
#include "Engine/Objects/SceneObject.h"

// A set of objects that comes and goes together. Templates lie in scenes that never wake.
class Scene {
public:
    Scene(std::string name, bool awake) : _name(std::move(name)), _awake(awake) {}

    const std::string& Name() const { return _name; }
    bool IsAwake() const { return _awake; }
    const std::vector<SceneObject*>& Roots() const { return _roots; }

private:
    friend class SceneObject;
    friend class Scenes;

    void Take(SceneObject& root);
    void Drop(SceneObject& root);
    void Clear();

    std::string _name;
    bool _awake;
    std::vector<SceneObject*> _roots;
};

enum class Loading { Single, Additive };

// The load of one scene. It can be held back before the scene comes up; then progress stops at exactly 0.9.
class SceneLoad {
public:
    float Progress() const { return _progress; }
    bool IsDone() const { return _progress == 1; }
    void HoldActivation(bool hold) { _held = hold; }

private:
    friend class Scenes;
    std::string _path;
    Loading _loading = Loading::Single;
    float _progress = 0;
    bool _held = false;
};

// The loaded scenes. Searches cover all of them and the objects that survive scene loads.
class Scenes {
public:
    static Scene& Active();
    static std::vector<Scene*> All();

    // By name, path or number in the build's list. The change comes after the frame; an unknown scene changes nothing.
    static std::shared_ptr<SceneLoad> Load(const std::string& scene, Loading loading = Loading::Single);
    static std::shared_ptr<SceneLoad> Load(int number, Loading loading = Loading::Single);
    static void Unload(const std::string& name);
    static inline HandlerList<std::string, Loading> onLoaded;

    // The first active object of that exact name; "/Name" finds roots only.
    static Ref<SceneObject> Find(std::string_view name);
    template <class T>
    static Ref<T> FindFirst() {
        for (const SceneObject* root : ActiveRoots())
            if (const Ref<T> found = root->GetBelow<T>(Switched::LeftOut)) return found;
        return {};
    }
    template <class T>
    static std::vector<Ref<T>> FindAll() {
        std::vector<Ref<T>> found;
        for (const SceneObject* root : ActiveRoots())
            for (const Ref<T>& one : root->GetAllBelow<T>(Switched::LeftOut)) found.push_back(one);
        return found;
    }

    // Puts an object that lies in no scene yet below a parent, or into the active scene. Its steps begin inside this call.
    static void Enter(SceneObject& object, const Ref<SceneObject>& parent = {}, Keep keep = Keep::LocalPose);

    // Destroys everything, what survives scene loads last.
    static void Clear(DestructionCause cause);

private:
    static std::vector<SceneObject*> ActiveRoots();
};
