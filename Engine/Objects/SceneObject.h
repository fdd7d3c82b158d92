#pragma once
#include <memory>
#include <string>
#include <vector>

#include "Component.h"
#include "Engine/Maths/Pose.h"

class Scene;

enum class Keep { WorldPose, LocalPose, Nothing };  // Nothing: at the parent's own place, in its size
enum class Switched { Included, LeftOut };          // what is not active in the scene
enum class Receiver { Required, Optional };         // of a call by name

// A thing in a scene: a name, a pose, children, and components that make it do something.
// Whatever is added to an active object takes its first steps inside that call.
class SceneObject final : public Referable {
public:
    static Ref<SceneObject> Make(const std::string& name, Ref<SceneObject> parent = {});

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    int Layer() const { return _layer; }
    void SetLayer(int layer);
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string tag) { _tag = std::move(tag); }

    bool OwnActive() const { return _ownActive; }
    bool IsActive() const { return _active; }  // in the scene: it and all above it
    void SetActive(bool active);

    // --- Family
    Ref<SceneObject> Parent() const { return _parent; }
    void SetParent(Ref<SceneObject> parent, Keep keep = Keep::WorldPose);
    int ChildCount() const { return int(_children.size()); }
    Ref<SceneObject> Child(int index) const;              // none beyond the last
    Ref<SceneObject> Child(std::string_view path) const;  // "Body/Head"; none when there is none
    std::vector<Ref<SceneObject>> Children() const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    // Rises whenever an object gets another parent or another place
    // among its siblings: for whoever keeps an order of objects.
    static long FamilyChanges();
    Ref<SceneObject> Root();
    bool IsBelow(const SceneObject& other) const;
    // It and all below it stay when scenes change, for as long as it has no parent.
    void SurviveSceneLoads();
    // The scene that it lies in; none for templates.
    Scene* InScene() const;

    // --- Pose
    const Pose& LocalPose() const { return _local; }
    const Pose& WorldPose() const;
    void SetLocalPose(const Pose& pose);
    Vector3 Position() const { return WorldPose().position; }
    void SetPosition(const Vector3& position);
    Vector3 LocalPosition() const { return _local.position; }
    void SetLocalPosition(const Vector3& position);
    Quaternion Rotation() const { return WorldPose().rotation; }
    void SetRotation(const Quaternion& rotation);
    Quaternion LocalRotation() const { return _local.rotation; }
    void SetLocalRotation(const Quaternion& rotation);
    Vector3 EulerAngles() const { return Rotation().EulerAngles(); }
    void SetEulerAngles(const Vector3& degrees) { SetRotation(Quaternion::Euler(degrees)); }
    Vector3 LocalEulerAngles() const { return _local.rotation.EulerAngles(); }
    void SetLocalEulerAngles(const Vector3& degrees) { SetLocalRotation(Quaternion::Euler(degrees)); }
    Vector3 Scale() const { return WorldPose().scale; }
    Vector3 LocalScale() const { return _local.scale; }
    void SetLocalScale(const Vector3& scale);

    Vector3 Forward() const { return Rotation() * Vector3::Forward; }
    Vector3 Right() const { return Rotation() * Vector3::Right; }
    Vector3 Up() const { return Rotation() * Vector3::Up; }
    void Turn(const Vector3& degrees);  // about its own axes
    void TurnAbout(const Vector3& worldAxis, float degrees);
    void LookAt(const Vector3& point, const Vector3& up = Vector3::Up);
    Vector3 ToWorld(const Vector3& localPoint) const { return WorldPose().Point(localPoint); }
    Vector3 ToLocal(const Vector3& worldPoint) const { return WorldPose().PointFromOutside(worldPoint); }
    Vector3 DirectionToWorld(const Vector3& local) const { return Rotation() * local; }
    Vector3 DirectionToLocal(const Vector3& world) const { return Rotation().Inverse() * world; }

    // --- Components: T is a class, a base class or an interface. None when there is none.
    template <class T>
    Ref<T> Add() {
        static_assert(std::same_as<typename T::Described, T>, "a component ends with DESCRIBE");
        return static_cast<T*>(&Add(ClassOf<T>()));
    }
    Component& Add(const Class& componentClass);
    template <class T>
    Ref<T> Get() const {
        for (const auto& component : _components)
            if (T* found = As<T>(*component)) return {found, *component};
        return {};
    }
    template <class T>
    Ref<T> GetOrAdd() {
        const Ref<T> found = Get<T>();
        return found ? found : Add<T>();
    }
    template <class T>
    std::vector<Ref<T>> GetAll() const {
        std::vector<Ref<T>> found;
        Gather(found);
        return found;
    }
    // On this object or the nearest one above it.
    template <class T>
    Ref<T> GetAbove(Switched switched = Switched::Included) const {
        for (const SceneObject* object = this; object; object = object->_parent)
            if (switched == Switched::Included || object->_active)
                if (const Ref<T> found = object->Get<T>()) return found;
        return {};
    }
    template <class T>
    std::vector<Ref<T>> GetAllAbove(Switched switched = Switched::Included) const {
        std::vector<Ref<T>> found;
        for (const SceneObject* object = this; object; object = object->_parent)
            if (switched == Switched::Included || object->_active) object->Gather(found);
        return found;
    }
    // On this object or below it, depth first.
    template <class T>
    Ref<T> GetBelow(Switched switched = Switched::Included) const {
        if (switched == Switched::LeftOut && !_active) return {};
        if (const Ref<T> found = Get<T>()) return found;
        for (const SceneObject* child : _children)
            if (const Ref<T> found = child->GetBelow<T>(switched)) return found;
        return {};
    }
    template <class T>
    std::vector<Ref<T>> GetAllBelow(Switched switched = Switched::Included) const {
        std::vector<Ref<T>> found;
        GatherBelow(found, switched);
        return found;
    }
    const std::vector<Component*>& Components() const { return _components; }

    // --- Calls by name
    // Goes to every component that has the operation; one that takes fewer arguments gets the first ones.
    // Answers whether there was one; where a receiver is required, its absence is an error in the log.
    bool Call(
        const std::string& operation, const std::vector<Value>& arguments = {}, Receiver receiver = Receiver::Required);
    // The same for this object and all above it.
    bool CallUpwards(
        const std::string& operation, const std::vector<Value>& arguments = {}, Receiver receiver = Receiver::Required);

    // --- One member by name: of the first component that has it, else of the object itself. "Lamp.IsLit" names the
    // class too. Fails with a sentence when there is none.
    Value CallOne(const std::string& operation, const std::vector<Value>& arguments = {});
    Value Read(const std::string& name) const;  // a public field, or what an operation without arguments answers
    // What an operation takes and answers, for checks before it is called.
    const Class::Operation& OperationOf(const std::string& name) const { return *FindOperation(name).member; }
    void CheckReadable(const std::string& name) const { FindReadable(name); }

    // --- End
    void Destroy();                    // before the frame is drawn; until then nothing changes
    void DestroyAfter(float seconds);  // of game time
    void DestroyNow();
    bool IsLeaving() const { return _leaving; }  // its destruction was asked for in this frame

    // Told when the pose in the world may have changed, once until that pose is read again.
    class PoseWatcher {
    public:
        virtual void PoseChanged() = 0;

    protected:
        ~PoseWatcher() = default;
    };
    void Watch(PoseWatcher& watcher) { _watchers.push_back(&watcher); }
    void Unwatch(PoseWatcher& watcher) { std::erase(_watchers, &watcher); }

