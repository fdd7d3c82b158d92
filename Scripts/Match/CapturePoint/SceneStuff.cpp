/*
 * Sets up the point in the scene and shows who holds it. The master creates the shared
 * CapturePointSync for the room; each game then reads the state from it in every frame and passes
 * it to ChangeTotemState, which acts only on a change.
 */
#include "SceneStuff.h"

#include "CapturePointSync.h"
#include "Engine/Rooms/Relay.h"
#include "Maps.h"

using CapturePointMode::SceneStuff;

void SceneStuff::OnCreated() {
    instance = this;
    Paint(materialFree);
    if (Relay::IsMaster()) Relay::CreateForRoom("CapturePoint/CapturePointSync", {});
}

// Players set the mark on their maps; a larger one makes a larger point.
void SceneStuff::OnFirstRun() {
    const std::vector<Pose> marks = Maps::PlacesHere("Capture");
    // Without a mark the totem stays where it is, with its default size. Of several marks only the
    // first counts.
    if (marks.empty()) return;
    Object()->SetPosition(marks[0].position);
    SetCircle(DEFAULT_CIRCLE_RADIUS * marks[0].scale.x);
}
void SceneStuff::SetCircle(float radius) {
    // One share scales both the circle and the area that counts, so that they keep matching: a
    // mark of scale 2 gives a circle of 3.2 and a capture radius of 13.
    const float share = radius / DEFAULT_CIRCLE_RADIUS;
    circleStatic->SetLocalScale({share, 1, share});
    circleAnimated->to = {share, 1, share};
    captureRadius = DEFAULT_CAPTURE_RADIUS * share;
}

void SceneStuff::OnFrame() {
    using enum SyncData::PointState;
    if (!CapturePointSync::instance) return;
    const SyncData::PointState state = CapturePointSync::instance->data.pointState;
    ChangeTotemState(state == RED ? TotemState::red : state == BLUE ? TotemState::blue : TotemState::free);
}

void SceneStuff::ChangeTotemState(TotemState newState, bool reverseColors) {
    if (std::exchange(totemState, newState) == newState) return;
    if (newState == TotemState::free) {
        totemAnim->Trigger("free");
        return Paint(materialFree);
    }
    // Reversing swaps red and blue; the free state has returned before, as it has nothing to swap.
    const bool looksRed = (newState == TotemState::red) != reverseColors;
    totemAnim->Trigger(looksRed ? "red" : "blue");
    Paint(looksRed ? materialRed : materialBlue);
}
void SceneStuff::Paint(const Color& color) {
    for (const Ref<Model>& one : thingsToSetColoredMaterial) one->tint = color;
}
