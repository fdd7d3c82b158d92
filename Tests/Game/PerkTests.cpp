/*
 * Checks what the perks of guns and armor do to a player, mostly by numbers: attack, speed,
 * health, armor and rounds. Give or Wear loads tables with one perk and arms or dresses him anew;
 * then the test brings the occasion, such as a kill, a hit, a reload or damage, and measures.
 * Life, Ammo and ArmorController are shared between cases, so each case has to begin with Give or
 * Wear. Effects that come late or end are looked at before and after their time by means of Run.
 */
#include "Ammo.h"
#include "ArmorController.h"
#include "ArmorPerk.h"
#include "CharacterWorld.h"
#include "Events.h"
#include "GunPerk.h"
#include "HamsterInvasionBattleController.h"
#include "HamsterInvasionController.h"
#include "Life.h"
#include "PlayerAttackController.h"
#include "PlayerSpeedController.h"
#include "Weapon.h"
#include "WeaponTables.h"

namespace {
    float Attack() { return PlayerAttackController::GetAttackCoef(); }
    // As a share of the pace 6.6, so that 1 means unchanged.
    float Speed() { return PlayerSpeedController::GetPlayerSpeed() / 6.6f; }
}

// Abilities of weapons and armor in the hands and on the body of a
// player. Each is given with its numbers: Value, ExtraValue, Time.
struct Perks : CharacterWorld {
    Perks() { Run(4); }  // the protection of the first seconds is over

    // Gives a piece of JSON without outer braces, since it is joined to other tables. The numbers
    // are written as strings: 20 becomes "20.000000".
    static std::string Row(Perk::Type type, float value, float extra, float time) {
        const auto field = [](const char* name, float number) {
            return "\"" + std::string(name) + "\":\"" + std::to_string(number) + "\"";
        };
        return R"("ItemPerks":{"ItemPerk_)" + std::to_string(int(type)) + "\":{" + field("Value", value) + "," +
            field("ExtraValue", extra) + "," + field("Time", time) + "}}";
    }
    void Give(Perk::Type type, float value, float extra = 0, float time = 0) {
        const std::string rifle = "AmmoMax=50 scope=2 sniper=1 reload=0.5 Perk=" + std::to_string(int(type));
        LoadWeapons({{"Weapon_1", "pistol"}, {"Weapon_23", "rifle", rifle}}, Row(type, value, extra, time));
        // He may still hold the rifle of the last case. Putting it away first makes him take up
        // one with the new perk.
        me->Disarm();
        me->WeaponName("Weapon_23");
        SetRounds("Weapon_23", 2, 20);
        Life::Mine().SetHealth(50);
        UntilHeMayShoot();
    }
    // Two pieces of a set with this ability, or all four.
    void Wear(Perk::Type type, float value, float extra, float time = 0, bool all = false) {
        // Two pieces give the half bonus, which uses Value, and four the full one, which uses
        // ExtraValue. Bomb and Torch serve the perks that tell explosions and fire from bullets.
        LoadWeapons(
            {
                {"Weapon_23", "rifle", "AmmoMax=50"},
                {"Bomb", "rifle", "AnimationDeath=ExplosionDead"},
                {"Torch", "rifle", "pain=burn"},
            },
            Row(type, value, extra, time) + R"(,"ArmorSets":{"A":{"BonusHalf":"2","BonusFull":"4","Perk":")" +
                std::to_string(int(type)) + R"("}},
            "Armor":{"Head_A":{"Type":"Head","SetName":"A","AP":"20"},
            "Body_A":{"Type":"Body","SetName":"A","AP":"20"}})");
        ArmorController::LoadArmorList();
        ArmorController::Instance()->Wear(all ? ArmorSet{"A", "A", "A", "A"} : ArmorSet{"A", "A"});
        ArmorController::Instance()->CalculateArmorBonus();
        ArmorController::ChangeCurrentPlayerArmor(1);
        me->WeaponName("Weapon_23");
    }
    // The id -1 stands for the player himself; another one makes it somebody else's kill, which
    // mustn't set off his perk.
    static void Kill(const std::string& weapon = "Weapon_23", const char* killer = "-1") {
        const auto made = std::make_shared<VirtualPlayer>();
        made->Id = killer;
        Events::PlayerKill(made, std::make_shared<VirtualPlayer>(), weapon);
    }
    bool Shines() const {
        const Material& look = me->currWeapon->Object()->GetBelow<Model>()->SharedMaterial();
        return look && look.GetFloat("_VfxValue") > 0;
    }
    // So short a pull fires one round, while 0.12 seconds fire two in a test below. The wait makes
    // the weapon ready for the next.
    void ShootOnce() {
        Shoot(0.02);
        Run(0.15);
    }
};

