#include <gmock/gmock.h>

#include "CameraController.h"
#include "CharacterWorld.h"
#include "PartnerMind.h"
#include "PlayerNameGenerator.h"
#include "StormController.h"

// The mind of a partner on an open floor, with nobody else in the room.
struct PartnerTests : CharacterWorld {
    Ref<PartnerMind> mind = me->Object()->Add<PartnerMind>();

    void Wall(const Vector3& place, const Vector3& size) {
        const Ref<SceneObject> wall = Make("Wall");
        wall->SetPosition(place);
        wall->Add<BoxCollider>()->SetSize(size);
    }
};

TEST_F(PartnerTests, FightsWhomHeSeesButNotThroughAWall) {
    const Ref<Target> foe = PlaceAt<Target>(12);
    foe->Object()->SetLayer(Layers::Find("Bot"));
    foe->Object()->Add<TargetableObject>()->center = {};
    Wall({0, 2, 6}, {8, 6, 0.5f});
    mind->courage = 1;
    me->WeaponName("Weapon_23");
    Run(0.3);
    EXPECT_FALSE(GlobalVariables::isFire);
    EXPECT_EQ(foe->hits, 0);

    Scenes::Find("Wall")->DestroyNow();
    CameraController::instance->SetRotation({});
    Run(3);
    EXPECT_GT(foe->hits, 0);
}

TEST(PlayerNameTests, AreTwoWordsAndANumber) {
    for (int i = 0; i < 20; i++) EXPECT_THAT(PlayerNameGenerator::RandomName(), testing::ContainsRegex("^[A-Z][a-z]+[0-9]{1,3}$"));
}
