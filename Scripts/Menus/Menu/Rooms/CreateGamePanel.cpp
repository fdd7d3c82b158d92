/*
 * Sets up a new room: map, number of players, name and password. OnShow chooses the mode and fills
 * the list of maps, a click on a map sets the range of the player bar, and OnCreateClick passes
 * everything on to RelayController.
 */
#include "CreateGamePanel.h"

#include "BadWordsHandler.h"
#include "Engine/Data/Localization.h"
#include "GameMode.h"
#include "LoadingMenuController.h"
#include "Maps.h"
#include "Messages.h"
#include "ModeController.h"
#include "RadioButtonMap.h"
#include "RelayController.h"

void CreateGamePanel::OnShow() {
    const int chosen = ModeController::ModeGame();
    // Without a chosen mode, that is 0 or less, it is a team battle.
    _currentMode = chosen > 0 ? chosen : int(GameMode::TeamBattle);
    _roomName->SetValue(RelayController::FreeRoomName());
    CreateMaps();
}

void CreateGamePanel::CreateMaps() {
    const std::string first = _currentMode == int(GameMode::CapturePoint) ? "Fort" : "ClashTavrin";
    std::vector<std::string> maps = Maps::GetMapsAvailable(_currentMode);
    std::ranges::sort(maps);
    for (const std::string& map : maps) {
        const Ref<RadioButtonMap> slot = RadioButtonMap::AddSlot(_mapSlotTemplate, _gridMaps, "1/" + map, map);
        // The name is captured by value, because the list is gone when the click comes.
        slot->Button()->onClick.Add({this, [this, map] { OnMapClick(map); }});
        _map->AddButton(slot, map == first);
    }
}

// The bar has a place for each number of players, from 2 to as many as the map takes.
void CreateGamePanel::OnMapClick(const std::string& map) {
    // A map for 8 players gives 7 steps, for 2 to 8. One for a single player still gives one step,
    // a limit of 2.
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
    // Without a selected map nothing is created.
    if (!map) return;
    ModeController::SetModeGame(_currentMode);
    RelayController::CreateRoom(map->MapName, _playerLimit, _roomName->Value(), _roomPassword->Value());
}
