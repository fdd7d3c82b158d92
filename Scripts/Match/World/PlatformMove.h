#pragma once
#include "Engine/Engine.h"
#include "Glide.h"

// A platform that carries whoever stands on it: to its far end and back without end, or only while somebody is in its
// trigger. On its way down it waits for whoever is below; one that waits for somebody stops below a ceiling.
class PlatformMove : public Component, public TriggerNotices {
public:
    Vector3 moveDistance;  // from its first place to the far end
    float speed = 0.015f;
    bool workOnCollide = true;  // waits for somebody
    const Sound *startMove = nullptr, *backMove = nullptr;

private:
    Ref<Rigidbody> _body;
    Vector3 _start, _place;  // against its parent
    Glide _glide;
    bool _isOut = false, _isLoaded = false;

    void OnCreated() override { _start = _place = Object()->LocalPosition(); }
    void OnTriggerEntered(const Ref<Collider>& other) override { OnTriggerStays(other); }
    void OnTriggerStays(const Ref<Collider>& other) override;
    void OnPhysicsStep() override;
    bool IsSomebodyBelow() const;
    bool HasCeiling() const;
    Vector3 Goal() const { return _isOut ? _start + moveDistance : _start; }

    DESCRIBE(PlatformMove, (Component), (moveDistance, speed, workOnCollide, startMove, backMove), (_body))
};
