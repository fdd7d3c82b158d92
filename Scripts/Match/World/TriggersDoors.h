#pragma once
#include "Engine/Engine.h"
#include "Glide.h"

// A door that is open as long as a living player stands in its trigger. Each game moves it by itself, as all see the
// same players. Its children are the leaves.
class TriggersDoors : public Component, public TriggerNotices {
public:
    enum class TriggerType { singleSlidedDoor, doubleSlidedDoor, singleRotatingDoor };

    TriggerType triggerType = TriggerType::singleSlidedDoor;
    float openDistance = 0.5f;  // meters that a leaf slides
    float openSpeed = 0.5f;
    const Sound *open = nullptr, *close = nullptr;

    bool IsClosed() const { return _isClosed; }

private:
    struct Leaf {
        Ref<SceneObject> object;
        Pose shut, open;  // against the door
    };
    std::vector<Leaf> _leaves;
    Glide _glide;
    bool _isClosed = true, _isSomebodyHere = false;
    bool _isHeard = true;  // that it shuts

    void OnCreated() override;
    void OnDeactivated() override { _isSomebodyHere = false; }
    void OnTriggerEntered(const Ref<Collider>& other) override { OnTriggerStays(other); }
    void OnTriggerStays(const Ref<Collider>& other) override;
    void OnPhysicsStep() override;
    void Turn(bool isClosed);
    void SetSolid(bool isSolid) const;

    DESCRIBE(TriggersDoors, (Component), (triggerType, openDistance, openSpeed, open, close, IsClosed))
};
DESCRIBE_ENUM(TriggersDoors::TriggerType, (singleSlidedDoor, doubleSlidedDoor, singleRotatingDoor))
