/*
 * Picks the story's goal anew each frame and, if there is one, writes the distance and lets the
 * inherited Follow place the sign. Without a goal the whole sign is hidden and nothing further
 * runs.
 */
#include "WaySign.h"

#include "Cutscene.h"
#include "Engine/Data/Localization.h"
#include "HamsterInvasionController.h"
#include "Life.h"

void WaySign::OnAfterUpdates() {
    const Ref<HamsterInvasionController>& story = HamsterInvasionController::instance;
    target = story && Life::Mine().IsOn() && !Cutscene::IsShown() ? story->Goal() : nullptr;
    _sign->SetActive(bool(target));
    if (!target) return;
    const int meters = int(Vector3::Distance(target->Position(), Life::Mine().body->Position()));
    for (const Ref<Label>& label : _meters) label->SetText(Localization::Text("story.meters", meters));
    Follow();
}

Vector2 WaySign::Beside(Vector2 place) const {
    constexpr float wide = 64, high = 72;  // units: half of the crosshair and of the sign
    // Only a place within both limits is lifted: (10, -20) becomes (10, 72), while (100, -20)
    // stays.
    return {place.x, std::abs(place.x) < wide && std::abs(place.y) < high ? high : place.y};
}

bool WaySign::MayStandIn(const ScreenBox& room) const {
    constexpr float wider = 2.5f;  // with the meters below it
    // A room 40 units wide is tested as one reaching 50 to either side of its middle.
    return !CoversPart(ScreenBox::Around(room.Middle(), (room.right - room.left) / 2 * wider));
}
// Under a banner that stands there.
Vector2 WaySign::AtEdge(Vector2 wanted, Vector2 half) const {
    // The search also ends once y is no longer above 0, covered or not.
    constexpr float step = 8;
    Vector2 place = PointingSign::AtEdge(wanted, half);
    while (place.y > 0 && CoversPart(RoomAt(place, UnseenSize))) place.y -= step;
    return place;
}

void WaySign::ShowIn(const ScreenBox&, bool isSeen) {
    _seen->SetActive(isSeen);
    _unseen->SetActive(!isSeen);
}
