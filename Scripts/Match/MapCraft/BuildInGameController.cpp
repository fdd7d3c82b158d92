/*
 * Runs the player's building mode: which block each slot gives, what it costs, and the preview of
 * the chosen one. SetBuilding and SelectElement call each other, so either can begin the mode, and
 * _isBuilding ends that exchange. Each way out goes through Leave, which removes the preview and
 * tells listeners of the change.
 */
#include "BuildInGameController.h"

#include <algorithm>

#include "BlocksParamsData.h"
#include "BuildInGameElement.h"
#include "Engine/Data/GameData.h"
#include "Engine/Sound/Sounds.h"
#include "Events.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerManager_2.h"
#include "RunningMatch.h"
#include "UserCraftItems.h"
#include "WeaponData.h"

// --- The blocks

// Of wood where one has to gather it; elsewhere those that the
// player has chosen, if they are his, and they cost nothing.
static int GetInGameElement(int slot) {
    const int chosen = UserCraftItems::Chosen(slot);
    if (!ModeController::Rules().takesMaterials && UserCraftItems::GetCount(chosen) > 0) return chosen;
    const auto isIt = [&](const BlocksParamsItem& block) {
        return block.slot == slot && block.set == BuildElementSet::WOOD && block.IsInfiniteCount();
    };
    const auto found = std::ranges::find_if(BlocksParamsData::Items(), isIt);
    // 0 stands for no block when the table has no free wooden one for this slot.
    return found == BlocksParamsData::Items().end() ? 0 : found->id;
}

std::array<BuildInGameElementData, BuildInGameController::BUILD_IN_GAME_SLOT_COUNT>
BuildInGameController::GetElements() {
    std::array<BuildInGameElementData, BUILD_IN_GAME_SLOT_COUNT> elements;
    for (int slot = 0; slot < BUILD_IN_GAME_SLOT_COUNT; slot++) {
        BuildInGameElementData& element = elements[size_t(slot)];
        element.id = GetInGameElement(slot);
        if (!ModeController::Rules().takesMaterials) continue;
        int& wood = element.needResources[size_t(BattleRoyaleResources::ResType::WOOD)];
        // The key comes from the element, so its id must be set before the cost is read.
        wood = GameData::Whole(element.Key(), "WOOD");
    }
    return elements;
}
bool BuildInGameController::WeCanBuildSomething() {
    return std::ranges::any_of(GetElements(), [](const BuildInGameElementData& one) {
        return BattleRoyaleResources::Instance().EnoughRes(one.needResources);
    });
}

// --- Building

void BuildInGameController::OnCreated() {
    instance = this;
    Events::onMyPlayerDeath.Add({this, &BuildInGameController::Leave});
    const auto leaveAtEnd = [this](const std::string& word) {
        if (word == "Finish") Leave();
    };
    const auto leaveForOther = [this](const std::string& weapon) {
        // Taking the building weapon itself must not end the mode that has just asked for it.
        if (weapon != buildWeapon) Leave();
    };
    Events::broadcastString.Add({this, leaveAtEnd});
    Events::onWeaponChanged.Add({this, leaveForOther});
}

void BuildInGameController::SetBuilding(bool builds) {
    if (builds == _isBuilding) return;
    if (!builds) {
        // The mode ends before the last weapon is selected, so a weapon change that follows finds
        // nothing left to leave.
        Leave();
        return WeaponData::onSelect(WeaponData::Instance().LastSlot);
    }
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    const bool mayBuild = !RunningMatch::Now || RunningMatch::Now->MayBuild();
    if (!mayBuild || !player || player->dead() || player->finished || player->isFlying)
        return Sounds::Play(Sound::Find("interface/refused"));
    player->WeaponName(buildWeapon);
    // Must be set before SelectElement, which would otherwise call back here without end.
    _isBuilding = true;
    SelectElement(LastBuildSlot);
}
void BuildInGameController::Leave() {
    DeselectElement();
    // Listeners hear of it when the mode was really on, so Leave may be called at any time, also
    // twice.
    if (std::exchange(_isBuilding, false)) onModeChanged();
}

void BuildInGameController::SelectElement(int slot, bool deleteOld) {
    if (slot < 0 || slot >= BUILD_IN_GAME_SLOT_COUNT) return;
    // Remembered before the mode begins, because SetBuilding selects LastBuildSlot and so makes
    // the preview for this call. If building is refused, the choice stays for next time.
    LastBuildSlot = slot;
    if (!_isBuilding) return SetBuilding(true);
    if (const Ref<PlayerManager_2> player = PlayerManager_2::Mine(); player && player->emotionEnabled)
        player->WeaponName(buildWeapon);  // which ends his gesture
    // Without deleteOld the former preview isn't destroyed here, and the new one takes its place
    // in _currentElement.
    if (deleteOld) DeselectElement();
    At at;
    at.prepare = [&](SceneObject& preview) {
        preview.Get<BuildInGameElement>()->element = GetElements()[size_t(slot)];
    };
    _currentElement = Copy("MapCraft/Preview", at)->Get<BuildInGameElement>();
    onModeChanged();
}
void BuildInGameController::DeselectElement() {
    if (_currentElement) _currentElement->Object()->Destroy();
    _currentElement = {};
}
