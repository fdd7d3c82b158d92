/*
 * Fills a weapon's numbers from the tables, wakes its logic and builds weapon objects from
 * templates. The object's name is the key to the tables, so SpawnWeaponTemplate must name it
 * before InitWeaponLogic reads anything. The first InitWeaponLogic loads the numbers, finds the
 * logic and, for this machine's player, listens for his death and for broadcast words; later calls
 * only refresh through ReloadAllParams.
 */
#include "WeaponController.h"

#include "Ammo.h"
#include "Engine/Data/GameData.h"
#include "Events.h"
#include "GameDataValues.h"
#include "GunType.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerManager_2.h"
#include "UserWeaponExt.h"
#include "Weapon.h"

// Where all weapons are found, those that are also sold are others.
static std::string StatsKey(const std::string& weapon) {
    // Only the key for the tables changes; the object keeps its name.
    return ModeController::Rules().bringsNothing && weapon == "Weapon_260" ? "BR_" + weapon : weapon;
}

void WeaponController::LoadParamsByUpgrade(int line) {
    const std::string key = StatsKey(WeaponName());
    // What goes through this depends on the line; what is asked of GameData directly,
    // AttackDistance included, is the same on all lines.
    const auto read = [&](const char* field) { return GameDataValues::GameDataGetProperty(key, field, line); };
    AttackDistance = GameData::Number(key, "Distance");
    SpreadFactor = read("Spread");
    SpreadFactorInScope = read("SpreadInScope");
    FireRate = read("Rapid");
    Damage = read("Damage");
    ReloadTime = read("reload");
    Blast = read("blast");
    ClipSize = ToWhole(read("AmmoClip"));
    AmmoMax = ToWhole(read("AmmoMax"));

    if (const std::string& kind = GameData::Text(key, "kind"); !kind.empty())
        CurrentGunType = Value(kind).As<GunType>();
    // At least 1, so that the loops over shots and pellets run even if the table says 0.
    NumberShots = std::max(1, GameData::Whole(key, "burst"));
    Pellets = std::max(1, GameData::Whole(key, "pellets"));
    // A 0 in the table becomes 1, which means no scope; 2.5 stays and makes one available.
    ScopeFactor = std::max(1.f, GameData::Number(key, "scope"));
    IsScopeAvailable = ScopeFactor > 1;
    IsSniperScope = GameData::Whole(key, "sniper") == 1;
    ThrowPower = GameData::Number(key, "throw");
    Kick = GameData::Number(key, "kick");
    // Without a voice in the table the ShootSound already set stays.
    if (const std::string& voice = GameData::Text(key, "voice"); !voice.empty())
        ShootSound = Sound::Find("weapons/" + GameData::Text(key, "model") + "/" + voice);
    TimeToDamage = GameData::Number(key, "strike");
    RadiusDamage = GameData::Number(key, "reach");
}
void WeaponController::ReloadAllParams() {
    LoadParamsByUpgrade(UserWeaponExt::LineOf(WeaponName()));
    // Needs _logic, which is why the first InitWeaponLogic calls LoadParamsByUpgrade itself.
    _logic->TurnOffScope();
}

void WeaponController::InitWeaponLogic(const Ref<PlayerManager_2>& player) {
    constexpr int rifles = 4;  // the slot
    // Returning here also keeps the handlers below from being added twice.
    if (_logic) return ReloadAllParams();
    LoadParamsByUpgrade(UserWeaponExt::LineOf(WeaponName()));
    _logic = Object()->Get<Weapon>();
    if (_logic->Slot() == rifles) _logic->autoAim = false;
    _logic->Init(player, this);
    if (!player->isMine()) return;
    Events::onMyPlayerDeath.Add({this, &WeaponController::ReloadAllParams});
    Events::broadcastString.Add({this, &WeaponController::CatchString});
    if (!_ammoGetted && !ModeController::Rules().bringsNothing) Ammo::AddHalfAmmo(WeaponName());
    _ammoGetted = true;
}

void WeaponController::CatchString(const std::string& word) {
    if (word == "Finish") Refill();
}
void WeaponController::Refill() {
    ReloadAllParams();
    Ammo::AddHalfAmmo(WeaponName());
}

Ref<SceneObject> WeaponTemplatesLoader::SpawnWeaponTemplate(const std::string& nameOf, const Ref<SceneObject>& where) {
    const std::string& model = GameData::Text(nameOf, "model");
    const Template kind("weaponprefabs/" + model), look("Models/" + model);
    // Callers get an empty reference if the key has no model or either template is missing, and
    // nothing has been copied by then.
    if (model.empty() || !kind || !look) {
        Log::Error("There is no weapon " + nameOf);
        return {};
    }
    const Ref<SceneObject> weapon = Copy(kind, where);
    weapon->SetName(nameOf);
    const Ref<SceneObject> seen = Copy(look, weapon);
    // What is wide would hide whom it is thrown at.
    if (const Ref<SceneObject> held = weapon->Child("Held")) seen->SetLocalPose(held->LocalPose());
    // WeaponThrown finds the child by this name to hide it.
    seen->SetName("Model");
    seen->Get<::Model>()->SetPath(nameOf);  // in its own paint
    return weapon;
}
