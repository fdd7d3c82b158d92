#include "BattleButtons.h"

#include "BuildInGameController.h"
#include "Engine/Sound/Sounds.h"
#include "Events.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerFlightController.h"
#include "PlayerManager_2.h"
#include "RunningMatch.h"
#include "Weapon.h"

// Out of the carrier and in the air it means something else.
void BattleButtons::Jump() {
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
void BattleButtons::Craft() {
    if (RunningMatch::Now && RunningMatch::Now->MayCraft()) MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleCraft);
    else if (ModeController::Rules().bringsNothing) Sounds::Play(Sound::Find("interface/refused"));  // not yet
}
void BattleButtons::Build() {
    if (const Ref<BuildInGameController>& building = BuildInGameController::instance)
        building->SetBuilding(!building->IsBuilding());
}
