/*
 * Checks what the quality level switches on and off: whole objects, bloom, shadows, blur, the
 * light around and the distance of view. Each test sets a level through QualityEffectsController
 * and looks at the objects afterwards. Blur and distance follow only with the next frames, so
 * those tests run some first. The levels go up and down within a test, because an effect has to
 * come back as well as go.
 */
#include "Engine/Drawing/Camera.h"
#include "Engine/Drawing/Light.h"
#include "Engine/Drawing/PostEffects.h"
#include "Engine/Drawing/Surroundings.h"
#include "GameWorld.h"
#include "SetupSceneObjectQualityEffects.h"
#include "ViewDistance.h"

struct Quality : GameWorld {
    Ref<Surroundings> air = Make("Air")->Add<Surroundings>();

    // The object carries both a light and post effects, so each type finds the part that it
    // switches.
    Ref<SceneObject> MakeSwitch(SetupSceneObjectQualityEffects::Type type) {
        const Ref<SceneObject> object = Make("Costly");
        object->Add<Light>();
        object->Add<PostEffects>();
        object->Add<SetupSceneObjectQualityEffects>()->type = type;
        return object;
    }
};

TEST_F(Quality, TurnsOffWhatIsTooCostly) {
    using enum SetupSceneObjectQualityEffects::Type;
    const Ref<SceneObject> plants = MakeSwitch(ActivateSceneObject);
    const Ref<SceneObject> camera = MakeSwitch(Bloom);
    const Ref<SceneObject> lamp = MakeSwitch(OnlyShadows);
    QualityEffectsController::SetLevel(QualityLevel::Medium);
    EXPECT_TRUE(plants->OwnActive() && camera->Get<PostEffects>()->bloomEnabled && lamp->Get<Light>()->shadows);
    QualityEffectsController::SetLevel(QualityLevel::Low);
    EXPECT_FALSE(plants->OwnActive() || camera->Get<PostEffects>()->bloomEnabled || lamp->Get<Light>()->shadows);
    QualityEffectsController::SetLevel(QualityLevel::Hight);
    EXPECT_TRUE(camera->Get<PostEffects>()->bloomEnabled);
}

TEST_F(Quality, WhatIsNotLookedAtBlursOnGoodMachines) {
    Write("Test/Eye.xml", R"(<object><PostEffects/><DoFController typeCamera="TrainingBedCamera" FocalLength="30"/>
        <SetupSceneObjectQualityEffects type="DoF" workQuality="Hight"/></object>)");
    const Ref<PostEffects> eye = Copy("Test/Eye")->Get<PostEffects>();
    // workQuality is the lowest level that blurs, so VeryHight does too. Medium stands between the
    // two to show that the blur goes and returns.
    for (const auto& [level, blur] :
        {std::pair{QualityLevel::Hight, 20.6f}, {QualityLevel::Medium, 0.f}, {QualityLevel::VeryHight, 20.6f}}) {
        QualityEffectsController::SetLevel(level);
        RunFrames(2);
        EXPECT_NEAR(eye->Now().focalLength, blur, 0.01f);
    }
}

TEST_F(Quality, ALightWithShadowsDarkensTheRestOnce) {
    // Taken before the sun is made, as the sun changes it.
    const float before = air->AmbientColor().r;
    const Ref<SceneObject> sun = MakeSwitch(SetupSceneObjectQualityEffects::Type::LightShadows);
    for (const auto& [level, detail] :
        {std::pair{QualityLevel::Medium, ShadowDetail::High}, {QualityLevel::Hight, ShadowDetail::VeryHigh}}) {
        QualityEffectsController::SetLevel(level);
        EXPECT_EQ(sun->Get<Light>()->shadowDetail, detail);
        // Half at both levels: an ambient of 0.4 would go to 0.2 and stay there, not sink to 0.1
        // when the level changes again.
        EXPECT_NEAR(air->AmbientColor().r, before / 2, 0.01f);
    }
    QualityEffectsController::SetLevel(QualityLevel::Low);
    EXPECT_FALSE(sun->OwnActive());
    // With the sun switched off, the light it took away has to be given back in full.
    EXPECT_NEAR(air->AmbientColor().r, before, 0.01f);
}

TEST_F(Quality, HazeHidesWhereTheWorldEnds) {
    const Ref<Camera> camera = Make("Eye")->Add<Camera>();
    camera->main = true;
    air->Object()->Add<ViewDistance>();
    // Near the ground the level decides how far one sees. From a height of 450 even the lowest
    // level shows 2000.
    const struct {
        QualityLevel level;
        float height, far;
    } cases[] = {
        {QualityLevel::Low, 10, 350},
        {QualityLevel::Medium, 10, 600},
        {QualityLevel::Hight, 10, 2000},
        {QualityLevel::Low, 450, 2000},
    };
    for (const auto& [level, height, far] : cases) {
        QualityEffectsController::SetLevel(level);
        camera->Object()->SetPosition({0, height, 0});
        RunFrames(1);
        EXPECT_EQ(camera->farPlane, far);
        const ModelData::Surroundings seen = Surroundings::Now();
        // Up to Medium the fog has to be full exactly where the far plane cuts the world off, or
        // the edge would be seen. Higher levels aren't held to this.
        EXPECT_TRUE(level > QualityLevel::Medium || (seen.fogEnd == far && seen.fogMost == 1));
    }
}
