/*
 * Static handlers that pass a press on to the player, the flight, the building or the menus, each
 * looked up at the moment of the press. Where the one needed isn't there, the press does nothing.
 */
#include "BattleButtons.h"

#include "BuildInGameController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Sound/Sounds.h"
#include "Events.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "Messages.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerFlightController.h"
#include "PlayerManager_2.h"
#include "RunningMatch.h"
#include "Weapon.h"

// Out of the carrier and in the air it means something else.
void BattleButtons::Jump() {
    // While the flight takes the jump, the character must not get it as well, hence the early
    // return.
    if (const Ref<PlayerFlightController>& flight = PlayerFlightController::instance; flight && flight->MayJump())
        return flight->Jump();
    if (const Ref<PlayerManager_2> player = PlayerManager_2::Mine()) player->Jump();
}
void BattleButtons::Reload() {
    if (const Ref<PlayerManager_2> player = PlayerManager_2::Mine(); player && player->currWeapon)
        player->currWeapon->Reload();
}
void BattleButtons::TurnScope() { Events::BroadcastString("TurnScope"); }
void BattleButtons::SwitchView() {
    if (const Ref<PlayerManager_2> player = PlayerManager_2::Mine()) player->SwitchCameras(player->camera_mode);
}
bool BattleButtons::RefuseTooEarly() {
    constexpr float stays = 3;  // seconds
    // Without a running match nothing is too early.
    if (!RunningMatch::Now || !(RunningMatch::Now->IsGathering() || RunningMatch::Now->IsArriving())) return false;
    Sounds::Play(Sound::Find("interface/refused"));
    Messages::Show(Localization::Text("craft.tooEarly"), stays);
    return true;
}
void BattleButtons::Craft() {
    // Comes first, so that an early press gives one refusal and neither opens the menu nor sounds
    // twice.
    if (RefuseTooEarly()) return;
    if (RunningMatch::Now && RunningMatch::Now->MayCraft()) MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleCraft);
    else if (ModeController::Rules().bringsNothing) Sounds::Play(Sound::Find("interface/refused"));  // no more
}
void BattleButtons::Build() {
    const Ref<BuildInGameController>& building = BuildInGameController::instance;
    // The controller is tested before RefuseTooEarly, which has effects of its own: without
    // building there is no message either.
    if (building && !RefuseTooEarly()) building->SetBuilding(!building->IsBuilding());
}
