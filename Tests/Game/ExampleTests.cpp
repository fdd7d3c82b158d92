/*
 * The examples of the documentation are run as a reader would use them: a weapon read from its
 * file, a hat and a partner's cheer. They are compiled in here, and the entries below make the
 * game know the weapon's spark and the mode.
 */
#include "CharacterWorld.h"
#include "Cheers.h"
#include "Engine/Content/Resources.h"
#include "Engine/Rooms/Relay.h"
#include "Folders.h"
#include "HoldController.h"
#include "UserHats.h"
#include "WeaponSpark.h"

// The build does this for the headers in Scripts. The mode only has to compile.
static const OwnEntry<WeaponSpark, true> spark;
static const OwnEntry<HoldController, true> hold;

struct Examples : CharacterWorld {};

TEST_F(Examples, TheWeaponOfThePageAboutBattlesHurtsTwoMoreWhoStandNear) {
    Write("weaponprefabs/rifle.xml", Resources::ReadFile(EXAMPLES "/spark-gun.xml"));
    const Ref<Target> first = PlaceAt<Target>(6, "First"), far = PlaceAt<Target>(14, "Far");
    std::vector<Ref<Target>> near;
    // Three targets stand 2, 2 and 3 to the side of the one that is hit, and the spark may jump to
    // two. The sum is checked, so it doesn't matter which two.
    for (const float side : {-2.f, 2.f, 3.f}) {
        near.push_back(PlaceAt<Target>(6, "Near"));
        near.back()->Object()->SetPosition({side, 1.6f, 6});
    }
    TakeInHand("Weapon_23");
    Shoot(0.05);
    EXPECT_EQ(first->hits, 1);
    EXPECT_EQ(near[0]->hits + near[1]->hits + near[2]->hits, 2);
    EXPECT_EQ(far->hits, 0);
}

TEST_F(Examples, NobodyWearsTheHatOfThePageAboutTheGameWithoutOwningIt) {
    UserHats::Wear("Hat_1");
    EXPECT_EQ(UserHats::Worn(), "");
}

TEST_F(Examples, ThePartnerOfThePageAboutBattlesCheersWhenHeHasWon) {
    const Partner::Temper temper;
    Partner he(me, temper);
    Cheers cheers(he);
    EXPECT_FALSE(cheers.Act());
    // The local player is the killer and an empty player the victim. That alone starts the cheer,
    // which must be over three seconds later.
    Events::PlayerKill(VirtualPlayer::Of(Relay::LocalPlayer()), std::make_shared<VirtualPlayer>(), "");
    EXPECT_TRUE(cheers.Act());
    Run(3);
    EXPECT_FALSE(cheers.Act());
}
