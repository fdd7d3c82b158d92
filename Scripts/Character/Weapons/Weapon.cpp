/*
 * Carries what weapons share, from being taken in hand to the marks of a hit. Init has to come
 * first, as most of the rest goes through _player and _controller; Armed and Disarmed then frame
 * the time in a hand. Reloading and the idle inspection run as routines, while OnFrame moves
 * _scope between 0 and 1 and calls the derived class's FrameUpdate unless the game is paused.
 * Rounds are counted in Ammo under the object's name, not in the weapon. IsArmed is set only for
 * this machine's player and decides whether speed changes and the perk must be taken back.
 */
#include "Weapon.h"

#include "Ammo.h"
#include "DamageGetter.h"
#include "Engine/Data/GameData.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Physics/Motor.h"
#include "Engine/Program/Window.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "Ground.h"
#include "GunPerk.h"
#include "HandsMotion.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "ObjectTrees.h"
#include "PauseController.h"
#include "PlayerAttackController.h"
#include "PlayerHealth.h"
#include "PlayerManager_2.h"
#include "PlayerSpeedController.h"
#include "PlayerStream.h"
#include "PlayerSuit.h"
#include "ShotSound.h"
#include "WeaponData.h"

LayerMask Weapon::LayersToHit() {
    static const LayerMask layers =
        Value("Default Bot Player LocalPlayer IgnoreDetailGenerator Terrain").As<LayerMask>();
    return layers;
}
LayerMask Weapon::LayersOfOthers() { return LayersToHit().Without(Layers::Find("LocalPlayer")); }
void Weapon::StrikeAround(
    const Vector3& place, float radius, const std::function<bool(const Ref<DamageGetter>&, const Hit&)>& strike) {
    // Holds whole characters, not parts. One gets in only when strike has returned true, so a
    // refused part leaves the other parts of the same character their chance.
    std::vector<Ref<SceneObject>> struck;
    for (const Ref<Collider>& one : Physics::OverlapSphere(place, radius, LayersOfOthers())) {
        const Ref<DamageGetter> part = one->Object()->Get<DamageGetter>();
        const Ref<SceneObject> whole = part ? part->Whole() : nullptr;
        if (!whole || std::ranges::count(struck, whole)) continue;
        if (strike(part, {one, one->Object(), 0, one->WorldBounds().Middle(), {}})) struck.push_back(whole);
    }
}
int Weapon::Slot() const { return GameData::Whole(Object()->Name(), "Slot"); }
float Weapon::ModifiedDamage() const { return _controller->Damage * PlayerAttackController::GetAttackCoef(); }

int Weapon::AmmoAll() const { return Ammo::ammoCounts[Object()->Name()]; }
int Weapon::AmmoInClip() const { return Ammo::clipCounts[Object()->Name()]; }
void Weapon::SetAmmoInClip(int count) {
    int& clip = Ammo::clipCounts[Object()->Name()];
    // Endless bullets refuse only a lower count; a reload can still raise it.
    if (count < clip && MyPerk().infiniteBullets) return;
    clip = count;
    Events::OnWeaponAmmoChanged(Object()->Name());
}

float Weapon::Range() const { return _controller->AttackDistance * (_scoped ? 1.5f : 1); }
float Weapon::Spread() const { return IsBehindSight() ? _controller->SpreadFactorInScope : _controller->SpreadFactor; }
Ray Weapon::Sight(const Vector3& aside) const {
    constexpr float drawnFor = 720;
    // On a screen 1080 high a unit is 1.5 pixels, so an aside of 10 moves the ray by 15 pixels.
    const float width = float(Window::Width()), height = float(Window::Height()), unit = height / drawnFor;
    Ray ray = Camera::Main()->ScreenRay({width / 2 + aside.x * unit, height / 2 + aside.y * unit});
    if (_player->camera_mode == PlayerManager_2::ThirdPerson)
        ray.origin = ray.At(std::max(0.f, Vector3::Dot(_player->EyePosition() - ray.origin, ray.direction)));
    return ray;
}
std::optional<Hit> Weapon::Meets(const Ray& ray, float length) const {
    return Physics::Ray(ray.origin, ray.direction, length, _player->isMine() ? LayersOfOthers() : LayersToHit());
}
std::optional<Hit> Weapon::AimsAt() const { return Meets(Sight(), Range()); }