TEST_F(Perks, WorkForSomeTimeAfterAKill) {
    struct Case {
        Perk::Type perk;
        float value;
        std::function<float()> measure;
        float before, at, later;
    };
    const auto health = [] { return Life::Mine().Health(); };
    const auto clip = [] { return float(Ammo::clipCounts["Weapon_23"]); };
    // Measuring costs a shot here. Of 2 rounds the first shot leaves 1, those after the kills are
    // free and keep it at 1, and when the time is over the last round goes.
    const auto endless = [this] {
        ShootOnce();
        return float(Ammo::clipCounts["Weapon_23"]);
    };
    const Case cases[] = {
        {Perk::Type::Collector, 50, health, 50, 100, 100},
        {Perk::Type::Sprinter, 30, Speed, 1, 1.3f, 1},
        {Perk::Type::SmartReload, 0, clip, 2, 5, 5},
        {Perk::Type::TasteVictory, 25, Attack, 1, 1.25f, 1},
        {Perk::Type::ReserveAmmo, 0, endless, 1, 1, 0},
        {Perk::Type::None, 50, Attack, 1, 1, 1},
    };
    for (const Case& one : cases) {
        Give(one.perk, one.value, 0, 4);
        Kill("Weapon_1");
        Kill("Weapon_23", "7");
        EXPECT_FLOAT_EQ(one.measure(), one.before) << int(one.perk) << ": another weapon, another player";
        Kill();
        EXPECT_FLOAT_EQ(one.measure(), one.at) << int(one.perk);
        // The perk lasts 4 seconds. After 3 + 3 it would be over if counted from the first kill,
        // but only 3 have passed since the second; 1.1 more end it.
        Run(3);
        Kill();
        Run(3);
        EXPECT_FLOAT_EQ(one.measure(), one.at) << int(one.perk) << ": the second kill begins anew";
        Run(1.1);
        EXPECT_FLOAT_EQ(one.measure(), one.later) << int(one.perk);
    }
}

TEST_F(Perks, WorkWhileSomethingHolds) {
    struct Case {
        Perk::Type perk;
        float value, extra;
        std::function<void(bool)> bring;
        float attack;
    };
    const auto wound = [](bool on) { Life::Mine().SetHealth(on ? 30 : 50); };
    const auto stand = [this](bool on) { me->SetMoveDirection(on ? Vector3() : Vector3::Right); };
    const auto aim = [this](bool on) {
        // Scope switches over, so it is called only if the state differs from the wanted one.
        if (me->currWeapon->IsScopeEnabled() != on) me->currWeapon->Scope();
    };
    const auto undress = [](bool on) { ArmorController::Instance()->Wear(on ? ArmorSet() : ArmorSet{.setHead = "A"}); };
    // Survivor is the one that needs both numbers: under 40 health it gives 30 percent. Health of
    // 30 is under it, 50 isn't.
    const Case cases[] = {
        {Perk::Type::Survivor, 40, 30, wound, 1.3f},
        {Perk::Type::Camper, 30, 0, stand, 1.3f},
        {Perk::Type::Marksman, 22, 0, aim, 1.22f},
        {Perk::Type::Berserk, 20, 0, undress, 1.2f},
    };
    for (const Case& one : cases) {
        Give(one.perk, one.value, one.extra);
        // The perk has to end as well as begin, and the last round leaves it active, so that
        // Disarm has something to take away.
        for (const bool on : {false, true, false, true}) {
            one.bring(on);
            Run(0.6);
            EXPECT_FLOAT_EQ(Attack(), on ? one.attack : 1) << int(one.perk);
            EXPECT_EQ(Shines(), on) << int(one.perk);
        }
        me->Disarm();
        EXPECT_FALSE(Shines()) << int(one.perk);
        EXPECT_FLOAT_EQ(Attack(), 1) << int(one.perk) << ": a grenade has nothing of it";
    }
    Give(Perk::Type::Trickster, 15);
    aim(true);
    EXPECT_FLOAT_EQ(Speed(), 0.85f);
}

