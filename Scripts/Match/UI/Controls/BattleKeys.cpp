#include "BattleKeys.h"

#include "AppChatController.h"
#include "BattleButtons.h"
#include "BuildInGameController.h"
#include "CommandKeys.h"
#include "ConsumableButtonController.h"
#include "Cutscene.h"
#include "EmotionController.h"
#include "Engine/Input/Cursor.h"
#include "Engine/Input/Input.h"
#include "Engine/Sound/Sounds.h"
#include "Events.h"
#include "InventorySlot.h"
#include "KeyInputKeeper.h"
#include "Life.h"
#include "LoadingMenuController.h"
#include "MenuController.h"
#include "PlayerManager_2.h"
#include "Weapon.h"

static bool Pressed(const char* command) { return CommandKeys::WentDown(command); }

// Whoever asks for what isn't there hears so.
static void ChooseSlot(int slot) {
    InventorySlot::onSelect(slot);
    if (WeaponData::IsSlotEmpty(slot)) Sounds::Play(Sound::Find("interface/refused"));
}

void BattleKeys::OnDeactivated() {
    CommandKeys::areForBattle = false;
    Cursor::SetLocked(false);
}

// A press turns the sight on and off. Whoever holds the key looks through it for as long.
void BattleKeys::Aim(const Ref<PlayerManager_2>& player) {
    constexpr double held = 0.3;  // seconds
    if (Pressed("Scope")) {
        Events::BroadcastString("TurnScope");
        _aimsSince = Time::Now();
        return;
    }
    const bool hasHeld = Input::WentUp(KeyInputKeeper::GetKeyCode("Scope")) && Time::Now() - _aimsSince > held;
    if (hasHeld && player->currWeapon && player->currWeapon->IsScopeEnabled()) Events::BroadcastString("TurnScope");
}

void BattleKeys::OnFrame() {
    if (Input::IsPhoneLike()) return;
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    const bool isCovered = MenuController::IsAnyOpened() || LoadingMenuController::IsShown();
    const bool isFree = !isCovered && !AppChatController::IsOpen();
    const bool plays = CommandKeys::areForBattle = isFree && !Life::Mine().isOver;
    const bool aims = plays && !EmotionController::IsOpen();
    Cursor::SetLocked(aims);
    if (Cutscene::IsShown() || !player) return;
    player->trigger.isHeld = aims && Input::IsHeld(KeyInputKeeper::GetKeyCode("Fire"));
    if (!plays) return;

    if (Pressed("Jump")) BattleButtons::Jump();
    Aim(player);
    if (Pressed("Camera")) player->SwitchCameras(player->camera_mode);
    if (Pressed("Craft")) BattleButtons::Craft();
    if (Pressed("Build")) BattleButtons::Build();
    const Ref<BuildInGameController>& building = BuildInGameController::instance;
    const bool builds = building && building->IsBuilding();
    constexpr Key slots[] = {Key::Alpha1, Key::Alpha2, Key::Alpha3, Key::Alpha4, Key::Alpha5};
    const auto take = [&](int slot) { builds ? building->SelectElement(slot) : ChooseSlot(slot); };
    for (int slot = 0; slot < 5; slot++)
        if (Input::WentDown(slots[slot])) take(slot);
    // A gesture hides the buttons of these two, which hear nothing until it has ended.
    if (player->emotionEnabled && (Pressed("Grenade") || Pressed("Health"))) {
        take(builds ? BuildInGameController::LastBuildSlot : WeaponData::Instance().LastSlot);
        for (const auto& button : Scenes::FindAll<ConsumableButtonController>()) button->HearKey();
    }
    constexpr int blocks = BuildInGameController::BUILD_IN_GAME_SLOT_COUNT;
    const int step = Input::Wheel() > 0 ? blocks - 1 : 1;
    if (builds && Input::Wheel() != 0) building->SelectElement((building->LastBuildSlot + step) % blocks);
}
