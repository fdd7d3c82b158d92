/*
 * Holds the numbers of the shop against what the weapons do to targets in a small world. The
 * fixture loads the tables of the game, stands somebody made of four limbs at a place and throws a
 * single grenade; the damage is then summed over the limbs. Time is run until the weapon has
 * worked, and targets and weapons are cleared away before the next turn, since one left standing
 * could take the next hit.
 */
#include "Ammo.h"
#include "CameraController.h"
#include "CharacterWorld.h"
#include "HamsterController.h"
#include "InfoParameterData.h"
#include "Life.h"
#include "PrizeType.h"
#include "TargetableObject.h"
#include "Tools/Panels/PanelTables.h"
#include "Whizzbang.h"

// A part of somebody: what hurts all around him hurts him once.
class PartOfHim : public Target {
public:
    bool isMate = false;

private:
    bool IsEnemy() const override { return !isMate; }
    // All limbs name the same parent, which makes them one body to a blast that touches several of
    // them.
    Ref<SceneObject> Whole() const override { return Object()->Parent(); }
    DESCRIBE(PartOfHim, (Target), ())
};

// Whatever is sold, bought and used once, with the tables of the game.
struct Goods : CharacterWorld {
    Goods() {
        ConfigLoader::Ready = false;
        LoadPanelTables();
    }
    // With limbs as in Assets/Player.xml.
    Ref<SceneObject> SomebodyAt(const Vector3& place, bool isMate = false) {
        const Ref<SceneObject> whole = Make("Somebody");
        // Center and size of each box, measured from his feet: the head reaches from 1.41 to 1.83
        // m. Head, trunk and legs overlap in height, so there is no gap between them.
        const std::pair<Vector3, Vector3> limbs[] = {
            {{0, 1.62f, 0}, {0.42f, 0.42f, 0.42f}},
            {{0, 1.12f, 0}, {0.56f, 0.66f, 0.36f}},
            {{-0.13f, 0.42f, 0}, {0.22f, 0.9f, 0.26f}},
            {{0.13f, 0.42f, 0}, {0.22f, 0.9f, 0.26f}},
        };
        for (const auto& [center, size] : limbs) {
            const Ref<SceneObject> limb = SceneObject::Make("Limb", whole);
            const Ref<BoxCollider> box = limb->Add<BoxCollider>();
            box->SetCenter(center);
            box->SetSize(size);
            limb->SetLayer(Layers::Find("Bot"));
            limb->Add<PartOfHim>()->isMate = isMate;
        }
        whole->Add<TargetableObject>();
        whole->SetPosition(place);
        return whole;
    }
    static float SufferedBy(const Ref<SceneObject>& somebody) {
        float all = 0;
        for (const Ref<PartOfHim>& limb : somebody->GetAllBelow<PartOfHim>()) all += limb->suffered;
        return all;
    }
    void Throw(const std::string& weapon, float pitch) {
        me->Disarm();
        TakeInHand(weapon);
        // Exactly one round is put into the clip, after the weapon has been taken in hand.
        Ammo::clipCounts[weapon] = 1;
        CameraController::instance->SetRotation({pitch, 0, 0});
        Shoot(0.02);
    }
};

// Each is thrown at somebody, or before one's own feet when it heals.
TEST_F(Goods, GrenadesDoWhatTheirNumbersSay) {
    constexpr float longest = 12, works = 4, off = 0.06f;  // seconds; share of the number
    for (const std::string& weapon : GameData::Items("Grenades")) {
        const float shown = std::stof(InfoParameterData::Of(ShopItem(PrizeType::GRENADE, weapon)).front().Value);
        const bool heals = GameData::Whole(weapon, "heals") == 1, lasts = GameData::Number(weapon, "RapidDamage") > 0;
        const Ref<SceneObject> somebody = SomebodyAt({0, 0, 4});
        // Starts low, so that healing has room to be measured.
        Life::Mine().SetHealth(10);
        const auto done = [&] { return heals ? Life::Mine().Health() - 10 : SufferedBy(somebody); };
        Throw(weapon, heals ? 80 : 17);
        for (float time = 0; time < longest && done() == 0; time += 0.1f) Run(0.1);
        // What works over time is measured from its first effect on and per second: 40 more within
        // 4 seconds make 10. A single blast keeps first at 0 and counts whole.
        const float first = lasts ? done() : 0;
        Run(works);
        EXPECT_NEAR((done() - first) / (lasts ? works : 1), shown, shown * off) << weapon;
        Run(longest);
        EXPECT_FALSE(Scenes::FindFirst<Whizzbang>()) << weapon;
        somebody->DestroyNow();
    }
}