GunPerk& Weapon::MyPerk() const { return GunPerk::GetByGunName(Object()->Name()); }

void Weapon::Init(const Ref<PlayerManager_2>& player, const Ref<WeaponController>& controller) {
    _player = player;
    _controller = controller;
    // Being hurt starts the wait for the inspection anew, but only for the weapon in this player's
    // hand.
    const auto wake = [this](const Ref<SceneObject>&) {
        if (IsArmed) _idle = 0;
    };
    PlayerHealth::onHurt.Add({this, wake});
}

void Weapon::PutInto(const Ref<SceneObject>& hand) {
    Object()->SetParent(hand, Keep::Nothing);
    ObjectTrees::SetLayerRecursively(Object(), hand->Layer());
    // The HandsMotion above the weapon may be another one after the move, so it has to be given
    // the aim again.
    if (_scoped) ShowScope();
}

void Weapon::Armed(const Ref<SceneObject>& hand) {
    PutInto(hand);
    const std::string& hold = ModelData::Find(Object()->Name())->hold;
    _player->HoldLike(hold);
    _player->trigger.Draw();
    TurnOffScope();
    // Runs for other players' characters too, which is why it stands before the isMine check. A
    // hold without an inspect animation starts no routine.
    if (_player->playerSuit->animator->LengthOf(hold + "-inspect") > 0) Start(PlayWithIt());
    if (!_player->isMine()) return;
    IsArmed = true;
    Sounds::Play(Sound::Find("weapons/handling/draw"));
    if (WeaponData::IsTool(Object()->Name()) && ModeController::Rules().bringsNothing)
        PlayerSpeedController::SetMod(SpeedMods::MELEE, 1.2f);
    MyPerk().Arm();
}

void Weapon::BreakOff() {
    // Ends the inspection routine as well as a reload. A reload stopped before FillClip has moved
    // no rounds, so none are lost.
    StopAll();
    StopShootAnimation();
}
void Weapon::Disarmed(const Ref<SceneObject>& container) {
    BreakOff();
    TurnOffScope();
    PutInto(container);
    _player->HoldLike("");
    // For other players' characters the work ends here: Armed gave them no speed or perk that
    // would have to be taken back.
    if (!IsArmed) return;
    IsArmed = false;
    _player->trigger.isHeldForHim = false;
    TakeBackHelp();
}
void Weapon::TakeBackHelp() const {
    for (const SpeedMods its : {SpeedMods::MELEE, SpeedMods::SCOPE}) PlayerSpeedController::RemoveMod(its);
    MyPerk().Disarm();
}
void Weapon::OnDestroyed() {
    // Disarmed has already cleared IsArmed if it ran, so the help isn't taken back twice.
    if (IsArmed) TakeBackHelp();
}

// --- Rounds
void Weapon::Reload() {
    // Shooting stops even if the next line then refuses the reload.
    _player->isShoot = false;
    if (!IsArmed || _player->dead() || IsReload() || AmmoInClip() >= _controller->ClipSize || AmmoAll() <= 0) return;
    _reloading = Start(Reloading());
}
void Weapon::FillClip() {
    // With a clip size of 30, 12 rounds in it and 10 in the pocket, min(18, 10) moves 10: the clip
    // then holds 22 and the pocket 0.
    const int rounds = std::min(_controller->ClipSize - AmmoInClip(), AmmoAll());
    if (rounds <= 0) return;
    // The pocket is lowered first because SetAmmoInClip sends the ammo event, and whoever hears it
    // should find both counts up to date.
    Ammo::ammoCounts[Object()->Name()] -= rounds;
    SetAmmoInClip(AmmoInClip() + rounds);
}
Routine Weapon::Reloading() {
    constexpr float inIt = 0.9f;  // of the time; then the rounds are in the clip
    TurnOffScope();
    _player->Reloading();
    ReloadAnimation();
    // With a ReloadTime of 2 the rounds arrive after 1.8 seconds. IsReload stays true for the
    // other 0.2, and only then does the perk get its turn.
    co_await Seconds(_controller->ReloadTime * inIt);
    FillClip();
    co_await Seconds(_controller->ReloadTime * (1 - inIt));
    MyPerk().AfterReload();
}

