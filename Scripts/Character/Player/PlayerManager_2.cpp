/*
 * Holds a character together: its movement, view, weapon and life, each done by a component that
 * this one calls in the right order. Most methods run on the owner's machine and on the others,
 * and isMine() parts them: the owner decides and calls the method of the same name over the
 * network, the others only show it. A weapon goes from ChooseSlot through WeaponName and Prepare
 * into the hand. A hit goes from SendDamage to GetDamage on the owner's machine, on to
 * PlayerHealth, and perhaps back to FallDown, until Rebirth.
 */
#include "PlayerManager_2.h"

#include "CameraController.h"
#include "DamageEffectsController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Physics/Ragdoll.h"
#include "GunSetManager.h"
#include "HandsMotion.h"
#include "Life.h"
#include "LightsOut.h"
#include "LoweredWeapon.h"
#include "Maps.h"
#include "PlayerDamageGetter.h"
#include "PlayerEmotionController.h"
#include "PlayerEyes.h"
#include "PlayerHealth.h"
#include "PlayerSpeedController.h"
#include "PlayerStream.h"
#include "PlayerSuit.h"
#include "Respawn.h"
#include "RoomValues.h"
#include "RunningMatch.h"
#include "Swimming.h"
#include "Weapon.h"
#include "WeaponData.h"
#include "Witness.h"

Ref<PlayerManager_2> PlayerManager_2::Mine() {
    const Ref<SceneObject>& body = Life::Mine().body;
    return body ? body->Get<PlayerManager_2>() : nullptr;
}
void PlayerManager_2::ShowOnMine(std::string_view effect) {
    const Ref<PlayerManager_2> me = Mine();
    if (me && me->camera_mode == ThirdPerson) Effects::PlayOn(effect, me->Object());
}
void PlayerManager_2::OnCreated() {
    _owner = _view->Owner();
    // Mine() finds the character through this body.
    life->body = Object();
    if (isMine()) {
        Life::BeginMine(life);
        PlayerEyes::followed = Object();
        return;
    }
    // It goes and looks as it is told.
    _motor->SetEnabled(false);
    Object()->Get<CharacterController>()->SetEnabled(false);
    Object()->Get<CameraController>()->SetEnabled(false);
}
void PlayerManager_2::OnFirstRun() {
    // PlayerHealth finds an attacker by this very name, so the two must be built alike. A negative
    // number becomes "Player0".
    Object()->SetName("Player" + std::to_string(std::max(0, Owner()->ActorNumber())));
    if (!isMine()) {
        // Before this player came; while his map was loading he has heard of it.
        if (!dead() && RoomValues::GetPlayerBool(Owner(), "Defeated")) {
            playerSuit->CollidersActive(false);
            // Lays him down directly and not through PlayerHealth::Death, so an old death brings
            // no sound and isn't announced again.
            FallDown({});
        }
        return onOther(*this);
    }
    Object()->SetLayer(Layers::Find("LocalPlayer"));
    Events::broadcastString.Add({this, &PlayerManager_2::CatchString});
    WeaponData::onSelect.Add({this, &PlayerManager_2::ChooseSlot});
    WeaponData::onToolReplaced.Add({this, [this] { trigger.Spend(); }});  // he holds it to strike, not to shoot
    // Else the first change would take a moment.
    for (const std::string& weapon : WeaponData::Instance().GetAllActiveWeapons()) Prepare(weapon);
    ChooseSlot(WeaponData::Instance().ChosenSlot());
}
void PlayerManager_2::CheckHasArmor() {
    const bool has = life->Armor() > 0;
    // Stores the new state and compares the old one, so the call goes out only when armor appears
    // or runs out, not at each step.
    if (std::exchange(hasArmorPoints, has) != has) _view->Call("SetHasArmor", NetworkView::Target::Lasting, {has});
}
void PlayerManager_2::ChooseSlot(int slot) {
    if (WeaponData::IsSlotEmpty(slot)) return;
    const std::string& weapon = WeaponData::Instance().currentWeapons[size_t(slot)];
    // The object bears the weapon's name, so the one already in his hand is recognized and isn't
    // drawn anew.
    if (currWeapon && currWeapon->IsArmed && currWeapon->Object()->Name() == weapon) {
        if (currWeapon->IsScopeEnabled()) currWeapon->Scope();  // a choice ends what slows him down
        return;
    }
    WeaponData::Instance().TakeSlot(slot);
    WeaponName(weapon);
}

