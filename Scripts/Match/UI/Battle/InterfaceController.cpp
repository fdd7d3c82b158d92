/*
 * Switches the parts of the battle's screen on and off as the match, the player and his weapons
 * report changes. OnCreated hangs the handlers on those events, and nearly all of them end in
 * Switch, which passes over a part that isn't set. The parts at the right depend on two things:
 * what was last asked for, kept in _hasButtons and _hasFreeHands, and whether a side window covers
 * them, kept in _isCovered. The setters and OnFrame both combine the two, so that it doesn't
 * matter which of them changes first.
 */
#include "InterfaceController.h"

#include "AutofireController.h"
#include "BattleRoyaleController.h"
#include "Cutscene.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Events.h"
#include "FireButton.h"
#include "GroupFollower.h"
#include "MenuController.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerEmotionController.h"
#include "PlayerFlightController.h"
#include "PlayerManager_2.h"
#include "Weapon.h"

void InterfaceController::OnCreated() {
    instance = this;
    GroupFollower::onLeftBehind.Add({this, [this](const std::string& text) { Announce(text, "squad"); }});
    Cutscene::onShown.Add({this, &InterfaceController::MakeRoomForScene});
    Events::changeTeamColor.Add({this, [this](int) { Announce(Localization::Text("hud.moved"), "squad"); }});
    Events::OnMatchStarted.Add({this, &InterfaceController::ShowStartMessage});
    Events::OnMatchCompleted.Add({this, &InterfaceController::End});
    BattleRoyaleController::onObserve.Add({this, &InterfaceController::LookOn});
    Events::onMyPlayerDeath.Add({this, &InterfaceController::OnDeath});
    Events::onReplay.Add({this, &InterfaceController::ShowPlayerPanel});
    Events::onWeaponChanged.Add({this, [this](const std::string&) { ShowWeaponButtons(); }});
    PlayerEmotionController::onEmotionStart.Add({this, [this] { ActivatePanelPlayer(false); }});
    PlayerEmotionController::onEmotionEnd.Add({this, &InterfaceController::EndGesture});
    PlayerFlightController::onHands.Add({this, &InterfaceController::ShowForHands});
    AutofireController::onSniperLoading.Add({this, [this](float progress) { SniperRifleLoading(progress); }});
}

// What was announced before a scene is over behind it.
void InterfaceController::MakeRoomForScene(bool isShown) {
    if (isShown) Switch(startMessage, false);
    // Only the root is switched. The wishes in _hasButtons and _hasFreeHands stay as they are for
    // the time after the scene.
    Object()->SetActive(!isShown);
}
void InterfaceController::OnDeath() {
    HidePlayerPanel();
    Switch(startMessage, false);  // it was for the living
}
// Whoever looks on afterwards still has his result open over them: nothing would answer.
void InterfaceController::End() {
    HidePlayerPanel();
    // HidePlayerPanel doesn't include these, and ShowPlayerPanel doesn't bring them back: after
    // the end they stay away until ActivateAllRightButtons(true) is called.
    ActivateAllRightButtons(false);
}
// The two are separate because the panel may be needed while the weapons aren't. The health bar is
// left alone here, unlike in ActivateInventory.
void InterfaceController::ShowForHands(bool free, bool armed) {
    ActivatePanelPlayer(free);
    ActivateWeapons(armed);
}

// The player's place or victory stands where the message was. While many still fight he sees on the map where.
void InterfaceController::LookOn(int, int) {
    constexpr int fewest = 5, most = 15;
    const int living = BattleRoyaleController::instance->GetNumAlivePlayers();
    Switch(startMessage, false);
    // Both limits count: with 5 or 15 living the map comes, with 4 or 16 it is left as it was,
    // which after OnDeath means hidden.
    if (living >= fewest && living <= most) ActivateMinimap(true);
}

// The player may have died over it, or have been taken aboard.
void InterfaceController::EndGesture() {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    // The start of the gesture hid the panel. Showing it again without these tests would undo what
    // OnDeath or the flight has hidden since.
    if (me && !me->dead() && !me->finished && !me->isFlying) ActivatePanelPlayer(true);
}

void InterfaceController::OnFrame() {
    const bool isCovered = Input::IsPhoneLike() && MenuController::SideWindow();
    // Stores the new state and goes on only when it differs from the old one, so the parts are
    // switched once for each change and not in each frame.
    if (std::exchange(_isCovered, isCovered) == isCovered) return;
    // A window that closes brings back only what is still wanted: if
    // ActivateAllRightButtons(false) came while it was open, the buttons stay off.
    Switch(_anchorTopRight, _hasButtons && !isCovered);
    Switch(_rightHand, _hasFreeHands && !isCovered);
}
void InterfaceController::ActivateAllRightButtons(bool state) {
    // Kept even while a window covers the buttons. Otherwise OnFrame would restore an outdated
    // state when the window closes.
    _hasButtons = state;
    Switch(_anchorTopRight, state && !_isCovered);
}
void InterfaceController::ActivateWeapons(bool state) {
    _hasFreeHands = state;
    // The slots and the fire button follow the state alone; only the right hand's part also waits
    // for the side window to close.
    Switch(_slots, state);
    Switch(_rightHand, state && !_isCovered);
    FireButton::SetAltStatus(state);
}
void InterfaceController::ShowWeaponButtons() const {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    const Ref<Weapon> weapon = me ? me->currWeapon : nullptr;
    // With no player or no weapon the scope button goes, but the reload button on the next line
    // stays.
    activeScopeButton(weapon && weapon->Controller()->IsScopeAvailable);
    Switch(_reloadButton, !weapon || weapon->HasMagazine());
}

std::vector<Ref<Widget>> InterfaceController::Parts() const {
    std::vector<Ref<Widget>> parts;
    for (const Ref<SceneObject>& part : {minimap, startMessage, _slots, _hPBarBack, _anchorTopRight})
        if (part && part->IsActive()) parts.push_back(part->Get<Widget>());
    // The buttons are gathered from the whole screen, so one that lies within a part from above is
    // listed besides it. Callers must bear such overlaps.
    for (const Ref<Button>& button : Object()->GetAllBelow<Button>(Switched::LeftOut))
        parts.push_back(button->Object()->Get<Widget>());
    return parts;
}

void InterfaceController::SniperRifleLoading(float progress) const {
    if (!sniperRifleLoading) return;
    // The ring is hidden by its alpha and its object stays active. At 0.4 it is fully opaque and
    // filled to 0.4; at 0 it can't be seen.
    sniperRifleLoading->SetAlpha(progress > 0 ? 1 : 0);
    sniperRifleLoading->SetFillAmount(progress);
}

void InterfaceController::ChangeCamera(int mode) const {
    if (const Ref<PlayerManager_2> player = PlayerManager_2::Mine())
        player->SwitchCameras(mode == 0 ? player->camera_mode : mode);
}

// Where others are still awaited it comes later.
void InterfaceController::ShowStartMessage() {
    const ModeRules& rules = ModeController::Rules();
    // The star reads the first character: an empty greeting means that the mode has none. The
    // pointer itself must not be null.
    if (*rules.greeting && !rules.gathersAll) Announce(Localization::Text(rules.greeting), "waves");
}
void InterfaceController::Announce(const std::string& text, const std::string& icon) const {
    if (!startMessage) return;
    _startText->SetText(text);
    // The caller gives only the end of the picture's name: "squad" becomes "icon squad".
    _startIcon->SetPicture("icon " + icon);
    startMessage->SetActive(false);  // it may still show the one before
    startMessage->SetActive(true);
}
