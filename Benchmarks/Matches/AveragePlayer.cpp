#include "AveragePlayer.h"

#include <DetourNavMeshQuery.h>

#include <numbers>

#include "Ammo.h"
#include "BotPanel.h"
#include "CameraController.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Navigation/WayFinder.h"
#include "Events.h"
#include "GlobalVariables.h"
#include "InventorySlot.h"
#include "TargetableObject.h"
#include "Weapon.h"
#include "WeaponData.h"

static const LayerMask& Walls() {
    static const LayerMask walls = Value("Default Terrain").As<LayerMask>();
    return walls;
}

static Vector3 MiddleOf(const BotController& bot) { return bot.Object()->Get<TargetableObject>()->Middle(); }

void AveragePlayer::OnFirstRun() {
    _me = Object()->Get<PlayerManager_2>();
    Events::onMyPlayerDamaged.Add({this, [this](float) { Feel(); }});
}

void AveragePlayer::OnFrame() {
    GlobalVariables::isFire = false;
    if (_me->dead) {
        _enemy = {};
        _way.clear();
        return;
    }
    Notice();
    if (_enemy) Fight();
    else Walk();
}

// --- Whom he knows
bool AveragePlayer::Sees(const BotController& bot) const {
    constexpr float side = 48, far = 45;  // degrees from the middle of the picture, meters
    const Vector3 eyes = _me->EyePosition(), way = MiddleOf(bot) - eyes;
    return way.Length() < far && Vector3::Angle(way, _me->ViewDirection()) < side && !Physics::Ray(eyes, way.Normalized(), way.Length(), Walls());
}
void AveragePlayer::Notice() {
    constexpr double often = 0.15;
    const bool isGone = !_enemy || _enemy->state == BotState::DEAD;
    if (!isGone && Time::Now() < _looks) return;
    _looks = Time::Now() + often;
    Ref<BotController> nearest;
    const auto away = [this](const Ref<BotController>& bot) { return Vector3::Distance(bot->Object()->Position(), _me->Object()->Position()); };
    for (const Ref<BotController>& bot : BotPanel::Instance->AllBots())
        if (Sees(*bot) && (!nearest || away(bot) < away(nearest))) nearest = bot;
    if (!isGone && Sees(*_enemy) && (!nearest || away(nearest) > away(_enemy) / 2)) return;
    if (nearest && nearest != _enemy) _acts = Time::Now() + reaction;
    _enemy = nearest;
}
// The red edge says where from.
void AveragePlayer::Feel() {
    if (_enemy || _me->dead) return;
    for (const Ref<BotController>& bot : BotPanel::Instance->AllBots())
        if (bot->eyes->currentTarget == _me->Object()) _enemy = bot;
    _looks = Time::Now() + 0.7;  // until he has turned
    _acts = Time::Now() + reaction;
}

// --- How he fights
float AveragePlayer::Turn(const Vector3& toward) const {
    constexpr float quick = 12;  // shares of the way in a second
    CameraController& look = *CameraController::instance;
    const Vector3 now = look.currentViewRotation, wanted = Quaternion::Look(toward).EulerAngles();
    const Vector3 missing{std::remainder(wanted.x - now.x, 360.f), std::remainder(wanted.y - now.y, 360.f), 0};
    const float length = missing.Length(), step = std::min(haste, length * quick) * Time::Delta();
    if (length > 0) look.SetRotation(now + missing * std::min(1.f, step / length));
    return length;
}

void AveragePlayer::TakeBestWeapon(float away) const {
    constexpr int rifle = 2, shotgun = 3, pistol = 0, knife = 1;
    const auto has = [](int slot) { return !WeaponData::IsSlotEmpty(slot) && Ammo::HaveAmmo(WeaponData::Instance().currentWeapons[size_t(slot)]); };
    const int best = away < 6 && has(shotgun) ? shotgun : has(rifle) ? rifle : has(pistol) ? pistol : has(shotgun) ? shotgun : knife;
    if (_me->currWeapon && _me->currWeapon->IsReload()) return;
    if (WeaponData::Instance().LastSlot != best) InventorySlot::onSelect(best);
}

bool AveragePlayer::CanStep(const Vector3& direction) const {
    const Vector3 chest = _me->Object()->Position() + Vector3::Up, next = chest + direction * 0.9f;
    return !Physics::Ray(chest, direction, 0.9f, Walls()) && Physics::Ray(next, -Vector3::Up, 2.2f, Walls());
}

