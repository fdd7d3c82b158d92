#include "PlayerFlightController.h"

#include "BattleRoyaleController.h"
#include "BattleRoyaleScene.h"
#include "CameraController.h"
#include "Events.h"
#include "FallingPlayer.h"
#include "Messages.h"
#include "MusicContainer.h"
#include "PlayerEyes.h"
#include "PlayerManager_2.h"
#include "PlayerSpeedController.h"

using State = BattleRoyaleController::StartPlayerState;

static constexpr float opensItself = 100;  // meters above the ground; from there on the parachute stays open
static constexpr float handOver = 0.35f;   // seconds after the jump in which a second press does nothing
static constexpr float maxFallSpeedDefault = 20, maxFallSpeed = 30, maxParashuteFallSpeed = 5;

static State& Phase() { return BattleRoyaleController::instance->startPlayerState; }

void PlayerFlightController::OnCreated() {
    instance = this;
    RunningMatch::onGathered.Add({this, &PlayerFlightController::Board});
    Events::onMyPlayerDeath.Add({this, &PlayerFlightController::Die});
}

// --- On the carrier
// In the air they are empty. Whoever has won there needs them no more: the result is coming.
static void TellHands(bool free, bool armed) {
    const bool plays = BattleRoyaleController::instance->IsActive;
    PlayerFlightController::onHands(free && plays, armed && plays);
}
static void SetWalking(const PlayerManager_2& player, bool walks) {
    player.Object()->Get<CharacterController>()->SetEnabled(walks);
    player.Object()->Get<Motor>()->SetEnabled(walks);
}

void PlayerFlightController::Board() {
    const Ref<BattleRoyaleScene>& scene = BattleRoyaleScene::instance;
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    if (!scene || !me) return;
    _player = me;
    scene->StartUfo(BattleRoyaleController::instance->Timer()->Plan());
    if (_player->dead()) _player->Rebirth(false);
    _player->SetFlying(true);
    SetWalking(*_player, false);
    PlayerEyes::followed = scene->Ufo();

    constexpr float away = 92, down = 56, aside = -10;  // meters, degrees: the whole island lies before him
    _player->Object()->Get<PlayerEyes>()->SeeFromAfar(away, scene->Ufo());
    TellHands(false, false);
    Messages::Show("", 0);  // the village and its deep water are behind him
    if (MusicContainer::instance) MusicContainer::instance->PlayTrack("Drop");
    const Ref<CameraController> look = _player->Object()->Get<CameraController>();
    look->SetRotation({down, Quaternion::Look(scene->Velocity()).EulerAngles().y + aside, 0});
    _seen = look->currentViewRotation;
    _levels = true;
    Ride();
}
void PlayerFlightController::Ride() {
    const Ref<BattleRoyaleScene>& scene = BattleRoyaleScene::instance;
    _player->Object()->SetPosition(scene->Ufo()->Position());
    _player->Object()->Get<Motor>()->SetVelocity(scene->Velocity());  // for those who see him
    WatchIsland();
    if (scene->IsPastLand()) LeaveCarrier();
}
// Until the player turns the view himself it stays on the land to which he may jump.
void PlayerFlightController::WatchIsland() {
    constexpr float flattest = 50, steepest = 78;  // degrees
    const Ref<BattleRoyaleScene>& scene = BattleRoyaleScene::instance;
    const Ref<CameraController> look = _player->Object()->Get<CameraController>();
    const Vector3 place = scene->Ufo()->Position(), view = look->currentViewRotation;
    const float toMiddle = -Vector3::Dot(place, scene->Velocity().Normalized());
    _levels = _levels && view == _seen;
    if (_levels) look->SetRotation({Clamp(std::atan2(place.y, toMiddle) * Degrees, flattest, steepest), view.y, 0});
    _seen = look->currentViewRotation;
}
void PlayerFlightController::LeaveCarrier() {
    _player->Object()->SetPosition(BattleRoyaleScene::instance->Door());
    SetWalking(*_player, true);
    _player->Object()->SetLayer(Layers::Find("Falling"));  // nobody lands on the heads of others
    PlayerEyes::followed = _player->Object();
    _lowest = _player->Object()->Position().y;
    _sinceJump = _stands = 0;
    _dive = 0.5f;
    TellHands(true, false);
    _shown = FallingPlayer::Begin();
    Open(false);
}

// --- In the air
bool PlayerFlightController::MayJump() const {
    if (!_player || _player->dead()) return false;
    if (BattleRoyaleController::IsPlayerInUfo()) return BattleRoyaleScene::instance->IsOverLand();
    return _sinceJump > handOver && _height > opensItself;
}
void PlayerFlightController::Jump() {
    if (!MayJump()) return;
    if (BattleRoyaleController::IsPlayerInUfo()) LeaveCarrier();
    else Open(Phase() == State::FLY_FREE);
}

void PlayerFlightController::OnFrame() {
    if (!_player) return;
    if (BattleRoyaleController::IsPlayerInUfo()) Ride();
    else Fall();
}
void PlayerFlightController::Fall() {
    _sinceJump += Time::Delta();
    _height = BattleRoyaleScene::HeightAboveGround(_player->Object()->Position() + Vector3::Up);
    if (Phase() == State::FLY_FREE && _height < opensItself) Open(true);
    Steer();
    Look();
    LevelView();
    if (HasLanded()) Land();
}
void PlayerFlightController::Open(bool open) {
    Phase() = open ? State::FLY_PARASHUTE : State::FLY_FREE;
    _shown->Open(open);
}

