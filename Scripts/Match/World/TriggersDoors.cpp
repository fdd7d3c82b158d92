#include "TriggersDoors.h"

#include "PlayerManager_2.h"

// A single leaf slides to where it looks, two part to their sides, and one that turns does so about its own z axis.
void TriggersDoors::OnCreated() {
    constexpr float wide = 90;  // degrees
    if (Object()->ChildCount() < 2 && triggerType == TriggerType::doubleSlidedDoor)
        triggerType = TriggerType::singleSlidedDoor;
    const int count = std::min(Object()->ChildCount(), triggerType == TriggerType::doubleSlidedDoor ? 2 : 1);
    for (int i = 0; i < count; i++) {
        Leaf leaf{Object()->Child(i), Object()->Child(i)->LocalPose(), Object()->Child(i)->LocalPose()};
        const Vector3 side = i == 0 ? Vector3::Right : -Vector3::Right;
        const Vector3 way = triggerType == TriggerType::singleSlidedDoor ? Vector3::Forward : side;
        if (triggerType != TriggerType::singleRotatingDoor)
            leaf.open.position += leaf.shut.rotation * way * openDistance;
        else leaf.open.rotation = leaf.shut.rotation * Quaternion::Euler(0, 0, wide);
        _leaves.push_back(leaf);
    }
    _glide = Glide(openSpeed);
    _glide.Advance(1 / openSpeed);
}

void TriggersDoors::OnTriggerStays(const Ref<Collider>& other) {
    const Ref<PlayerManager_2> player = other->Object()->GetAbove<PlayerManager_2>();
    if (player && !player->dead()) _isSomebodyHere = true;
}

void TriggersDoors::OnPhysicsStep() {
    if (_isSomebodyHere == _isClosed) Turn(!_isClosed);
    _isSomebodyHere = false;
    if (_glide.IsOver()) return;
    const float left = _glide.Advance(Time::Delta());
    constexpr float bangs = 0.35f;  // of the way are left when the sound begins: its bang comes when the door is shut
    if (_isClosed && _glide.Left() < bangs && !std::exchange(_isHeard, true))
        Sounds::PlayAt(close, Object()->Position());
    for (const Leaf& leaf : _leaves) {
        const Pose &now = leaf.object->LocalPose(), &goal = _isClosed ? leaf.shut : leaf.open;
        const Vector3 place = Vector3::Lerp(goal.position, now.position, left);
        const Quaternion turn = Quaternion::Slerp(goal.rotation, now.rotation, left);
        leaf.object->SetLocalPose({place, turn, now.scale});
    }
    if (_glide.IsOver() && _isClosed) SetSolid(true);
}
void TriggersDoors::Turn(bool isClosed) {
    _isClosed = isClosed;
    _glide = Glide(openSpeed);
    _isHeard = false;
    if (isClosed) return;
    Sounds::PlayAt(open, Object()->Position());
    SetSolid(false);
}

// A leaf that turns would push people away.
void TriggersDoors::SetSolid(bool isSolid) const {
    if (triggerType != TriggerType::singleRotatingDoor) return;
    for (const Leaf& leaf : _leaves)
        for (const Ref<Collider>& collider : leaf.object->GetAllBelow<Collider>()) collider->SetEnabled(isSolid);
}