void PlayerManager_2::OnFrame() {
    if (!playerSuit) return;
    // The motor of another player's character is switched off, so its footing comes from what the
    // stream has told.
    const bool grounded = isMine() ? _motor->IsGrounded() : _stream->Told().isGrounded;
    // Makes up for a press that came just before landing; Jump clears the time, so it counts once.
    if (grounded && Time::Now() < _jumpsUntil) Jump();
    for (const Ref<Animator>& hands : Hands()) {
        hands->Set("grounded", grounded);
        hands->Set("empty", IsNoAmmo());
    }
}
void PlayerManager_2::OnPhysicsStep() {
    if (!isMine() || dead()) return;
    CheckHasArmor();
    _motor->canControl = life->Health() > 0;
    const float fastest = PlayerSpeedController::GetPlayerSpeed();
    _motor->maxForwardSpeed = _motor->maxSidewaysSpeed = _motor->maxBackwardSpeed = fastest;
    // Asked at each step, so movement entered during an emotion has no effect.
    if (emotionEnabled) _motor->inputMoveDirection = {};
    if (Object()->Position().y < Maps::LowestHere()) FallOutOfMap();
}
void PlayerManager_2::FallOutOfMap() {
    if (!RunningMatch::Now || RunningMatch::Now->MayComeBack()) return Rebirth(false);
    // Armor is added because it takes its part of the damage before health does.
    GetDamage(life->Health() + life->Armor(), Owner()->ActorNumber(), "Fall");
}
void PlayerManager_2::CatchString(const std::string& word) {
    if (word == "TurnScope" && currWeapon && currWeapon->IsArmed) currWeapon->Scope();
    if (word == "Finish") Finish();
    if (word == "Finish" || word == "YouDefeat") {
        // The trigger is let go and the direction cleared, or he would go on shooting and walking
        // with what was held at that moment.
        trigger.Hold(false);
        SetMoveDirection({});
    }
}

void PlayerManager_2::SetMoveDirection(const Vector3& move) { _motor->inputMoveDirection = dead() ? Vector3() : move; }
void PlayerManager_2::Jump() {
    constexpr double early = 0.15;  // seconds: who presses so shortly before his feet touch the ground jumps from there
    if (isMine()) {
        if (dead() || isFlying) return;
        // Pressed at 10.00 s, it still counts on landing at 10.12, but no more at 10.20.
        if (!_motor->IsGrounded()) return void(_jumpsUntil = Time::Now() + early);
        _jumpsUntil = 0;
        _motor->inputJump = true;
        CallLater("EndJump", 0.1f);
        // On the other machines the same method skips this part and only moves the figure.
        _view->Call("Jump", NetworkView::Target::Others);
    }
    playerSuit->animator->Trigger("Jump");
}
void PlayerManager_2::SetFlying(bool flies) {
    // Nothing happens when the state is the same, so repeated news doesn't disarm him again.
    if (std::exchange(isFlying, flies) == flies) return;
    playerSuit->animator->Set("fly", flies);
    playerSuit->animator->Set("Jump", 0);  // from the ground; after a gap in the network both come at once
    if (flies) Disarm();
    if (!isMine()) return;
    // SetView refuses while switching is locked, so it is opened first, and locked afterwards for
    // as long as he flies.
    _eyes->canSwitch = true;
    SetView(flies ? ThirdPerson : FirstPerson);
    _eyes->canSwitch = !flies;
    if (!flies && !dead()) TakeChosenWeapon();
}

// --- What it sees
Vector3 PlayerManager_2::ViewDirection() const { return _eyes->View() * Vector3::Forward; }
void PlayerManager_2::SetView(CameraMode view) {
    if (!_eyes->canSwitch) return;
    // Done before the view changes, as a scope must not outlast the view it was opened in.
    if (currWeapon) currWeapon->TurnOffScope();
    camera_mode = view;
    ShowBody();
}
void PlayerManager_2::SwitchCameras(int mode) {
    // Both lines ask the mode handed in, not camera_mode, so the second can't undo the first.
    if (mode == FirstPerson) SetView(ThirdPerson);
    if (mode == ThirdPerson) SetView(FirstPerson);
}
void PlayerManager_2::ShowBody() const {
    // Depends on camera mode, death and guide, so this method has to be called after each of them
    // changes.
    const bool seesHimself = !SeesThroughHisEyes();
    playerSuit->Show(seesHimself);
    _eyes->ShowArms(!seesHimself);
    if (currWeapon && currWeapon->IsArmed) currWeapon->PutInto(WeaponPoint());
}
void PlayerManager_2::Zoom(float fieldOfView, float aimCoef) const { _eyes->Zoom(fieldOfView, aimCoef); }

