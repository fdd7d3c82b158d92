#pragma once
#include <memory>

#include "Engine/Events/HandlerList.h"
#include "Engine/Objects/Destruction.h"
#include "Engine/Objects/SceneObject.h"

// A set of objects that comes and goes together.
class Scene {
public:
    Scene(std::string name) : _name(std::move(name)) {}

    const std::string& Name() const { return _name; }
    bool IsAwake() const { return _awake; }
    const std::vector<SceneObject*>& Roots() const { return _roots; }

private:
    friend class SceneObject;
    friend class Scenes;

    void Take(SceneObject& root);
    void Drop(SceneObject& root);
    void Fill(const SceneObject& content);
    static void Clear(const std::vector<Scene*>& scenes);

    std::string _name;
    bool _awake = true;
    std::vector<SceneObject*> _roots;
};

enum class Loading { Single, Additive };
DESCRIBE_ENUM(Loading, (Single, Additive))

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
    // Where new objects go, and whose sky and fog are seen: the scene that was last loaded by itself.
    static Scene& Active();
    static std::vector<Scene*> All();

    // By name ("Harbor"), path ("Scenes/Harbor") or number in Assets/scenes.xml. The scenes come up after the frame, in
    // order of request. Single replaces all that is loaded. An unknown scene is an error in the log and changes
    // nothing: its load never gets done.
    static std::shared_ptr<SceneLoad> Load(const std::string& scene, Loading loading = Loading::Single);
    static std::shared_ptr<SceneLoad> Load(int number, Loading loading = Loading::Single);
    static std::string PathOf(int number);  // empty when there is none
    static std::string PathOf(const std::string& nameOrPath);
    static void Unload(const std::string& scene);
    static int Era();  // another number after each load that has replaced everything
    // Told when a scene's objects are there, before their first run.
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
        for (const SceneObject* root : ActiveRoots()) root->GatherBelow(found, Switched::LeftOut);
        return found;
    }

    // Puts an object that lies in no scene yet below a parent, or
    // into the active scene. Its steps begin inside this call.
    static void Enter(SceneObject& object, const Ref<SceneObject>& parent = {}, Keep keep = Keep::LocalPose);

    // Destroys everything, what survives scene loads last.
    static void Clear(DestructionCause cause);

private:
    friend class SceneObject;
    static std::vector<SceneObject*> ActiveRoots();
    static void TakeRoot(SceneObject& root, Scene* from);
    static bool Finish(SceneLoad& load);
};
