/*
 * Glides a thing that another game owns from where it is seen to the pose last received, over the
 * time that lay between the last two messages.
 */
#include "SmoothMoveSync.h"

#include "Engine/Rooms/NetworkView.h"
#include "Engine/Rooms/Relay.h"

void SmoothMoveSync::OnCreated() {
    // Both alike, so that it rests in place until the first message.
    _told = _before = Object()->WorldPose();
    DoActions();
}
void SmoothMoveSync::DoActions() { (Object()->Get<NetworkView>()->IsMine() ? doIfMine : doIfNotMine)(); }
void SmoothMoveSync::ReadState(PacketReader& from, double sentAt) {
    constexpr float shortest = 0.01f, longest = 0.5f;
    // From where it is now, even halfway, so that it doesn't jump.
    _before = Object()->WorldPose();
    from >> _told.position >> _told.rotation;
    // Never 0, as OnFrame divides by it. After 0.2 seconds between messages, 0.05 passed make a
    // quarter of the way.
    _pause = Clamp(float(sentAt - _toldAt), shortest, longest);
    _toldAt = sentAt;
    _passed = 0;
}
void SmoothMoveSync::OnFrame() {
    if (repeatEvents && !Relay::IsOffline()) DoActions();
    if (Object()->Get<NetworkView>()->IsMine()) return;
    _passed += Time::Delta();
    const float share = Clamp01(_passed / _pause);
    Object()->SetPosition(_before.position + (_told.position - _before.position) * share);
    Object()->SetRotation(Quaternion::Slerp(_before.rotation, _told.rotation, share));
}
