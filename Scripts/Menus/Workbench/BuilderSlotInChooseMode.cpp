/*
 * Fills the slot of the player's own map in the mode selection. Init finds the reason why the map
 * can't be played in the selected mode, and an empty reason means that it can. That one text
 * decides the lock, the label and the invitation, so they can't disagree.
 */
#include "BuilderSlotInChooseMode.h"

#include <algorithm>

#include "GameMode.h"
#include "ModeRestrictController.h"
#include "ModeSelectPanel.h"
#include "OwnRoom.h"
#include "RadioButtonMap.h"
#include "UserMaps.h"

static std::string WhyClosed(const UserMaps::Map* map, int mode) {
    using Marrow::Legacy::MapCraft::SpecialPoint;
    using Marrow::Legacy::MapCraft::SpecialPosition;
    const std::string why = OwnRoom::WhyNotOnOwnMap();
    // The map may be null, so it is read only after OwnRoom has found no objection, and only for
    // the mode that needs capture points.
    if (!why.empty() || mode != int(GameMode::CapturePoint)) return why;
    const auto flags = std::ranges::count(map->spec, int(SpecialPoint::CapturePoint), &SpecialPosition::id);
    return flags > 0 ? "" : Localization::Text("0876");
}

// A level that is too low comes before everything else, then a map that isn't there, then one
// without a name.
static std::string TitleOf(const UserMaps::Map* map) {
    const int level = ModeRestrictController::GetMinimumLevelForMode(int(GameMode::TeamBattle));
    if (UserData::Level < level) return std::to_string(level) + " " + Localization::Text("0400");
    if (!map) return Localization::Text("map.own");
    const std::string name = map->mapName.value_or("");
    return name.empty() ? Localization::Text("1050") : name;
}

void BuilderSlotInChooseMode::Init() {
    const UserMaps::Map* const map = UserMaps::GetMapData(1);
    const std::string reason = WhyClosed(map, ModeSelectPanel::SelectedMode);
    const Ref<RadioButtonMap> button = Object()->Get<RadioButtonMap>();
    button->WhyLocked = reason;
    button->SetLocked(!reason.empty());
    notFinishedLabel->SetActive(!reason.empty());
    // The invitation takes the place of the title, so just one of them is visible.
    const bool isInvited = !reason.empty() && ModeSelectPanel::IsFriendly();
    invitation->SetActive(isInvited);
    title->Object()->SetActive(!isInvited);
    why->SetText(reason);
    title->SetText(TitleOf(map));
    // Without a preview the slot keeps the picture that it had.
    if (const Texture preview = UserMaps::GetMapPreview(1)) texturePreview->SetTexture(preview);
}
