#pragma once
#include "Engine/Engine.h"

// The base of services that are components: T::Instance() is the one that everybody uses.
// It is found in the loaded scenes, or made when it is first asked for. Once one has been destroyed none is made any
// more, but one that comes with a later scene takes its place. A second copy removes its whole object.
template <class T>
class SingletonComponent : public Component {
public:
    bool Persistent = false;  // survives scene changes; set by the class or in the scene

    static Ref<T> Instance() {
        if (!_instance) Find();
        return _instance;
    }
    static bool Instantiated() { return _instantiated; }
    static bool Destroyed() { return _destroyedIn == RunState::Run(); }

protected:
    // In place of OnCreated and OnDestroyed: a copy that removes itself neither begins nor ends.
    virtual void Begin() {}
    virtual void End() {}

private:
    void OnCreated() final {
        _searchedIn = -1;
        if (!_instance && Persistent) Find();
        if (_instance && _instance.Get() != this) return RemoveObject();
        if (Persistent) Object()->SurviveSceneLoads();
        _begun = true;
        Begin();
    }
    void OnDestroyed() final {
        if (_begun) End();
        _instantiated = false;
        _destroyedIn = RunState::Run();
    }
    void RemoveObject() {
        Object()->SetActive(false);
        Object()->Destroy();
    }

    static void Find() {
        if (Destroyed() && _searchedIn == Time::FrameNumber()) return;
        _searchedIn = Time::FrameNumber();

        const std::vector<Ref<T>> found = Scenes::FindAll<T>();
        if (found.size() > 1)
            Log::Warning("There is more than one instance of Singleton of type \"" + ClassOf<T>().name +
                "\". Keeping the first one. Destroying the others.");
        for (size_t i = 1; i < found.size(); i++) found[i]->RemoveObject();

        if (!found.empty()) _instance = found[0];
        else if (Destroyed()) return;
        else Make();
        _instantiated = true;
        _destroyedIn = -1;
    }
    // A class may name the template that it comes with:
    //     static constexpr const char* Template = "UI/LoadingsController";
    static void Make() {
        Ref<SceneObject> object;
        if constexpr (requires { T::Template; }) {
            const Template source(T::Template);
            const std::string name = T::Template;
            if (!source) throw BadValue("there is no template " + name + " to make " + ClassOf<T>().name + " from");
            object = Copy(source);
            object->SetName(name);
        } else {
            object = SceneObject::Make(ClassOf<T>().name);
        }
        const Ref<T> made = object->template GetOrAdd<T>();
        if (!_instance) _instance = made;
    }

    static inline Ref<T> _instance;
    static inline bool _instantiated = false;
    static inline int _destroyedIn = -1;  // the run
    static inline long _searchedIn = -1;
    bool _begun = false;

    DESCRIBE(SingletonComponent, (Component), (), (Persistent))
};
