#include "LoadingMap.h"

#include "Engine/Data/Localization.h"
#include "Extenders.h"
#include "LevelLoader.h"
#include "Maps.h"
#include "ModeController.h"
#include "RoomValues.h"

void LoadingMap::OnActivated() {
    _progress->SetValue(0);
    _place->SetActive(ModeController::IsInBattle);
    if (ModeController::IsInBattle) ShowBattle();
    else _map->SetTextureName("Builder");  // he goes there, or home from it
}
void LoadingMap::ShowBattle() {
    const bool isKnown = Maps::MapExistInGameData(ModeController::CurrentMap);
    if (isKnown) _map->Show(ModeController::CurrentMap);
    _about->SetText(isKnown ? Maps::GetLocalizedDescription(ModeController::CurrentMap) : "");
    // One that a player has built has a name of its own.
    const std::string ownName = StringExtender::CleanBBCode(RoomValues::GetRoomString("BuildedMapName"));
    if (!ownName.empty()) _map->SetMapName(ownName);
}

// Loads take more or less long; the bar comes after them softly.
void LoadingMap::OnFrame() {
    constexpr float haste = 3;  // of what is left, in a second
    const float wanted = LevelLoader::CurrentLevelLoad ? LevelLoader::CurrentLevelLoad->Progress() : 0;
    _progress->SetValue(_progress->Value() + (wanted - _progress->Value()) * std::min(1.f, haste * Time::RealDelta()));
    _percent->SetText(Localization::Text("percent", int(_progress->Value() * 100)));
}