TEST_F(Perks, GrowWithHitsOnTheSameOne) {
    Give(Perk::Type::Rage, 10, 25);
    GunPerk& rage = GunPerk::Get(Perk::Type::Rage);
    const Ref<Target> a = PlaceAt<Target>(5), b = PlaceAt<Target>(9);
    std::vector<int> percent;
    const auto hit = [&](const Ref<Target>& whom) {
        whom ? rage.OnDealDamage({}, 10, whom) : rage.OnHitObstacle({});
        percent.push_back(ToWhole(Round(Attack() * 100 - 100)));
    };
    // Each hit adds 10 while the sum is under 25, so it stops at 30. Another target and an
    // obstacle both set it to 0, but after an obstacle the next hit counts at once.
    for (const Ref<Target>& whom : {a, a, a, a, b, b, Ref<Target>(), b}) hit(whom);
    EXPECT_EQ(percent, (std::vector{10, 20, 30, 30, 0, 10, 0, 10}));
    // With b gone, a is no change of target, which would give 0, but a new beginning.
    b->Object()->DestroyNow();
    hit(a);
    EXPECT_EQ(percent.back(), 10) << "the last one is gone";
}

TEST_F(Perks, CountRounds) {
    // The clip holds 2. The first shot does the plain 10, the second has 200 percent on top and
    // does 30, which makes 40.
    Give(Perk::Type::LastBullet, 200);
    const Ref<Target> enemy = PlaceAt<Target>(5);
    ShootOnce();
    EXPECT_EQ(enemy->suffered, 10);
    ShootOnce();
    EXPECT_EQ(enemy->suffered, 40) << "the last one";
    Run(1);
    EXPECT_EQ(Attack(), 1) << "reloaded";

    Give(Perk::Type::SaveBullet, 100);
    ShootOnce();
    EXPECT_EQ(Ammo::clipCounts["Weapon_23"], 2);
    me->currWeapon->Reload();
    Run(0.6);
    EXPECT_EQ(Ammo::clipCounts["Weapon_23"], 5);
    // With one round in the pocket, a reload that gave one back too would end at 4 instead of 3.
    SetRounds("Weapon_23", 2, 1);
    me->currWeapon->Reload();
    Run(0.6);
    EXPECT_EQ(Ammo::clipCounts["Weapon_23"], 3) << "only a shot gives one back";

    Give(Perk::Type::RiseReload, 12, 0, 2);
    me->currWeapon->Reload();
    // Reloading takes 0.5 of these 0.6 seconds, so the 2 seconds of the bonus are over after the
    // next Run.
    Run(0.6);
    EXPECT_FLOAT_EQ(Attack(), 1.12f);
    Run(2);
    EXPECT_FLOAT_EQ(Attack(), 1);
}

TEST_F(Perks, AddToHits) {
    const Ref<Target> enemy = PlaceAt<Target>(5);
    Give(Perk::Type::Vampire, 20);
    ShootOnce();
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 52);
    EXPECT_TRUE(Shines());
    me->Disarm();
    me->WeaponName("Weapon_23");
    Run(0.1);
    EXPECT_FALSE(Shines()) << "the flash ended with the weapon that was put away";

    Give(Perk::Type::SurpriseAmmo, 30, 0, 1);
    enemy->suffered = 0;
    Shoot(0.12);
    EXPECT_EQ(enemy->suffered, 20);
    Run(1);
    EXPECT_EQ(enemy->suffered, 23) << "one letter for two hits";
    // The two shots before left 30 percent of a single hit: 3. These three hits fall into one
    // instant and count together: 30 percent of 30 is 9, so 23 becomes 32.
    for (int pellet = 0; pellet < 3; pellet++) GunPerk::Get(Perk::Type::SurpriseAmmo).OnDealDamage({}, 10, enemy);
    Run(1.1);
    EXPECT_EQ(enemy->suffered, 32) << "one for all pellets of a shot";

    Give(Perk::Type::ExplosionAmmo, 50);
    const Ref<Target> beside = PlaceAt<Target>(5);
    // Moved a meter aside, out of the line of fire, so that the explosion reaches him and the
    // bullet doesn't: half of 10 is 5.
    beside->Object()->SetPosition({1, 1.6f, 4.9f});
    ShootOnce();
    EXPECT_EQ(beside->suffered, 5);
}

