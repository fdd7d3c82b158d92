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

TEST_F(PartnerTests, IsInTheNextCircleBeforeTheStormIs) {
    ConfigLoader::ConfigData["ReducionDataAndroid"] = R"([{"waitTime":5,"reduceTime":10,"radius":0.5,"damage":1}])";
    Make()->Add<StormController>();
    const ZoneCycles now{.radius = 80}, next{.plannedPosX = 30, .radius = 10};
    for (int i = 0; i < 100; i++) {
        BattleRoyaleTimer::onStorm(now, next, 0);
        Run(0.1);
    }
    EXPECT_LT(Vector3::Distance(me->Object()->Position(), {30, 0, 0}), 10);
}

TEST(PlayerNameTests, AreTwoWordsAndANumber) {
    for (int i = 0; i < 20; i++) EXPECT_THAT(PlayerNameGenerator::RandomName(), testing::ContainsRegex("^[A-Z][a-z]+[0-9]{1,3}$"));
}