TEST_F(Goods, WhatBreaksBurnsWhereItStruckAndWhatHasAFuseBouncesOffWalls) {
    MakeSolid("Wall", {0, 3, 5}, {8, 6, 0.3f});
    const auto lies = [this](const char* weapon) {
        Throw(weapon, 17);
        Run(0.8);
        const Ref<Whizzbang> thrown = Scenes::FindFirst<Whizzbang>();
        // A height of -1 says that it was gone by then, which can't be mistaken for a place on the
        // floor.
        const Vector3 place = thrown ? thrown->Object()->Position() : Vector3{0, -1, 0};
        Whizzbang::DestroyAll();
        Run(0.1);
        return place;
    };
    const Vector3 onWall = lies("Weapon_264");
    // The wall's middle is at 5 and it is 0.3 thick, so its near side is at 4.85.
    EXPECT_NEAR(onWall.z, 4.85f, 0.05f);
    EXPECT_GT(onWall.y, 0.5f);
    EXPECT_LT(lies("Weapon_260").z, 4);
    SomebodyAt({0, 0, 3});
    const Vector3 atHisFeet = lies("Weapon_264");
    EXPECT_NEAR(atHisFeet.y, 0, 0.05f);
    EXPECT_NEAR(atHisFeet.z, 3, 0.4f);
    EXPECT_EQ(lies("Weapon_260").y, -1) << "it has burst at him";
}

TEST_F(Goods, TheCrabRunsPastAMate) {
    // The mate stands nearer than the enemy, so whatever took the first body in its way would hurt
    // him.
    const Ref<SceneObject> mate = SomebodyAt({1.5f, 0, 4}, true), enemy = SomebodyAt({-1, 0, 8});
    Throw("Weapon_267", 17);
    Run(9);
    EXPECT_EQ(SufferedBy(mate), 0);
    EXPECT_GT(SufferedBy(enemy), 90);
}

TEST_F(Goods, TheCrabHurtsWhoeverStandsOnACrate) {
    for (const float height : {0.5f, 1.f, 1.6f}) {
        // The middle is at half the height, so the crate stands on the floor and its top carries
        // the enemy's feet.
        const Ref<BoxCollider> crate = MakeSolid("Crate", {0, height / 2, 8}, {1, height, 1});
        const Ref<SceneObject> enemy = SomebodyAt({0, height, 8});
        Throw("Weapon_267", 17);
        Run(4);
        EXPECT_GT(SufferedBy(enemy), 50) << height;
        enemy->DestroyNow();
        crate->Object()->DestroyNow();
    }
}

// Level, at somebody as wide as a gate.
TEST_F(Goods, WeaponsReachAsFarAsTheShopSays) {
    for (const char* const table : {"PlayerGuns", "BR_Guns"})
        for (const std::string& weapon : GameData::Items(table)) {
            const std::string range = InfoParameterData::RangeOf(weapon);
            const bool flies = range.ends_with("+");
            // Of the weapons whose range has no plus, only flamethrowers are tried.
            if (!flies && GameData::Text(weapon, "kind") != "Flamethrower") continue;
            // With a range of 8 the target stands at 7.7 and then at 9: a flame must reach only
            // the first, what flies must reach both.
            for (const float beyond : {-0.3f, 1.f}) {
                const Ref<Target> somebody = PlaceAt<Target>(std::stof(range) + beyond);
                somebody->Object()->Get<BoxCollider>()->SetSize({4, 4, 0.1f});
                CameraController::instance->SetRotation({});
                TakeInHand(weapon);
                Ammo::AddHalfAmmo(weapon);
                Shoot(0.3);
                Run(4);
                EXPECT_EQ(somebody->hits > 0, flies || beyond < 0) << weapon << " at " << std::stof(range) + beyond;
                if (flies) EXPECT_GE(somebody->suffered, GameData::Number(weapon, "Damage")) << weapon;
                somebody->Object()->DestroyNow();
                me->Disarm();
            }
        }
}

// Those that take a single round must be loaded between two shots.
TEST_F(Goods, WeaponsShootAsOftenAsTheShopSays) {
    constexpr double seconds = 12;
    constexpr int plenty = 999;
    for (const std::string& weapon : GameData::Items("PlayerGuns")) {
        if (GameData::Number(weapon, "AmmoClip") != 1) continue;
        std::string shown;
        for (const InfoParameterData& value : InfoParameterData::Of(ShopItem(PrizeType::GUN, weapon)))
            if (value.LocalizationKey == "Rapid") shown = value.Value;
        TakeInHand(weapon);
        Ammo::clipCounts[weapon] = 1;
        Ammo::ammoCounts[weapon] = plenty;
        Shoot(seconds);
        // 1000 rounds at the start less those left over: with 988 left, 12 shots in 12 seconds
        // make 1 a second.
        const int shots = plenty + 1 - Ammo::clipCounts[weapon] - Ammo::ammoCounts[weapon];
        EXPECT_NEAR(shots / seconds, std::stof(shown), 0.15) << weapon;
        me->Disarm();
    }
}
