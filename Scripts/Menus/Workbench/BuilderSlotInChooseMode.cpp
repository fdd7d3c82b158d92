#include "BuilderSlotInChooseMode.h"

#include <algorithm>

#include "GameMode.h"
#include "ModeRestrictController.h"
#include "ModeSelectPanel.h"
#include "RadioButtonMap.h"
#include "UserMaps.h"

static bool CanBePlayed(const UserMaps::Map& map, int mode) {
    using Marrow::Legacy::MapCraft::SpecialPoint;
    const bool hasFlag = std::ranges::count(map.spec, int(SpecialPoint::CapturePoint), &Marrow::Legacy::MapCraft::SpecialPosition::id) > 0;
    return map.IsFinished() && (mode != int(GameMode::CapturePoint) || hasFlag);
}

void BuilderSlotInChooseMode::Init() {
    const UserMaps::Map* const map = UserMaps::GetMapData(1);
    const int level = ModeRestrictController::GetMinimumLevelForMode(int(GameMode::TeamBattle));  // others come there
    const bool isOpen = map && CanBePlayed(*map, ModeSelectPanel::SelectedMode) && UserData::Level >= level;
    const std::string name = isOpen ? map->mapName.value_or("") : "", closed = UserData::Level < level ? std::to_string(level) + " " + Localization::Text("0400") : "";
    Object()->Get<RadioButtonMap>()->SetLocked(!isOpen);
    notFinishedLabel->SetActive(!isOpen);
    title->SetText(!closed.empty() ? closed : name.empty() ? Localization::Text("1050") : name);
    if (const Texture preview = UserMaps::GetMapPreview(1)) texturePreview->SetTexture(preview);
}
