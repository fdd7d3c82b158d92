#pragma once
#include <memory>

#include "Engine/Maths/Bounds.h"
#include "Engine/Objects/SceneObject.h"

class Rigidbody;
struct Contact;

// A form that others run into, or, as a trigger, pass through. It belongs to the nearest Rigidbody at or above its
// object; without one it stands still, and may still be put elsewhere.
class Collider : public Component {
public:
    bool IsTrigger() const { return _trigger; }
    void SetTrigger(bool trigger);

    Ref<Rigidbody> Body() const;  // the one that is active
    Bounds WorldBounds() const;   // along the world's axes
    Vector3 ClosestPointOnBounds(const Vector3& place) const { return WorldBounds().Closest(place); }
    bool Contains(const Vector3& place) const;

    class Solid;
    const std::vector<std::unique_ptr<Solid>>& Solids() const { return _solids; }

protected:
    Collider();
    ~Collider() override;

    // The forms that it consists of; called when it comes into the world, and after Rebuild.
    virtual void Build() = 0;
    virtual bool ContainsLocal(const Vector3& place) const = 0;  // in the object's space
    void Add(std::unique_ptr<Solid> solid);
    void Rebuild();

private:
    friend class PhysicsWorld;

    void OnActivated() override;
    void OnDeactivated() override;

    std::vector<std::unique_ptr<Solid>> _solids;
    const long _number;  // in the order of their making, so that answers come in the same order every time
    bool _trigger = false;

    DESCRIBE(Collider, (Component), (IsTrigger, SetTrigger, Body, WorldBounds), (_trigger))
};

class BoxCollider final : public Collider {
public:
    const Vector3& Center() const { return _center; }
    void SetCenter(const Vector3& center);
    const Vector3& Size() const { return _size; }
    void SetSize(const Vector3& size);

private:
    void Build() override;
    bool ContainsLocal(const Vector3& place) const override;

    Vector3 _center, _size = Vector3::One;

    DESCRIBE(BoxCollider, (Collider), (Center, SetCenter, Size, SetSize), (_center, _size))
};

class SphereCollider final : public Collider {
public:
    const Vector3& Center() const { return _center; }
    void SetCenter(const Vector3& center);
    float Radius() const { return _radius; }
    void SetRadius(float radius);

private:
    void Build() override;
    bool ContainsLocal(const Vector3& place) const override;

    Vector3 _center;
    float _radius = 0.5f;

    DESCRIBE(SphereCollider, (Collider), (Center, SetCenter, Radius, SetRadius), (_center, _radius))
};

// Upright, with half a ball at each end.
class CapsuleCollider : public Collider {
public:
    const Vector3& Center() const { return _center; }
    void SetCenter(const Vector3& center);
    float Radius() const { return _radius; }
    void SetRadius(float radius);
    float Height() const { return _height; }  // with both ends
    void SetHeight(float height);

protected:
    void Build() override;
    bool ContainsLocal(const Vector3& place) const override;

    Vector3 _center;
    float _radius = 0.5f, _height = 2;

    DESCRIBE(CapsuleCollider, (Collider), (Center, SetCenter, Radius, SetRadius, Height, SetHeight),
        (_center, _radius, _height))
};

// What is solid in a model or a map of the art: its boxes and its land. Boxes of moving parts go with their objects.
class ModelCollider final : public Collider {
public:
    const std::string& Path() const { return _path; }
    void SetPath(const std::string& path);  // empty: that of the Model beside it

private:
    void Build() override;
    bool ContainsLocal(const Vector3& place) const override;

    std::string _path;

    DESCRIBE(ModelCollider, (Collider), (Path, SetPath), (_path))
};
