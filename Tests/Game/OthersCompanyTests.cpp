/*
 * Tests how a partner is drawn to another player, first through Wanted and then through
 * PartnerMind. The first test moves her and a distant Target about, lets Wanted watch, and asks it
 * for a place to search; its checks build on one another, as the same Wanted remembers what came
 * before. The HeardShots tests report shots from behind a wall and measure how near the partner
 * gets.
 */
#include "OtherPlayers.h"
#include "PartnerMind.h"
#include "Wanted.h"
#include "WeaponData.h"

// Nobody is left alone on the island, nor hunted by all: one partner comes to whom he meets, the nearest.
TEST_F(OtherPlayersTests, AreVisitedByThePartnerNextToThemWhenNobodyIsNear) {
    const Ref<Target> farAway = PlaceAt<Target>(45);
    farAway->Object()->SetLayer(Layers::Find("Bot"));
    farAway->Object()->Add<TargetableObject>()->center = {};
    Wanted wanted(me->Object());
    float apart = 40;
    bool shoots = false;
    // She jumps between x 0 and 12, so an answer within 4 of where she stands now can't be her
    // place of the round before. With apart at 40 the other Target is at z 45, at 20 it is at z
    // 25.
    const auto isSoughtAfter = [&](int times) {
        for (int i = 0; i < times; i++) {
            const Vector3 place{float(i % 2) * 12, 0, 5};
            her->Object()->SetPosition(place);
            farAway->Object()->SetPosition(place + Vector3{0, 1, apart});  // neither hides
            her->isShoot = shoots;
            wanted.Watch();
            Run(1.1);  // it looks once a second
        }
        const std::optional<Vector3> place = wanted.ToSearch(3);
        return place && Vector3::Distance(*place, her->Object()->Position()) < 4;
    };
    EXPECT_FALSE(isSoughtAfter(10)) << "she has just landed";
    EXPECT_TRUE(isSoughtAfter(30));
    apart = 20;
    wanted.Meet(*her->Object()->Get<TargetableObject>(), false);
    EXPECT_TRUE(isSoughtAfter(2)) << "whoever only passes by gives her no fight";
    shoots = true;
    EXPECT_FALSE(isSoughtAfter(2));
    apart = 40;
    shoots = false;
    // After the fight and this meeting the wait is long again: 10 rounds, 11 seconds, are too few,
    // and 40 more are enough.
    wanted.Meet(*her->Object()->Get<TargetableObject>(), false);
    EXPECT_FALSE(isSoughtAfter(10));
    EXPECT_TRUE(isSoughtAfter(40));

    me->Object()->SetPosition({0, 0, -45});
    EXPECT_TRUE(isSoughtAfter(1));
    RoomGame partner{lobby, "3"};
    partner.client->JoinRoom("square");
    partner.client->SetMyProperties({{"Partner", true}});
    partner.Create(3 << 16, "Player", {-35, 0, 5});
    // Two rounds leave her at x 12: the partner at x -35 is 47 away from her, this player at z -45
    // about 51.
    EXPECT_FALSE(isSoughtAfter(2)) << "he is nearer to her";
    partner.Leave();
    EXPECT_TRUE(isSoughtAfter(1));
    EXPECT_FALSE(wanted.IsInCompany(her->Object()->Position()));
    apart = 20;
    EXPECT_FALSE(isSoughtAfter(1)) << "somebody is with her";
    EXPECT_TRUE(wanted.IsInCompany(her->Object()->Position())) << "and her shots draw nobody else";
}

// Her shots, with something between them, so that a partner only hears her.
struct HeardShots : OtherPlayersTests {
    HeardShots() {
        const Ref<SceneObject> wall = Make("Wall");
        wall->SetPosition({0, 2, 40});
        wall->Add<BoxCollider>()->SetSize({12, 4, 0.3f});
        me->Object()->SetPosition({0, 0, -15});
        WeaponData::Equip("Weapon_23");
        me->WeaponName("Weapon_23");
        me->Object()->Add<PartnerMind>()->temper.courage = 1;
    }
    // The shots last for the first three seconds and come from z 45, which is 60 from where he
    // starts.
    float BringHimAsNearAs(int seconds) {
        float nearest = 60;  // he may have gone on since
        for (int i = 0; i < seconds; i++) {
            Tells({.position = {0, 0, 45}, .isShoot = i < 3}, Relay::Clock());
            Run(1);
            nearest = std::min(nearest, Vector3::Distance(me->Object()->Position(), {0, 0, 45}));
        }
        return nearest;
    }
};
TEST_F(HeardShots, DrawPartners) { EXPECT_LT(BringHimAsNearAs(18), 20); }
TEST_F(HeardShots, AtSomebodyWhoIsThereDrawNobodyElse) {
    const Ref<Target> foe = PlaceAt<Target>(48);
    foe->Object()->SetLayer(Layers::Find("Bot"));
    foe->Object()->Add<TargetableObject>()->center = {};
    Random::Seed(1);
    EXPECT_GT(BringHimAsNearAs(6), 30) << "else he has run half the way";
}
