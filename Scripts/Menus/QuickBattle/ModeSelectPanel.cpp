#include "ModeSelectPanel.h"

#include "AnalyticsManager.h"
#include "BuilderSlotInChooseMode.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "GameMode.h"
#include "Maps.h"
#include "MenuType.h"
#include "ModeRules.h"
#include "RadioButtonMode.h"
#include "RelayController.h"

static constexpr const char* slots = "3/";  // what the names of those begin with that come and go with the mode

// Any mode is players' maps for as long as teams meet nowhere else.
static const ModeRules& RulesOf(int mode) { return ModeRules::Of(mode ? mode : int(GameMode::TeamBattle)); }

bool ModeSelectPanel::IsFriendly() { return RulesOf(SelectedMode).isFriendly; }

// It opens where it was left, or where the player comes from.
void ModeSelectPanel::OnShow() {
    const std::vector<Ref<RadioButtonMode>> modes = _mode->Object()->GetAllBelow<RadioButtonMode>();
    OfferModes(modes);
    const auto chosen = std::ranges::find(modes, SelectedMode, [](const auto& mode) { return mode->Mode(); });
    if (_mode->Object()->OwnActive() && chosen != modes.end()) _mode->SelectButton(int(chosen - modes.begin()));
    else SetModeDescription(SelectedMode);
}
// What can't be played isn't there, and with one mode there is no choice.
void ModeSelectPanel::OfferModes(const std::vector<Ref<RadioButtonMode>>& modes) {
    std::vector<int> open;
    for (const Ref<RadioButtonMode>& mode : modes) {
        const bool isOpen = RulesOf(mode->Mode()).match;
        mode->Object()->SetActive(isOpen);
        if (isOpen && mode->Mode()) open.push_back(mode->Mode());
    }
    _mode->Object()->SetActive(open.size() > 1);
    if (open.size() == 1) SelectedMode = open[0];
}

void ModeSelectPanel::SetModeDescription(int modeID) {
    SelectedMode = modeID;
    DescribeMode();
    _gridMaps->GetBelow<BuilderSlotInChooseMode>()->Init();
    ChooseMode(modeID);
}

void ModeSelectPanel::DescribeMode() {
    constexpr const char* any = "1083";
    const ModeRules& rules = RulesOf(SelectedMode);
    const char* const text = SelectedMode ? rules.description : any;
    if (*text) _modeDescriptionLabel->SetText(Localization::Text(text));
}
// Whoever chooses a map reads about it.
Ref<RadioButtonMap> ModeSelectPanel::AddMap(const std::string& map) {
    const Ref<RadioButtonMap> slot = RadioButtonMap::AddSlot(_mapSlotTemplate, _gridMaps, slots + map, map);
    const auto describe = [this, map] { _modeDescriptionLabel->SetText(Maps::GetLocalizedDescription(map)); };
    slot->Object()->Get<Button>()->onClick.Add({this, describe});
    return slot;
}

// Friends meet on maps that players have built, and only there. Those two choices have all the room.
void ModeSelectPanel::ChooseMode(int modeID) {
    const bool isFriendly = IsFriendly();
    _gridMaps->Child("random")->SetActive(!isFriendly);
    for (const char* const name : {"random custom", "own"}) {
        const Ref<Widget> slot = _gridMaps->Child(name)->Get<Widget>();
        slot->SetWidth(Length::Fixed(isFriendly ? 426 : 198));
        slot->SetHeight(Length::Fixed(isFriendly ? 328 : 138));
    }
    DestroyModeSlots();
    for (const std::string& map : Maps::GetMapsAvailable(modeID))
        if (map != "Builder" && !isFriendly) _map->AddButton(AddMap(map), false);
    Start(ResetPos());
}
void ModeSelectPanel::DestroyModeSlots() {
    for (const Ref<SceneObject>& slot : _gridMaps->Children())
        if (slot->Name().starts_with(slots)) {
            _map->RemoveButton(slot->Name());
            slot->DestroyNow();
        }
    const Ref<RadioButton> chosen = _map->GetSelectedButton();
    if (!chosen || !chosen->Object()->OwnActive()) _map->SelectButton(_gridMaps->Child("random")->OwnActive() ? 0 : 1);
}
// Once they have been laid out.
Routine ModeSelectPanel::ResetPos() {
    co_await EndOfFrame();
    _gridMaps->GetAbove<ScrollView>()->Reset();
}

void ModeSelectPanel::OnBattle() {
    const RadioButtonMap* const map = dynamic_cast<RadioButtonMap*>(_map->GetSelectedButton().Get());
    if (!map) return;
    AnalyticsManager::EventFirstMatches("BattleButtonClick");
    RelaySwitcher(map->MapName);
}
void ModeSelectPanel::RelaySwitcher(const std::string& map) {
    if (map == "Random") return RelayController::JoinMap(SelectedMode, false);
    if (map == "RandomCustom") return RelayController::JoinMap(SelectedMode, true);
    if (map == "Builder") return RelayController::CreateRoom(0, map, 0, "", "");
    RelayController::JoinMap(SelectedMode, false, map);
}

void ModeSelectPanel::OnRooms() { MenuEvents::OpenMenuEvent(MenuType::SelectRoom); }