// --- What is seen and heard
Ref<SceneObject> Weapon::FirePoint() const {
    const Ref<SceneObject> point = ObjectTrees::FindTransform(Object(), "FirePoint");
    return point ? point : Object();
}
// Blades go to and fro.
std::string Weapon::NextStroke() {
    const std::string second = ModelData::Find(Object()->Name())->hold + "-shoot-2";
    // _backhand starts as true, so the first stroke is "Shoot", the next "Shoot2", and so on in
    // turn. Without a second animation it stays false and each stroke is "Shoot".
    _backhand = !_backhand && _player->playerSuit->animator->LengthOf(second) > 0;
    return _backhand ? "Shoot2" : "Shoot";
}
void Weapon::ShootAnimation() {
    _player->Kick(_controller->Kick);
    _player->PlayInHands(NextStroke());
    ShowShot();
}
void Weapon::ShowShot() const {
    if (!_controller->flash.empty()) Effects::PlayOn(_controller->flash, FirePoint());
    if (const Ref<SceneObject> bolt = ObjectTrees::FindTransform(Object(), "Bolt"); bolt && !_controller->shell.empty())
        Effects::Play(_controller->shell, bolt->WorldPose());
    ShotSound::Play(*_controller, FirePoint()->Position());
}
Ref<Particles> Weapon::MakeStream(const std::string& effect) const {
    At at(FirePoint());
    at.prepare = [](SceneObject& copy) { copy.Get<Particles>()->playAtOnce = false; };
    return Copy("Effects/" + effect, at)->Get<Particles>();
}
// Whoever has done nothing with it for a while looks it over, unless he is being hurt.
Routine Weapon::PlayWithIt() {
    constexpr float patience = 10;
    for (_idle = 0;; _idle += Time::Delta()) {
        // Shooting, reloading, the scope or moving holds the count at 0, so the ten seconds have
        // to pass without a break.
        if (_player->isShoot || IsReload() || _scoped || !StandsStill()) _idle = 0;
        if (_idle > patience) {
            _player->PlayInHands("Inspect");
            _idle = 0;
        }
        co_await NextFrame();
    }
}
// Nobody tells when others aim: they do while they turn.
bool Weapon::StandsStill() {
    constexpr float slowest = 0.5f;  // meters a second
    if (_player->isMine()) return _player->Object()->Get<Motor>()->inputMoveDirection == Vector3();
    const PlayerState& told = _player->Object()->Get<PlayerStream>()->Told();
    const Vector2 view{told.pitch, told.yaw};
    // The exchange must stand on the left: it stores the new view even when he is moving, so that
    // the next call compares with this one.
    return std::exchange(_view, view) == view && told.speed < slowest;
}
void Weapon::StopShootAnimation() { _player->isShoot = false; }
void Weapon::ReloadAnimation() {
    _idle = 0;
    _player->ReloadInHands(_controller->ReloadTime);
}

