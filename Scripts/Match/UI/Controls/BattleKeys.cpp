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
#include "Engine/Input/InputFeed.h"
#include "Engine/Sound/Sounds.h"
#include "FireButton.h"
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

// Of whatever stands for it on this device. A click that has done something else is none.
static bool IsFireHeld() {
    if (Input::IsPhoneLike()) return FireButton::IsHeld();
    const Key fire = KeyInputKeeper::GetKeyCode("Fire");
    return Input::IsHeld(fire) && !Input::IsTaken(fire);
}

void BattleKeys::OnCreated() {
    HeldControls::onPutAway.Add({this, &BattleKeys::LowerSight});
    InputFeed::onReleaseAll.Add({this, [] { HeldControls::onPutAway(); }});
    _held.Fires(false, IsFireHeld());  // it was pressed while the map was still loading
}
void BattleKeys::OnDeactivated() {
    CommandKeys::areForBattle = false;
    Cursor::SetLocked(false);
}

// A press turns the sight on and off. Whoever holds the key looks through it for as long, except while he reloads or
// changes his weapon.
void BattleKeys::Aim(const Ref<Weapon>& weapon) {
    constexpr double held = 0.3;  // seconds
    if (Pressed("Scope")) {
        _holdsSight = !weapon->IsScopeEnabled();
        _aimsSince = Time::Now();
        return BattleButtons::TurnScope();
    }
    if (!_holdsSight) return;
    if (!Input::IsHeld(KeyInputKeeper::GetKeyCode("Scope"))) {
        if (Time::Now() - _aimsSince > held) LowerSight();
        _holdsSight = false;
    } else if (weapon->IsReload() || weapon->Player()->trigger.IsComingUp()) _sightWaits = true;
    else if (std::exchange(_sightWaits, false) && !weapon->IsScopeEnabled()) BattleButtons::TurnScope();
}
void BattleKeys::LowerSight() {
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    const bool aims = player && player->currWeapon && player->currWeapon->IsScopeEnabled();
    if (std::exchange(_holdsSight, false) && aims) BattleButtons::TurnScope();
}

void BattleKeys::OnFrame() {
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    const bool isPhone = Input::IsPhoneLike(), isScene = Cutscene::IsShown();
    const bool isAway = LoadingMenuController::IsShown() || AppChatController::IsOpen() || Life::Mine().isOver;
    const bool isFree = !isAway && !MenuController::IsAnyOpened();
    const bool plays = isFree && !isScene;
    const bool points = !isFree || EmotionController::IsOpen();
    // On a phone the left thumb goes on beside a window.
    const bool mayShoot = isPhone ? !isAway && !isScene && MenuController::LetsWalk() : plays && !points;
    _held.Give(plays);
    if (!isPhone) {
        CommandKeys::areForBattle = plays;
        Cursor::SetLocked(!points);
        // Before fire, which is meant for what he takes into his hand in the same moment.
        if (plays && player) HearKeys(player);
    }
    HearFire(player, mayShoot);
}
void BattleKeys::HearFire(const Ref<PlayerManager_2>& player, bool mayShoot) {
    const bool isHeld = IsFireHeld(), fires = _held.Fires(mayShoot, isHeld);
    // A further finger presses anew, whatever the one before it was meant for.
    const int before = std::exchange(_fingers, FireButton::Fingers());
    if (!player) return;
    if (before < _fingers) player->trigger.Hold(false);
    player->trigger.Hold(isHeld, fires);
}
void BattleKeys::HearKeys(const Ref<PlayerManager_2>& player) {
    if (Pressed("Jump")) BattleButtons::Jump();
    if (player->currWeapon) Aim(player->currWeapon);
    if (Pressed("Camera")) player->SwitchCameras(player->camera_mode);
    if (Pressed("Upgrade")) BattleButtons::RefuseTooEarly();  // once he has landed, its button hears it
    if (Pressed("Craft")) BattleButtons::Craft();
    if (Pressed("Build")) BattleButtons::Build();
    ChooseByKeys(player->emotionEnabled);
}
// A weapon, or a block while he builds.
void BattleKeys::ChooseByKeys(bool isInGesture) {
    const Ref<BuildInGameController>& building = BuildInGameController::instance;
    const bool builds = building && building->IsBuilding();
    constexpr Key slots[] = {Key::Alpha1, Key::Alpha2, Key::Alpha3, Key::Alpha4, Key::Alpha5};
    const auto take = [&](int slot) { builds ? building->SelectElement(slot) : ChooseSlot(slot); };
    for (int slot = 0; slot < 5; slot++)
        if (Input::WentDown(slots[slot])) take(slot);
    // A gesture hides the buttons of these two, which hear nothing until it has ended.
    if (isInGesture && (Pressed("Grenade") || Pressed("Health"))) {
        take(builds ? BuildInGameController::LastBuildSlot : WeaponData::Instance().LastSlot);
        for (const auto& button : Scenes::FindAll<ConsumableButtonController>()) button->HearKey();
    }
    constexpr int blocks = BuildInGameController::BUILD_IN_GAME_SLOT_COUNT;
    const int step = Input::Wheel() > 0 ? blocks - 1 : 1;
    if (builds && Input::Wheel() != 0) building->SelectElement((building->LastBuildSlot + step) % blocks);
}
