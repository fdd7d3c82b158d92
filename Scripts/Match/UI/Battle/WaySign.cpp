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
    return {place.x, std::abs(place.x) < wide && std::abs(place.y) < high ? high : place.y};
}

void WaySign::ShowIn(const ScreenBox&, bool isSeen) {
    _seen->SetActive(isSeen);
    _unseen->SetActive(!isSeen);
}