TEST_F(Perks, OfArmorAreStrongerWithTheWholeSet) {
    struct Case {
        Perk::Type perk;
        std::function<float()> measure;
        float half, full;
    };
    const auto coefficient = [](Perk::Type type) { return [type] { return ArmorPerk::GetCoef(type); }; };
    const auto armorAfterKill = [] {
        Life::Mine().SetArmor(0);
        Kill();
        return Life::Mine().Armor() / Life::Mine().mostArmor;
    };
    const auto pocket = [] {
        // The expected 22 and 24 fit 5 and 7 percent of AmmoMax 50, that is 2.5 and 3.5, with
        // halves rounded to the even number.
        Ammo::ammoCounts["Weapon_23"] = 20;
        Kill();
        return float(Ammo::ammoCounts["Weapon_23"]);
    };
    const auto bare = [](float (*measure)()) {
        // These perks work once the armor is gone, so the measure has to be 1 while he still has
        // some.
        return [measure] {
            EXPECT_FLOAT_EQ(measure(), 1);
            Life::Mine().SetArmor(0);
            return measure();
        };
    };
    const Case cases[] = {
        {Perk::Type::DareDevil, coefficient(Perk::Type::DareDevil), 1.05f, 1.07f},
        {Perk::Type::FastEye, coefficient(Perk::Type::FastEye), 1.05f, 1.07f},
        {Perk::Type::Grenader, coefficient(Perk::Type::Grenader), 1.05f, 1.07f},
        {Perk::Type::BattlePatches, armorAfterKill, 0.05f, 0.07f},
        {Perk::Type::Kleptoman, pocket, 22, 24},
        {Perk::Type::FastOrDead, bare(Speed), 1.05f, 1.07f},
        {Perk::Type::ForTheArmor, bare(Attack), 1.05f, 1.07f},
    };
    for (const Case& one : cases) {
        Wear(one.perk, 5, 7);
        EXPECT_FLOAT_EQ(one.measure(), one.half) << int(one.perk);
        Wear(one.perk, 5, 7, 0, true);
        EXPECT_FLOAT_EQ(one.measure(), one.full) << int(one.perk);
    }
}

TEST_F(Perks, OfArmorMendItLessWhereDronesComeInSwarms) {
    // The perk's 50 percent times 0.2 leaves a tenth of the most armor.
    HamsterInvasionController::data.droneMends = 0.2f;
    Make("Raid")->Add<HamsterInvasionBattleController>();
    Wear(Perk::Type::BattlePatches, 50, 0);
    Life::Mine().SetArmor(0);
    Kill();
    EXPECT_FLOAT_EQ(Life::Mine().Armor(), Life::Mine().mostArmor / 10);
}

TEST_F(Perks, OfArmorKeepDamageAway) {
    const auto suffered = [this](const char* weapon) {
        // Both together, because damage may be shared between armor and health.
        const float before = Life::Mine().Armor() + Life::Mine().Health();
        me->GetDamage(10, 1, weapon);
        return before - Life::Mine().Armor() - Life::Mine().Health();
    };
    const auto isTold = [] { return IsHeard("perks/VulkanEdge"); };
    Wear(Perk::Type::Pyrotech, 20, 0);
    EXPECT_FLOAT_EQ(suffered("Bomb"), 8);
    EXPECT_FLOAT_EQ(suffered("Weapon_23"), 10);
    Wear(Perk::Type::VulkanEdge, 20, 0);
    EXPECT_FLOAT_EQ(suffered("Bomb"), 10);
    Run(0.6);
    EXPECT_FALSE(isTold());
    EXPECT_FLOAT_EQ(suffered("Torch"), 8);
    Run(0.6);
    EXPECT_TRUE(isTold());
    Wear(Perk::Type::Ricochet, 100, 0);
    EXPECT_FLOAT_EQ(suffered("Weapon_23"), 0);
    Life::Mine().SetHealth(50);
    // Damage below zero heals, and even a perk that lets no bullet through has to let this pass.
    me->GetDamage(-10, 0, "");
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 60) << "help doesn't glance off";
}

TEST_F(Perks, OfArmorHealWhomNobodyHurts) {
    Wear(Perk::Type::Regeneration, 2, 4, 3);
    // Armed several times, it still heals once
    for (int again = 0; again < 2; again++) ArmorController::Instance()->CalculateArmorBonus();
    Life::Mine().SetArmor(0);
    me->GetDamage(50, 1, "");
    // The numbers fit 2 health in each second after 3 quiet ones: 52 at 4.1 and 56 at 6.1.
    Run(2.9);
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 50);
    Run(1.2);
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 52);
    Run(2);
    EXPECT_FLOAT_EQ(Life::Mine().Health(), 56);
    me->GetDamage(1000, 1, "");
    const float dead = Life::Mine().Health();
    Run(6);
    EXPECT_EQ(Life::Mine().Health(), dead);
}

TEST_F(Perks, OfArmorAvengeItsWearer) {
    Wear(Perk::Type::SurpriseArmor, 100, 0, 1);
    const Ref<Target> enemy = PlaceAt<Target>(1.2f);
    me->GetDamage(1000, 1, "");
    // The blow comes 1 second after his death: none at 0.9, one at 1.1.
    Run(0.9);
    EXPECT_EQ(enemy->hits, 0);
    Run(0.2);
    EXPECT_EQ(enemy->hits, 1);
}
