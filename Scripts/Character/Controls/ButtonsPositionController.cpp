#include "ButtonsPositionController.h"

#include "ButtonItemControl.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Events.h"
#include "Messages.h"

static constexpr const char* key = "ButtonsPositionNewUi";

std::vector<ButtonItem> ButtonItem::Stored() {
    std::vector<ButtonItem> items;
    const std::string text = StoredSettings::Protected().Get(key, "");
    std::string mistake;
    if (text.empty() || Json::Read(text, items, &mistake)) return items;
    Log::Error("The places of the buttons can't be read: " + mistake);
    return {};
}

void ButtonsPositionController::SaveButtons() const {
    std::vector<ButtonItem> items;
    for (const Ref<SceneObject>& anchor : allAnchors)
        for (const Ref<ButtonItemControl>& control : anchor->GetAllBelow<ButtonItemControl>()) {
            const SceneObject& object = *control->Object();
            const Vector3 place = control->Place();
            items.push_back({object.Name(), {place.x, place.y, place.z}, object.LocalScale().x});
        }
    StoredSettings::Protected().Set(key, Json::Write(items));
    Events::BroadcastString("UpdateButtonsPosition");
    Messages::Show(Localization::Text("0048"), 1);
}
void ButtonsPositionController::ResetPosition() { Events::BroadcastString("DefaultButtonsPosition"); }
