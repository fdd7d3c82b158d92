#pragma once
#include "Engine/Maths/Vector.h"
#include "Engine/Objects/Ref.h"

class Collider;

// For components that want to know who is in a trigger. They come after each physics step, to the objects of both
// colliders and of their bodies; colliders of one body never report each other. When a collider is switched off or
// destroyed, the other side hears at once that it left, and can still read it. An object that is switched off hears
// nothing more, and all anew when it comes back.
class TriggerNotices {
public:
    virtual ~TriggerNotices() = default;
    virtual void OnTriggerEntered(const Ref<Collider>& /*other*/) {}
    virtual void OnTriggerStays(const Ref<Collider>& /*other*/) {}
    virtual void OnTriggerLeft(const Ref<Collider>& /*other*/) {}
};

// For components that want to know what touches them.
class ContactNotices {
public:
    virtual ~ContactNotices() = default;
    // `velocity`: how they came together; its length says how hard they met.
    virtual void OnContactBegun(const Ref<Collider>& /*other*/, const Vector3& /*at*/, const Vector3& /*velocity*/) {}
    virtual void OnContactEnded(const Ref<Collider>& /*other*/) {}
};