// --- The weapon in the hand
std::vector<Ref<Animator>> PlayerManager_2::Hands() const {
    // Both pairs of hands get the same orders, so the hidden pair is in the right state when it
    // comes into view.
    std::vector<Ref<Animator>> hands{playerSuit->animator};
    if (isMine()) hands.push_back(_eyes->Arms());
    return hands;
}
bool PlayerManager_2::SeesThroughHisEyes() const {
    return isMine() && camera_mode == FirstPerson && !dead() && !_eyes->IsGuided();
}
Ref<SceneObject> PlayerManager_2::WeaponPoint() const {
    return SeesThroughHisEyes() ? _eyes->WeaponPoint() : playerSuit->wpn_right;
}
void PlayerManager_2::HoldLike(const std::string& hold) const {
    for (const Ref<Animator>& hands : Hands()) {
        // An empty name means bare hands, number 0; otherwise the animator finds the number that
        // belongs to the name.
        hold.empty() ? hands->Set("weapon", 0) : hands->Choose("weapon", hold);
        hands->Set("reload", 0);  // what was to be loaded is another one
    }
    if (hold.empty()) return;
    // Read back from the animator, since Choose was given a name and the states are called by
    // number.
    const std::string weapon = std::to_string(int(playerSuit->animator->Get("weapon")));
    // What he did with the one before is over. A swimmer goes on rowing.
    if (!playerSuit->animator->Get("rows")) playerSuit->animator->CrossFade("Idle_" + weapon, 0.2f);
    if (!isMine()) return;
    _eyes->Arms()->Play("Draw_" + weapon);
    _eyes->Arms()->Object()->Get<HandsMotion>()->Rise();
}
void PlayerManager_2::PlayInHands(const std::string& state) const {
    Object()->Get<Swimming>()->UseHands();
    for (const Ref<Animator>& hands : Hands())
        // The player may just have put it away.
        if (const int weapon = int(hands->Get("weapon"))) hands->Play(state + "_" + std::to_string(weapon));
}
void PlayerManager_2::ReloadInHands(float seconds) const {
    Object()->Get<Swimming>()->UseHands(seconds);
    for (const Ref<Animator>& hands : Hands()) {
        // Set before the trigger, so the time is there when the reload begins.
        hands->Set("reloadTime", seconds);
        hands->Trigger("reload");
    }
}
void PlayerManager_2::Kick(float degrees) const {
    if (isMine()) _eyes->Arms()->Object()->Get<HandsMotion>()->Kick(degrees);
}

// Takes the weapon from the container or makes it there on first use; empty when it can't be made.
// One that is in the hand hangs elsewhere and isn't found here, so it must be put back before the
// same one is asked for.
Ref<Weapon> PlayerManager_2::Prepare(const std::string& weapon) {
    Ref<SceneObject> taken = container->Child(weapon);
    if (!taken) taken = WeaponTemplatesLoader::SpawnWeaponTemplate(weapon, container);
    if (!taken) return {};
    const Ref<WeaponController> controller = taken->Get<WeaponController>();
    controller->InitWeaponLogic(this);
    return controller->MyWeaponLogic();
}
void PlayerManager_2::WeaponName(const std::string& weapon) {
    // On other machines flying and finished don't matter: there the owner's word counts.
    if (weapon.empty() || weapon == WeaponData::None || !playerSuit || dead() || (isMine() && (isFlying || finished)))
        return;
    // Else the player would be armed, and nailed to the ground.
    if (emotionEnabled) Object()->Get<PlayerEmotionController>()->End();
    // Has to happen before Disarm, while the old weapon is still in his hand.
    if (SeesThroughHisEyes() && currWeapon && currWeapon->IsArmed)
        LoweredWeapon::LeaveBehind(currWeapon->Object(), _eyes->Arms()->Object()->Parent());
    Disarm();
    const Ref<Weapon> taken = Prepare(weapon);
    // The old one is already put away, so he stands there with empty hands, though currWeapon
    // still names it.
    if (!taken) return;
    currWeapon = taken;
    GunSetManager::Dress(Owner(), currWeapon->Object());
    currWeapon->Armed(WeaponPoint());
    if (!isMine()) return;
    WeaponData::Instance().InHand = weapon;
    Events::OnWeaponChanged(weapon);
    // Lasting, so that who comes later sees the weapon, too.
    _view->Call("WeaponName", NetworkView::Target::Lasting, {weapon});
}
// The player may have put another one into the slot meanwhile, and a grenade that he died with stands in none.
void PlayerManager_2::TakeChosenWeapon() {
    const int slot = WeaponData::Instance().ChosenSlot();
    WeaponData::Instance().TakeSlot(slot);
    if (!WeaponData::IsSlotEmpty(slot)) WeaponName(WeaponData::Instance().currentWeapons[size_t(slot)]);
    else if (currWeapon) currWeapon->Armed(WeaponPoint());
}
// currWeapon stays set after it was put away; only the parent tells whether it is in the hand.
bool PlayerManager_2::HoldsWeapon() const { return currWeapon && currWeapon->Object()->Parent() != container; }
void PlayerManager_2::Disarm() {
    if (HoldsWeapon()) currWeapon->Disarmed(container);
}
void PlayerManager_2::Reloading() {
    if (isMine()) _view->Call("Reloading", NetworkView::Target::Others);
    else if (currWeapon) currWeapon->ReloadAnimation();
}
bool PlayerManager_2::IsNoAmmo() const {
    // With no weapon the own player doesn't count as out of ammo.
    return isMine() ? currWeapon && currWeapon->AmmoInClip() == 0 : _stream->Told().isNoAmmo;
}

