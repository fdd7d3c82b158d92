/*
 * Turns a bot's wish to shoot into shots, blows and pauses to reload. FrameUpdate starts one
 * routine at a time, either Shooting or Reloading, and waits while one is under way. A shot looks
 * from the bot's eyes toward the target, lets chance decide, and gives what it met to HandleHit,
 * which hurts a player or another bot; when it met neither, the ground is hit.
 */
#include "BotWeapon.h"

#include "BotController.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "PlayerManager_2.h"
#include "RunningMatch.h"

void BotWeapon::Init(const Ref<PlayerManager_2>& player, const Ref<WeaponController>& controller) {
    Weapon::Init(player, controller);
    controller->LoadParamsByUpgrade(BOT_WEAPON_UPGRADE_LEVEL);
    _ammoInClip = controller->ClipSize;
}

void BotWeapon::FrameUpdate() {
    // A lost target also ends the wish, so a new target alone doesn't make him shoot: isShoot has
    // to be set again.
    if (!MyBot->eyes->currentTarget) isShoot = false;
    if (!isShoot || _shooting.IsRunning() || IsReload()) return;
    if (_ammoInClip == 0) _reloading = Start(Reloading());
    else _shooting = Start(Shooting());
}

void BotWeapon::ShootAnimation() {
    MyBot->ShowAttack();
    ShowShot();
}

// A blow lands a moment after it was begun, so that one can step back.
Routine BotWeapon::Shooting() {
    constexpr float swing = 0.36f;
    ShootAnimation();
    // SingleShoot looks for the target only after this wait, so one that has stepped away
    // meanwhile gets no blow.
    if (MyBot->botType == BotType::MELEE) co_await Seconds(swing);
    else if (_ammoInClip > 0) _ammoInClip--;
    SingleShoot();
    if (MyBot->botType == BotType::MELEE) MyBot->RunRound();
    co_await Seconds(Controller()->FireRate);
}
Routine BotWeapon::Reloading() {
    constexpr double takes = 2;
    MyBot->ShowReload();
    MyBot->TakeCover(takes);
    co_await Seconds(takes);
    _ammoInClip = Controller()->ClipSize;
}

void BotWeapon::SingleShoot() {
    const Ref<SceneObject> target = MyBot->eyes->currentTarget;
    if (!target) return;
    const std::optional<Hit> hit = MyBot->eyes->Look(target, MyBot->shootDistance);
    const bool isGun = MyBot->botType == BotType::GUNNER;
    // With BotAccuracy 0.7 a share of 0.8 misses, and one of 0.6 goes on to the hit.
    if (!hit || Random::Share() > BotAccuracy) {
        if (isGun) Miss();
        return;
    }
    if (isGun) SpawnTrail(hit->point);
    if (!HandleHit(*hit)) HitGround(*hit);
}

// Past the foe, but near.
void BotWeapon::Miss() {
    constexpr float wide = 0.7f;
    const Vector3 muzzle = FirePoint()->Position();
    const Vector3 way = BotEyes::ChestOf(MyBot->eyes->currentTarget) + Random::InSphere() * wide - muzzle;
    SpawnTrail(muzzle + way.Normalized() * Controller()->AttackDistance);
}

// Answers whether somebody was hit.
bool BotWeapon::HandleHit(const Hit& hit) {
    if (const Ref<PlayerManager_2> player = hit.object->GetAbove<PlayerManager_2>()) {
        if (player->dead()) return true;
        player->GetDamage(ModifiedDamage(), MyBot->nameId, "");
        if (!player->dead()) return true;
        Events::PlayerKill(MyBot->VirtualPlayer, RunningMatch::RecordOf(Relay::LocalPlayer()), Object()->Name());
        MyBot->SwitchState(BotState::GO_TO_NODE);
        return true;
    }
    const Ref<BotController> bot = hit.object->GetAbove<BotController>();
    if (!bot) return false;
    // The dead still stop a shot, but are not hurt again, or one death would be reported twice.
    if (bot == MyBot || bot->hp <= 0) return true;
    bot->FeelHit(hit.point, FirePoint()->Position());
    // Damage 10 with DamageCoeff 1.5 takes 15 from a player, but 30 from another bot.
    bot->GetDamage(ModifiedDamage() * 2, "");
    if (bot->hp <= 0) Events::PlayerKill(MyBot->VirtualPlayer, bot->VirtualPlayer, "");
    return true;
}
