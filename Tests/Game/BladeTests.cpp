/*
 * Strikes with a blade at targets around the character and checks who is hit: what is straight
 * ahead, who stands close at the side, and nobody behind him or beyond a wall. A blade lands a
 * moment after Shoot, so time has to run on before the hits are counted.
 */
#include "Character.h"
#include "PlayerSuit.h"
#include "Weapon.h"

TEST_F(Character, StrikesWhatItSeesOrWhoStandsNear) {
    TakeInHand("Weapon_0");
    Ref<Target> target = TargetAt(1.8f);
    Shoot(0.02);
    EXPECT_EQ(target->hits, 0) << "the blade is still on its way";
    Run(0.2);
    EXPECT_EQ(target->suffered, 40);
    target->Object()->SetPosition({0.8f, 0.8f, 0.8f});
    Run(0.5);
    Shoot(0.02);
    Run(0.2);
    EXPECT_EQ(target->suffered, 80);
}

TEST_F(Character, TakesAllWhoStandNearWithABroadBlade) {
    TakeInHand("Weapon_0");
    me->currWeapon->Controller()->AreaDamage = true;
    const Ref<Target> seen = TargetAt(1.5f), left = TargetAt(0), right = TargetAt(0), behind = TargetAt(-2);
    // Two colliders on one target must still make one hit.
    seen->Object()->Add<BoxCollider>();  // a second limb
    left->Object()->SetPosition({-0.8f, 1.1f, 0.8f});
    right->Object()->SetPosition({0.8f, 1.1f, 0.8f});
    const auto stroke = [this] { return me->playerSuit->animator->State(me->playerSuit->animator->LayerOf("Hands")); };
    Shoot(0.02);
    EXPECT_TRUE(stroke().starts_with("Shoot_")) << stroke();
    Run(0.6);
    for (const Ref<Target>& one : {seen, left, right}) EXPECT_EQ(one->hits, 1);
    EXPECT_EQ(behind->hits, 0);
    Shoot(0.02);
    EXPECT_TRUE(stroke().starts_with("Shoot2_")) << "and back: " << stroke();
}

// Along a wall, on whose other side somebody stands.
TEST_F(Character, SwingsNoBladeRoundAWall) {
    TakeInHand("Weapon_0");
    const Ref<Target> somebody = TargetAt(0);
    somebody->Object()->SetPosition({0.9f, 1, 0.6f});
    const Ref<BoxCollider> wall = MakeSolid("Wall", {0.36f, 3, 0}, {0.1f, 6, 8});
    Shoot(0.02);
    Run(0.6);
    EXPECT_EQ(somebody->hits, 0);
    // The same stroke now lands, so it was the wall and not the distance that kept it off.
    // DestroyNow takes the wall away before the next Shoot.
    wall->Object()->DestroyNow();
    Shoot(0.02);
    Run(0.6);
    EXPECT_EQ(somebody->hits, 1);
}