void Weapon::SpawnTrail(const Vector3& target) const {
    constexpr float nearest = 2;  // nearer it would be seen behind what was hit
    const Pose muzzle = FirePoint()->WorldPose();
    if (!_controller->tracer.empty() && Vector3::Distance(muzzle.position, target) > nearest)
        Effects::PlayToward(_controller->tracer, muzzle, target);
    if (!_player || !_player->isMine()) ShotSound::PassBy(muzzle.position, target);
}
void Weapon::Hurt(const Ref<DamageGetter>& getter, const Hit& hit) {
    // The perk is told before the damage is dealt, so it meets the target as it was before this
    // hit.
    MyPerk().OnDealDamage(hit, ModifiedDamage(), getter);
    getter->TakeDeflectDamage(ModifiedDamage(), Relay::LocalPlayer(), hit, Object()->Name());
}
void Weapon::HitGround(const Hit& hit) {
    constexpr float push = 6;  // of what is loose
    ShowOnGround(hit);
    // Only what has a rigid body is pushed, away from the shooter's eyes and at the point that was
    // hit, so it can also spin.
    if (const Ref<Rigidbody> body = hit.collider->Body())
        body->AddForceAt((hit.point - _player->EyePosition()).Normalized() * push, hit.point, ForceMode::Impulse);
    MyPerk().OnHitObstacle(hit);
}
void Weapon::ShowOnGround(const Hit& hit) {
    Effects::Play("impact-" + Ground::MaterialOf(hit), {hit.point, Quaternion::FromTo(Vector3::Up, hit.normal)});
}

// --- The scope
void Weapon::Scope() {
    if (!_controller->IsScopeAvailable || IsReload()) return;
    const bool isOutside = !_scoped && _player->camera_mode == PlayerManager_2::ThirdPerson;
    if (isOutside) _player->SetView(PlayerManager_2::FirstPerson);
    // Collected with |= because the call that lowers the scope finds isOutside false, and a plain
    // assignment would forget that he came from outside.
    _wasOutside |= isOutside;
    SetScoped(!_scoped);
    Sounds::Play(Sound::Find(_scoped ? "weapons/handling/scope-in" : "weapons/handling/scope-out"));
    if (_scoped) _player->PlayInHands("Idle");  // he may just be looking it over
    else LookFromOutsideAgain();
}
void Weapon::SetScoped(bool aims) {
    // Returns when nothing changes, so that the speed and the event follow each change just once,
    // however often TurnOffScope is called.
    if (std::exchange(_scoped, aims) == aims) return;
    if (aims) PlayerSpeedController::SetMod(SpeedMods::SCOPE, ScopeSpeedCoef);
    else PlayerSpeedController::RemoveMod(SpeedMods::SCOPE);
    Events::OnScopeActivated(aims);
}
void Weapon::LookFromOutsideAgain() {
    // The flag is cleared in either case, but the view goes back only if he is still in first
    // person; a view changed meanwhile is left alone.
    if (std::exchange(_wasOutside, false) && _player->camera_mode == PlayerManager_2::FirstPerson)
        _player->SetView(PlayerManager_2::ThirdPerson);
}
void Weapon::TurnOffScope() {
    if (!_player->isMine()) return;
    SetScoped(false);
    // Skips the gliding that OnFrame would do, so spread, zoom and hands are back to normal within
    // this call.
    _scope = 0;
    ShowScope();
    LookFromOutsideAgain();
}
void Weapon::OnFrame() {
    constexpr float comes = 5, goes = 7;  // times a second
    if (!_controller) return;             // whoever holds it fights in a way of his own
    const float wanted = _scoped ? 1 : 0, before = _scope;
    // Coming up takes 1/5 of a second and going down 1/7. Clamp01 makes it end at exactly 1, which
    // IsBehindSight tests for.
    _scope = Clamp01(_scope + (_scoped ? comes : -goes) * Time::Delta());
    // Once _scope has arrived and no longer changes, neither test holds, and hands and zoom are
    // left alone.
    if (_scope != before || _scope != wanted) ShowScope();
    if (!PauseController::IsPaused) return FrameUpdate();
    if (_player) StopShootAnimation();  // sounds go on in a pause, and what streams out would roar all through it
}
void Weapon::ShowScope() {
    if (const Ref<HandsMotion> hands = Object()->GetAbove<HandsMotion>())
        hands->aim = _controller->WeaponPosInScope * _scope;
    Object()->SetLocalEulerAngles(_controller->WeaponRotInScope * _scope);
    // With a ScopeFactor of 4 the first value glides from 1 over 0.625 at half way to 0.25. The
    // second jumps from 1 to 4 only when the scope is fully at the eye.
    _player->Zoom(1 + (1 / _controller->ScopeFactor - 1) * _scope, IsBehindSight() ? _controller->ScopeFactor : 1);
}