private:
    friend class Component;
    friend class Scene;
    friend class Scenes;
    friend class Copier;
    friend class Destruction;
    friend class Steps;

    explicit SceneObject(std::string name) : _name(std::move(name)) {}
    ~SceneObject() override;

    template <class T>
    static T* As(Component& component) {
        if constexpr (std::same_as<T, Component>) return &component;
        else return dynamic_cast<T*>(&component);
    }
    template <class T>
    void Gather(std::vector<Ref<T>>& found) const {
        for (const auto& component : _components)
            if (T* one = As<T>(*component)) found.push_back({one, *component});
    }
    template <class T>
    void GatherBelow(std::vector<Ref<T>>& found, Switched switched) const {
        if (switched == Switched::LeftOut && !_active) return;
        Gather(found);
        for (const SceneObject* child : _children) child->GatherBelow(found, switched);
    }

    Component& Attach(const Class& componentClass);
    void Join(SceneObject& parent);
    void Leave();
    void SetWorldPose(const Pose& pose);
    void Place(Keep keep, const Pose& world);
    void PoseMoved();

    template <class M>
    struct Member {
        void* owner;
        const M* member;
    };
    template <class Deed>
    bool AskEach(const std::string& name, Deed deed) const;
    Member<Class::Operation> FindOperation(const std::string& name) const;
    std::function<Value()> FindReadable(const std::string& name) const;

    std::vector<SceneObject*>* Siblings() const;
    bool CallOwn(const std::string& operation, const std::vector<Value>& arguments);

    void UpdateActive();
    void MarkActive(bool active, std::vector<Ref<Component>>& changed);
    void EndTree();
    void SwitchOff();
    static void Wake(const std::vector<Ref<Component>>& components);
    static void Create(Component& component);
    static void Activate(Component& component);
    static void Deactivate(Component& component);
    static void End(Component& component);
    static void Bury(Component& component);

    std::string _name, _tag = "Untagged";
    int _layer = 0;
    bool _ownActive = true, _active = false, _survives = false, _leaving = false, _ending = false;
    SceneObject* _parent = nullptr;
    Scene* _scene = nullptr;  // of roots only
    std::vector<SceneObject*> _children;
    std::vector<Component*> _components;
    Pose _local;
    mutable Pose _world;
    mutable bool _worldKnown = false;
    std::vector<PoseWatcher*> _watchers;

    DESCRIBE(SceneObject, (),
        (Name, SetName, Layer, Tag, OwnActive, IsActive, SetActive, ChildCount, SiblingIndex, Position, SetPosition,
            LocalPosition, SetLocalPosition, EulerAngles, SetEulerAngles, LocalEulerAngles, SetLocalEulerAngles, Scale,
            LocalScale, SetLocalScale, Destroy, DestroyAfter))
};

// Described once for all files that include this.
extern template const Class& ClassOf<Component>();
extern template const Class& ClassOf<SceneObject>();
extern template const Type& TypeOf<Ref<SceneObject>>();
