/*
 * Fills the form for a room of the player's own and opens the room from it. Showing the panel
 * settles the mode, proposes a name and builds the map slots; a click on a map then sets how far
 * the players' bar reaches, and the bar sets the limit. OnCreateClick reads the choices back and
 * hands them to RelayController. If no slot could be made, an invitation stands in for the bar and
 * the button is disabled.
 */
#include "CreateGamePanel.h"

#include "BadWordsHandler.h"
#include "Engine/Data/Localization.h"
#include "Extenders.h"
#include "GameMode.h"
#include "GroupController.h"
#include "LoadingMenuController.h"
#include "Maps.h"
#include "Messages.h"
#include "ModeRules.h"
#include "ModeSelectPanel.h"
#include "OwnRoom.h"
#include "QuestionPanel.h"
#include "RadioButtonMap.h"
#include "RelayController.h"
#include "UserData.h"
#include "UserMaps.h"

static constexpr const char* own = "Builder";  // the map that the player has built

void CreateGamePanel::OnShow() {
    // The parameter comes before the choice in ModeSelectPanel. A mode that isn't a match between
    // teams falls back to TeamBattle.
    const ModeRules& chosen = ModeRules::Of(Params().At(0, GameMode(ModeSelectPanel::SelectedMode)));
    _currentMode = int(chosen.match && chosen.isTeamMode ? chosen.mode : GameMode::TeamBattle);
    // Friends look for the player's name.
    const std::string name = StringExtender::CleanBBCode(UserData::Name);
    const bool isTaken = std::ranges::count(Relay::Rooms(), name, &RelayRoom::name) > 0;
    _roomName->SetValue(name.empty() || isTaken ? OwnRoom::FreeName() : name);
    CreateMaps();
}

void CreateGamePanel::CreateMaps() {
    const std::string first = _currentMode == int(GameMode::CapturePoint) ? "Fort" : "ClashTavrin";
    std::vector<std::string> maps = Maps::GetMapsAvailable(_currentMode);
    std::ranges::sort(maps);
    const std::string whyNotOwn = OwnRoom::WhyNotOnOwnMap();
    for (const std::string& map : maps) {
        const bool isOwn = map == own;
        if (isOwn && !whyNotOwn.empty()) continue;
        const std::string place = (isOwn ? "2/" : "1/") + map;
        const Ref<RadioButtonMap> slot = RadioButtonMap::AddSlot(_mapSlotTemplate, _gridMaps, place, map);
        if (isOwn) ShowOwn(*slot);
        slot->Button()->onClick.Add({this, [this, map] { OnMapClick(map); }});
        _map->AddButton(slot, map == first || maps.size() == 1);
        if (maps.size() > 1) continue;
        slot->Object()->Get<Widget>()->SetWidth(Length::Fixed(400));
        slot->Object()->Get<Widget>()->SetHeight(Length::Fixed(280));
    }
    // Asks the grid, not the list of maps: a list with nothing but Builder gives no slot if there
    // is a reason against it.
    const bool isAny(_gridMaps->GetBelow<RadioButtonMap>(Switched::LeftOut));
    _invitation->SetActive(!isAny);
    _playersLimit->SetActive(isAny);
    _whyNone->SetText(whyNotOwn);
    _open->SetState(isAny ? ButtonState::Normal : ButtonState::Disabled);
}
void CreateGamePanel::ShowOwn(const RadioButtonMap& slot) {
    const std::string name = UserMaps::GetMapData(1)->mapName.value_or("");
    slot.Object()->Get<SelectMapItemHandler>()->SetMapName(name.empty() ? Localization::Text("1050") : name);
    const Texture picture = UserMaps::GetMapPreview(1);
    if (picture) slot.Object()->Child("map picture")->Get<TextureWidget>()->SetTexture(picture);
}

// The bar has a place for each number of players, from 2 to as many as the map takes.
void CreateGamePanel::OnMapClick(const std::string& map) {
    // A map for 8 players gives 7 steps: step 1 stands for 2 players, step 7 for 8. A map that
    // names fewer than 2 still gets one step.
    _playersLimitBar->SetSteps(std::max(2, Maps::Get(map).MaxPlayers) - 1);
    _playersLimitBar->SetValue(1);
    OnLimitBarChange();
}
void CreateGamePanel::OnLimitBarChange() {
    _playerLimit = 1 + _playersLimitBar->Step();
    _playersLimitLabel->SetText(std::to_string(_playerLimit));
}

void CreateGamePanel::OnCreateClick() {
    if (BadWordsHandler::CheckForBadWords(_roomName->Value())) return Messages::Show(Localization::Text("1049"), 3);
    const RadioButtonMap* const map = dynamic_cast<RadioButtonMap*>(_map->GetSelectedButton().Get());
    if (!map) return Messages::Show(_whyNone->Text(), 4);
    if (GroupController::IsLed()) return Messages::Show(Localization::Text("1184"), 3);
    // The question may be answered after this method has ended, so the map's name is copied;
    // limit, room name and password are read when the room opens.
    const auto open = [this, name = map->MapName] {
        RelayController::CreateRoom(_currentMode, name, _playerLimit, _roomName->Value(), _roomPassword->Value());
    };
    // A group of 4 fits a limit of 4 and the room opens at once; with a limit of 3 the player is
    // asked first.
    if (_playerLimit >= GroupController::Size()) return open();
    QuestionPanel::Show({.text = Localization::Text("rooms.small"), .onYes = {this, open}});
}
