/*
 * Each frame he looks around, then walks if he has no foe, or fights once he has seen one for long
 * enough. Aim goes through Marksman and steps through Footwork, both made in OnCreated. Damage
 * arrives by an event instead, and leaves a suspicion that Walk turns to.
 */
#include "AveragePlayer.h"

#include "Ammo.h"
#include "BotPanel.h"
#include "CameraController.h"
#include "Events.h"
#include "Weapon.h"
#include "WeaponData.h"

void AveragePlayer::OnCreated() {
    _me = Object()->Get<PlayerManager_2>();
    _senses = std::make_unique<Senses>(_me);
    _feet = std::make_unique<Footwork>(_me);
    _hands = std::make_unique<Marksman>(_me);
    _hands->settling = 0;
    Events::onMyPlayerDamaged.Add({this, [this](float) { Feel(); }});
}

// Needs a share above 0, and the hands that OnCreated makes. Calls add up: 0.5 twice turns a
// reaction of 0.3 seconds into 1.2.
void AveragePlayer::Practice(float share) {
    reaction /= share;
    _hands->error /= share;
    _hands->haste *= share;
}

void AveragePlayer::OnFrame() {
    // Let go before the returns below, so that he does not keep firing when he falls or loses his
    // foe.
    _me->trigger.Hold(false);
    if (_me->dead() || !CameraController::canControl) return;
    _senses->Look();
    if (!_senses->Foe()) return Walk();
    // Until the reaction has passed he neither fights nor walks on.
    if (_senses->SeenFor() > reaction) Fight(*_senses->Foe());
}
// The red edge says where from.
void AveragePlayer::Feel() {
    if (_senses->Foe() || _me->dead()) return;
    // The event brings only the damage, so whichever bot has him as its target is suspected.
    for (const Ref<BotController>& bot : BotPanel::Instance->AllBots())
        if (bot->eyes->currentTarget == _me->Object()) _senses->Suspect(bot->Object()->Position());
}

void AveragePlayer::TakeBestWeapon(float away) {
    constexpr int rifle = 2, shotgun = 3, pistol = 0, knife = 1;
    const auto has = [](int slot) {
        return !WeaponData::IsSlotEmpty(slot) && Ammo::HaveAmmo(WeaponData::Instance().currentWeapons[size_t(slot)]);
    };
    const auto choose = [&] {
        // Within 6 meters the shotgun comes first, beyond that it is the last before the knife.
        // The knife needs no rounds, so there is always an answer.
        if (away < 6 && has(shotgun)) return shotgun;
        for (const int slot : {rifle, pistol, shotgun})
            if (has(slot)) return slot;
        return knife;
    };
    const int best = choose();
    if (Time::Now() < _changes || (_me->currWeapon && _me->currWeapon->IsReload())) return;
    // The wait begins even if the weapon stays the same, so he chooses at most four times a
    // second.
    _changes = Time::Now() + 0.25;
    if (WeaponData::Instance().LastSlot != best) WeaponData::onSelect(best);
}

void AveragePlayer::Fight(const TargetableObject& foe) {
    const Ref<BotController> bot = foe.Object()->Get<BotController>();
    const bool isMelee = _me->currWeapon && _me->currWeapon->Slot() == 2;
    TakeBestWeapon(Vector3::Distance(foe.Middle(), _me->EyePosition()));
    _hands->Attack(foe.Middle());
    const float near = bot && bot->botType == BotType::MELEE ? 7 : 4;
    _feet->Dodge(foe.Object()->Position(), near, isMelee ? 0 : _hands->Reach());
}

// --- How he gets about
Vector3 AveragePlayer::Goal() const {
    const Vector3 here = _me->Object()->Position();
    const std::vector<Ref<BotController>>& bots = BotPanel::Instance->AllBots();
    const auto away = [&](const Ref<BotController>& bot) { return Vector3::Distance(bot->Object()->Position(), here); };
    if (!bots.empty()) return std::ranges::min(bots, {}, away)->Object()->Position();
    const std::vector<Vector3>& nodes = BotPanel::Instance->Nodes();
    // An old goal is kept until he is near it; otherwise he would pick another node each frame.
    if (nodes.empty() || !_feet->IsNear(_goal)) return nodes.empty() ? here : _goal;
    return nodes[size_t(Random::Between(0, int(nodes.size())))];
}
void AveragePlayer::Walk() {
    _goal = Goal();
    _feet->GoTo(_goal);
    // A suspicion goes before the way ahead: he looks there while his feet go on to the goal.
    if (const std::optional<Vector3>& heard = _senses->Suspicion())
        _hands->Turn(*heard + Vector3::Up - _me->EyePosition());
    else if (_feet->Heading() != Vector3::Zero) _hands->Turn(_feet->Heading());
    // 20 meters is too far for the shotgun to come first, so he walks with the rifle while it has
    // rounds.
    TakeBestWeapon(20);
    const Ref<Weapon>& weapon = _me->currWeapon;
    // With a clip of 30 he reloads at 14 rounds, not yet at 15.
    if (weapon && weapon->AmmoInClip() < weapon->Controller()->ClipSize / 2) weapon->Reload();
}