void AveragePlayer::Fight() {
    constexpr float lag = 0.2f, hand = 7;  // meters that he follows late; how fast his hand drifts
    const Vector3 eyes = _me->EyePosition(), way = MiddleOf(*_enemy) - eyes;
    const float away = way.Length();
    const bool isMelee = _me->currWeapon && _me->currWeapon->Slot() == 2;
    if (Time::Now() < _acts) return;
    if (Time::Now() > _aims) {
        const float off = std::hypot(error, lag / away * 180 / std::numbers::pi_v<float>) * 2.2f;  // in a ball the mean is smaller
        _nextMiss = Random::InSphere() * off;
        _aims = Time::Now() + Random::Between(0.15f, 0.35f);
        TakeBestWeapon(away);
    }
    _miss = Vector3::Lerp(_miss, _nextMiss, Clamp01(hand * Time::Delta()));
    Turn(Quaternion::Euler(Quaternion::Look(way).EulerAngles() + Vector3{_miss.x, _miss.y, 0}) * Vector3::Forward);
    const float reach = _me->currWeapon ? _me->currWeapon->Controller()->AttackDistance : 0;
    const float seemsRight = std::max(2.f, 0.5f / away * 180 / std::numbers::pi_v<float>);
    GlobalVariables::isFire = away < reach * 1.3f && Vector3::Angle(way, _me->ViewDirection()) < seemsRight;

    const Vector3 ahead = Vector3{way.x, 0, way.z}.Normalized(), right = Vector3::Cross(Vector3::Up, ahead);
    if (Time::Now() > _turns) _side = -_side, _turns = Time::Now() + Random::Between(0.6f, 1.5f);
    if (!CanStep(right * _side)) _side = -_side;
    const float nearer = isMelee || away > reach ? 1 : away < (_enemy->botType == BotType::MELEE ? 7 : 4) ? -1 : 0;
    Vector3 move = ahead * nearer + right * (_side * (isMelee ? 0.2f : 0.8f));
    if (!CanStep(move.Normalized())) move = right * _side;
    _me->SetMoveDirection(CanStep(move.Normalized()) || away < 2 ? move.Normalized() : Vector3());
    _way.clear();
}

// --- How he gets about
Vector3 AveragePlayer::Goal() const {
    const Vector3 here = _me->Object()->Position();
    const std::vector<Ref<BotController>>& bots = BotPanel::Instance->AllBots();
    const auto away = [&](const Ref<BotController>& bot) { return Vector3::Distance(bot->Object()->Position(), here); };
    if (!bots.empty()) return std::ranges::min(bots, {}, away)->Object()->Position();
    const std::vector<Vector3>& nodes = BotPanel::Instance->Nodes();
    return nodes.empty() ? here : nodes[size_t(Random::Between(0, int(nodes.size())))];
}
void AveragePlayer::Plan() {
    constexpr int most = 64;
    static const std::string& map = Scenes::FindFirst<Surroundings>()->map;
    static const WayFinder finder(*NavigationMesh::Find(map));
    const WayFinder::Spot here = finder.Nearest(_me->Object()->Position());
    const WayFinder::Way way = finder.Find(here, Goal());
    Vector3 corners[most];
    int count = 0;
    finder.Library().findStraightPath(&here.place.x, &way.end.x, way.polygons.data(), int(way.polygons.size()), &corners[0].x, nullptr, nullptr, &count, most);
    _way.assign(std::make_reverse_iterator(corners + count), std::make_reverse_iterator(corners + std::min(count, 1)));
    _plans = Time::Now() + 3;
}

void AveragePlayer::Walk() {
    const Vector3 here = _me->Object()->Position();
    const auto flat = [](const Vector3& way) { return Vector3{way.x, 0, way.z}; };
    if (_way.empty() || Time::Now() > _plans) Plan();
    while (!_way.empty() && flat(_way.back() - here).Length() < 0.5f) _way.pop_back();
    const Vector3 way = _way.empty() ? Vector3() : flat(_way.back() - here).Normalized();
    _me->SetMoveDirection(way);
    if (way != Vector3::Zero) Turn(way);
    if (Vector3::Distance(here, _where) > 0.4f) _where = here, _stuck = Time::Now() + 0.5;
    if (way != Vector3::Zero && Time::Now() > _stuck) _me->Jump();
    TakeBestWeapon(20);
    if (const Ref<Weapon>& weapon = _me->currWeapon; weapon && weapon->AmmoInClip() < weapon->Controller()->ClipSize / 2) weapon->Reload();
}