// The nearer the ground, the nearer to his own eyes; but whoever
// looks down sees it from above the parachute, not through its lines.
void PlayerFlightController::Look() const {
    constexpr float behindFall = 5.5f, nearest = 3, behindParashute = 10;  // meters
    constexpr float share = 0.35f;                                         // of the height
    constexpr float beside = 35, above = 55;                               // degrees that he looks down
    const float down = _player->Object()->Get<CameraController>()->currentViewRotation.x;
    const float byHeight = Clamp(_height * share, nearest, behindParashute);
    const float byView = Lerp(nearest, behindParashute, Clamp01((down - beside) / (above - beside)));
    const float behind = std::max(byHeight, byView);
    _player->Object()->Get<PlayerEyes>()->SeeFromAfar(Phase() == State::FLY_FREE ? behindFall : behind);
}

// In the last meters the view comes up to the horizon, unless he turns it himself.
void PlayerFlightController::LevelView() {
    constexpr float begins = 25, ahead = 4, follows = 1.2f;  // meters, degrees, times a second
    const Ref<CameraController> look = _player->Object()->Get<CameraController>();
    const Vector3 view = look->currentViewRotation;
    _levels = _height > begins || (_levels && view == _seen);
    if (_levels && _height <= begins) {
        const float rises = std::max(0.f, view.x - ahead) * std::min(1.f, follows * Time::Delta());
        look->SetRotation({view.x - rises, view.y, 0});
    }
    _seen = look->currentViewRotation;
}

// Whoever looks straight down falls straight down. The parachute brakes him within a moment, not at once.
void PlayerFlightController::Steer() {
    constexpr float steepest = 80, flySpeedBonus = 10, parashuteSpeed = 2.5f, brakes = 90;  // degrees; factors; m/s²
    const bool isOpen = Phase() == State::FLY_PARASHUTE;
    const float dive = Clamp(_player->Object()->Get<CameraController>()->currentViewRotation.x / steepest, 0.5f, 1.f);
    _dive += (dive - _dive) * Clamp01(Time::Delta());
    const float speed = isOpen ? parashuteSpeed : (1 - _dive) * 0.5f * flySpeedBonus;
    PlayerSpeedController::SetMod(SpeedMods::DRONE_PARASHUTE, GlidesOutToSea() ? 0 : speed);
    const Ref<Motor> motor = _player->Object()->Get<Motor>();
    const float braked = std::min(motor->maxFallSpeed, -motor->Velocity().y) - brakes * Time::Delta();
    motor->maxFallSpeed = isOpen ? std::max(maxParashuteFallSpeed, braked) : maxFallSpeed;
}

float PlayerFlightController::Reach() const {
    constexpr float glides = 2.5f, falls = 0.5f;  // forward for each meter down, under the parachute and before
    return glides * std::min(_height, opensItself) + falls * std::max(0.f, _height - opensItself);
}

// Where a player would reach no land any more the wind from the sea holds him: newcomers go on, and would drown.
bool PlayerFlightController::GlidesOutToSea() const {
    constexpr float shore = 5, drifts = 1.2f;  // meters; seconds
    const Ref<Motor> motor = _player->Object()->Get<Motor>();
    const Vector3 way = motor->inputMoveDirection, drift = motor->Velocity() * drifts;
    if (way.Length() < 0.1f) return false;
    const Vector3 ahead = _player->Object()->Position() + way * shore + Vector3{drift.x, 0, drift.z};
    return !BattleRoyaleScene::IsLandOnTheWay(ahead, way * Reach());
}

// Also between rocks or in a tree, where nothing is flat enough
// to stand on. High up it only seems so, when the picture halts.
bool PlayerFlightController::HasLanded() {
    constexpr float longest = 0.5f, deeper = 0.1f, high = 30;
    const float height = _player->Object()->Position().y;
    _stands += Time::Delta();
    if (height < _lowest - deeper) {
        _lowest = height;
        _stands = 0;
    }
    if (_height >= high || _sinceJump <= handOver) return false;
    return _player->Object()->Get<Motor>()->IsGrounded() || _stands > longest;
}

// --- At the end of it
Ref<PlayerManager_2> PlayerFlightController::LeaveAir() {
    const Ref<PlayerManager_2> player = std::exchange(_player, nullptr);
    PlayerSpeedController::RemoveMod(SpeedMods::DRONE_PARASHUTE);
    player->Object()->Get<Motor>()->maxFallSpeed = maxFallSpeedDefault;
    player->Object()->SetLayer(Layers::Find("LocalPlayer"));
    player->Object()->Get<PlayerEyes>()->SeeFromAfar(0);
    if (_shown) _shown->End();
    player->SetFlying(false);
    return player;
}
void PlayerFlightController::Land() {
    LeaveAir();
    TellHands(true, true);
    Phase() = State::INBATTLE;
    if (const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance; match->IsActive)
        match->playerState = BattleRoyaleController::PlayerState::GAME_INSIDE_LITTLE_CIRCLE;
    onLanding();
}
// Whoever leaves in the air falls until the garage is there.
void PlayerFlightController::OnDeactivated() { PlayerSpeedController::RemoveMod(SpeedMods::DRONE_PARASHUTE); }
// Whoever dies in the air has never landed.
void PlayerFlightController::Die() {
    if (_player) LeaveAir();
}
