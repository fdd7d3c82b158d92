/*
 * Keeps the player's arrangement of the controls as JSON in the protected settings, and runs the
 * page on which it is made. Saving writes the places and then broadcasts a word on which the
 * battle's controls read them again. _saved is a picture of the page as last stored, and leaving
 * compares with it to know whether there is something to lose.
 */
#include "ButtonsPositionController.h"

#include "ButtonItemControl.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Events.h"
#include "Messages.h"
#include "QuestionPanel.h"

static constexpr const char* key = "ButtonsPositionNewUi";

std::vector<ButtonItem> ButtonItem::Stored() {
    std::vector<ButtonItem> items;
    const std::string text = StoredSettings::Protected().Get(key, "");
    std::string mistake;
    // Nothing stored and a successful reading both end here; on a failure the list may be half
    // filled, so an empty one is returned below.
    if (text.empty() || Json::Read(text, items, &mistake)) return items;
    Log::Error("The places of the buttons can't be read: " + mistake);
    return {};
}

std::vector<Ref<ButtonItemControl>> ButtonsPositionController::Controls() const {
    std::vector<Ref<ButtonItemControl>> all;
    for (const Ref<SceneObject>& anchor : allAnchors)
        std::ranges::copy(anchor->GetAllBelow<ButtonItemControl>(), std::back_inserter(all));
    return all;
}
std::vector<Vector3> ButtonsPositionController::Arranged() const {
    std::vector<Vector3> all;
    for (const Ref<ButtonItemControl>& control : Controls()) {
        const Vector3 place = control->Object()->LocalPosition();
        // The third number is the scale and not a depth, so that one comparison of vectors notices
        // a changed size too.
        all.push_back({place.x, place.y, control->Object()->LocalScale().x});
    }
    return all;
}

void ButtonsPositionController::SaveButtons() {
    std::vector<ButtonItem> items;
    for (const Ref<ButtonItemControl>& control : Controls()) {
        const SceneObject& object = *control->Object();
        // The accepted place, so a control that is still under a finger isn't stored halfway.
        const Vector3 place = control->Place();
        items.push_back({object.Name(), {place.x, place.y, place.z}, object.LocalScale().x});
    }
    _saved = Arranged();
    StoredSettings::Protected().Set(key, Json::Write(items));
    // Must follow the writing, as those who hear it read the store at once.
    Events::BroadcastString("UpdateButtonsPosition");
    Messages::Show(Localization::Text("0048"), 1);
}
void ButtonsPositionController::ResetPosition() { Events::BroadcastString("DefaultButtonsPosition"); }

void ButtonsPositionController::Leave() {
    if (Arranged() == _saved) return Object()->Destroy();
    // Holds the page itself, so it needs nothing from this component when the answer comes.
    const auto leave = [page = Object()] { page->Destroy(); };
    const auto save = [this, leave] {
        SaveButtons();
        leave();
    };
    QuestionPanel::Show({.text = Localization::Text("layout.leave"),
        .yes = Localization::Text("layout.save"),
        .no = Localization::Text("layout.stay"),
        .special = Localization::Text("layout.leave.no"),
        .onYes = {this, save},
        .onSpecial = {this, leave}});
}