// --- Life
void PlayerManager_2::SendDamage(float damage, int playerId, const std::string& weapon) {
    // Whoever hits only reports it; the owner's machine decides what becomes of it.
    _view->CallOne(Owner(), "GetDamage", {damage, playerId, weapon});
}
// Others can say that they have hit him when that could be, but not that somebody else did.
void PlayerManager_2::GetDamage(float damage, int playerId, const std::string& nameWeapon) {
    if (!isMine()) return;
    const std::shared_ptr<RelayPlayer> sender = NetworkView::Sender();
    // No sender or this very machine: the storm, a fall or his own doing, taken at once and with
    // the number given.
    if (!sender || sender->IsLocal()) return _health->Take(damage, playerId, nameWeapon);
    // Asks whether this damage can come from the sender's team at all; a team not told counts as
    // 0.
    if (!PlayerDamageGetter::MayDo(damage, sender->Properties().Get<int>("Team").value_or(0), *Owner())) return;
    const Ref<Witness> his = Witness::Of(sender);
    const std::optional<double> wait = his ? his->HitsIn(*Object()->Get<Witness>(), damage, nameWeapon) : std::nullopt;
    // A value means the hit fits what was seen of the sender, and how long it still has to wait.
    // The sender's own number is booked, not the one in the message.
    if (wait) return _health->TakeIn(*wait, damage, sender->ActorNumber(), nameWeapon);
    // Dropped without a doubt being noted.
    if (his && his->IsJustBack()) return;
    Witness::Doubt(sender, "a hit with " + (GameData::Has(nameWeapon) ? nameWeapon : "what nobody knows"));
}
void PlayerManager_2::FallDown(const Vector3& push) {
    constexpr float chest = 1.3f;
    // Set before anything else, so PlayerHealth::Take refuses whatever still arrives.
    life->isOver = true;
    if (currWeapon) {
        // Done while he still holds it: a reload or an open scope must not run on after his death.
        currWeapon->BreakOff();
        currWeapon->TurnOffScope();
    }
    ShowBody();
    _motor->SetEnabled(false);
    _ragdoll->Fall(_motor->Velocity(), push, Object()->Position() + Vector3::Up * chest);
    _ragdoll->Object()->Add<LightsOut>();
}
void PlayerManager_2::Rebirth(bool firstTime) {
    // Comes first, since showing the body and taking a weapon below are refused or done
    // differently for the dead.
    life->isOver = false;
    // At the first start protection begins half a second late, later at once.
    _health->Revive(firstTime ? 0.5f : 0);
    _ragdoll->Rise();
    if (const Ref<LightsOut> dark = _ragdoll->Object()->Get<LightsOut>()) dark->DestroyNow();  // his weapon, too
    if (!isMine()) {
        _stream->Hear();  // or he would pass for silent, as the dead are, until he says where he is
        return playerSuit->CollidersActive(true);
    }
    PlayerEyes::followed = Object();  // no longer whoever killed him
    // FallDown had switched it off; it has to run again before he is put at his start.
    _motor->SetEnabled(true);
    GoToStart();
    if (!firstTime) Disarm();  // of what he died with; he would be seen to lower it
    ShowBody();
    _view->Call("Rebirth", NetworkView::Target::Others, {firstTime});
    // Reads finished before the next line clears it: whoever comes back after a finish gets no
    // weapon here.
    if (!firstTime && !finished) TakeChosenWeapon();
    finished = false;
    if (!firstTime) WeaponData::onChanged();
    Events::onReplay();
}
void PlayerManager_2::GoToStart() {
    const Pose place = Respawn::Find();
    Object()->SetPosition(place.position);
    _eyes->LookAlong(place.rotation);
    // Otherwise the speed of a fall out of the map would go with him to the new place.
    _motor->SetVelocity({});
    _view->Call("CorrectPosition", NetworkView::Target::Lasting, {place.position, place.rotation.EulerAngles()});
}
void PlayerManager_2::Finish() {
    // From here on PlayerHealth::Take refuses damage and WeaponName any weapon, until Rebirth
    // clears it.
    finished = true;
    Object()->Get<DamageEffectsController>()->StopEffects();
    Disarm();
    // Lasting, so that he has empty hands for those who join later as well.
    _view->Call("Disarm", NetworkView::Target::Lasting);
}
