/*
 * Copies small scenes from markup and follows their decorations through simulated time: running
 * lights, a shaking camera, falling coins, banners, widgets that pulse and grow, and a row of dots
 * toward a chest. The tests read scale, opacity, position, rotation or active state from the
 * objects. Some gather what they see in a short string, so that one comparison covers a whole row
 * of lights or moments. Several components are also switched off and on or started twice, to see
 * that they carry on or begin anew without doubling.
 */
#include <set>

#include "BattleChestDotLine.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/TextureWidget.h"
#include "Engine/Text/Text.h"
#include "LookAtCamera.h"
#include "MainMenuAnimationController.h"
#include "Pulsing.h"
#include "SceneryAids.h"
#include "Tests/World.h"
#include "UIRunningLight.h"
#include "UiTextureAnimator.h"

struct Decorations : World {};

// Lights that are painted 1 to 4 by their opacity.
static std::string Shown(const SceneObject& chain) {
    std::string shown;
    // Adding 0.5 rounds instead of cutting off: #ffffff1a has an opacity of 26/255, about 0.102,
    // and gives 1, while #ffffff33 gives 2. One digit for each light holds as long as opacities
    // stay below 0.95.
    for (int i = 0; i < chain.ChildCount(); i++)
        shown += std::to_string(int(chain.Child(i)->Get<Widget>()->Alpha() * 10 + 0.5f));
    return shown;
}

TEST_F(Decorations, LightsRunAndShowProgress) {
    Write("Test/Lights.xml",
        R"(<panel><box name="chain"><LightChain across="2" down="0"/><box/><UIRunningLight period="0.1" colorSet1="#ffffff00 #ffffff1a #ffffff33"/></box></panel>)");
    const Ref<SceneObject> chain = Copy("Test/Lights")->Child("chain");
    const Ref<UIRunningLight> lights = chain->Get<UIRunningLight>();
    EXPECT_EQ(Shown(*chain), "00000");
    lights->StartRunningAnimation();
    EXPECT_EQ(Shown(*chain), "10102") << "the one that comes next waits";
    // Just past one period of 0.1, so the lights have moved on once.
    Run(0.13);
    EXPECT_EQ(Shown(*chain), "21110");
    chain->SetActive(false);
    chain->SetActive(true);
    lights->StartRunningAnimation();
    // From 21110 each digit has gone one place to the right. A start from the beginning would show
    // 10102 again.
    EXPECT_EQ(Shown(*chain), "02111") << "they run on when they are seen again";
    lights->StopAnimation();
    EXPECT_EQ(Shown(*chain), "00000");

    lights->colorSet2 = {Color::Clear, Color::White.WithAlpha(0.5f), Color::Clear, Color::White.WithAlpha(0.3f)};
    lights->SelectColorSet(2);
    // Lights in the loaded part take the second color of the set, the others the fourth. Half of
    // five lights is 2.5, and two of them are lit.
    for (const auto& [part, shown] : {std::pair{0.f, "33333"}, {0.5f, "55333"}, {1.f, "55555"}}) {
        lights->SetLoadingState(part);
        EXPECT_EQ(Shown(*chain), shown);
    }
    lights->SelectColorSet(3);
    lights->StartRunningAnimation();
    EXPECT_EQ(Shown(*chain), "00005") << "a set without colors shows none";
}

TEST_F(Decorations, ASceneShakesAndShootsAndItsSignLeansTowardTheEye) {
    Write("Test/Menu.xml", R"(<object name="Menu">
        <MainMenuAnimationController cameraParent="Rig" laserFlash="Flash" shootParticles="Shot"/>
        <object name="Rig"><object name="Eye" position="0 0 -5"><Camera main="true"/></object></object>
        <object name="Flash" template="Effects/sparks"/><object name="Shot" template="Effects/shot-shotgun"/>
        <object name="Sign"><LookAtCamera/></object></object>)");
    const Ref<SceneObject> menu = Copy("Test/Menu"), rig = menu->Child("Rig");
    RunFrames(1);
    // The eye is at -5 on the z axis and the sign at 0, so facing it means half a turn.
    EXPECT_NEAR(Quaternion::Angle(menu->Child("Sign")->LocalRotation(), Quaternion::Euler(0, 180, 0)), 0, 0.1f);
    menu->Get<MainMenuAnimationController>()->ShakeCamera(10);
    menu->Get<MainMenuAnimationController>()->ShootShotgun();
    // The shake is caught early, while the rig is more than 2 degrees off, and again once it has
    // settled. The eye hangs on the rig, so it is moved only after that.
    Run(0.06);
    EXPECT_GT(Quaternion::Angle(rig->LocalRotation(), {}), 2);
    Run(0.4);
    EXPECT_NEAR(Quaternion::Angle(rig->LocalRotation(), {}), 0, 0.1f);
    menu->Child("Rig/Eye")->SetPosition({0, 20, -5});
    RunFrames(1);
    // Looking straight at the eye would need a tilt of atan(20 / 5), about 76 degrees. After this
    // frame the sign leans by little more than one.
    EXPECT_NEAR(Quaternion::Angle(menu->Child("Sign")->LocalRotation(), Quaternion::Euler(0, 180, 0)), 1.3f, 0.2f);
}

TEST_F(Decorations, CoinsFallBetweenTheirMarkers) {
    Write("Test/Coins.xml", R"(<object>
        <object name="from" position="10 50 0"/><object name="to" position="30 -50 0"/>
        <object name="coin" position="0 500 0"><Qel_Spritefall left="../from" right="../to" speed="100" time_min="0" time_max="0"/></object>
        <object name="drop" position="7 80 0"><SpriteFall direction="DOWN" start="../from" finish="../to" speed="100"/></object>
        <object name="runner" position="35 3 0"><SpriteFall direction="RIGHT" start="../from" finish="../to" speed="100"/></object></object>)");
    const Ref<SceneObject> all = Copy("Test/Coins");
    const auto at = [&](const char* name) { return all->Child(name)->LocalPosition(); };
    RunFrames(1);
    // The runner was placed at 35, past the end at 30. It goes back to the start at 10 and keeps
    // its own height of 3.
    EXPECT_EQ(at("runner"), Vector3(10, 3, 0)) << "beyond its end it begins anew";
    std::set<float> falls;
    float before = 0;
    for (int i = 0; i < 500; i++) {
        RunFrames(1);
        EXPECT_EQ(at("drop").x, 7);
        // A frame moves things by 2 at speed 100, so they can pass the end by one step before they
        // begin anew. 33 here and -53 below leave room for that.
        EXPECT_LE(at("runner").x, 33);
        const Vector3 coin = at("coin");
        if (coin.y == 500) continue;  // it rests
        EXPECT_TRUE(coin.x >= 10 && coin.x <= 30 && coin.y <= 50 && coin.y >= -53) << coin.x << " " << coin.y;
        // A fall keeps its x all the way down. An x that was seen before means the same fall goes
        // on, so the coin has to be 2 lower than in the frame before.
        if (!falls.insert(coin.x).second) EXPECT_NEAR(before - coin.y, 2, 1e-3) << "one fall at a time";
        before = coin.y;
    }
    // 2 units a frame at speed 100 make a frame 0.02 seconds, so 500 of them are 10 seconds. A
    // fall of 100 units takes about one, which leaves plenty of room above 3.
    EXPECT_GT(falls.size(), 3u) << "each time somewhere else";
}

TEST_F(Decorations, BannersComeNowAndThen) {
    Write("Test/Banner.xml", R"(<object><AnimBannerController banner="banner"/><object name="banner"/></object>)");
    const Ref<SceneObject> banner = Copy("Test/Banner")->Child("banner");
    std::string seen;  // each two seconds
    Run(1);
    for (int i = 0; i < 40; i++) {
        Run(2);
        seen += banner->IsActive() ? '#' : '.';
    }
    // The samples are taken at 3, 5, 7 seconds and so on. The first showing ends between 9 and 11,
    // and the next one begins between 59 and 61.
    EXPECT_EQ(seen, "####.........................####.####..");
    banner->Parent()->SetActive(false);
    banner->Parent()->SetActive(true);
    // Switching it off and on starts the long wait anew: nothing at 59 seconds, the banner at 61.
    Run(59);
    EXPECT_FALSE(banner->IsActive());
    Run(2);
    EXPECT_TRUE(banner->IsActive());
}

TEST_F(Decorations, PulseBlinkAndPopUp) {
    Write("Test/Pulse.xml",
        R"(<panel><box name="pulse"><Pulsing speed="1"/></box><TextureWidget name="blink"><SmoothBlinkinTexture/></TextureWidget>
        <TextureWidget name="film"><UiTextureAnimator/></TextureWidget><box name="pop"><InterfaceAnimationOnEnable typeAnimation="Alpha"/></box></panel>)");
    const Ref<SceneObject> panel = Copy("Test/Pulse");
    const Ref<Pulsing> pulse = panel->GetBelow<Pulsing>();
    // Just below 2, so that the first frame reaches the limit and stops there exactly. The half
    // second that follows is measured from this turn.
    pulse->Object()->SetLocalScale({1.99f, 1.99f, 1});
    RunFrames(1);
    EXPECT_EQ(pulse->Object()->LocalScale().x, 2);
    Run(0.5);
    EXPECT_NEAR(pulse->ScaleFromMax(), 0.5f, 0.01f);
    EXPECT_NEAR(panel->Child("blink")->Get<Widget>()->Alpha(), std::sin(Time::Now() * 2), 1e-3);
    EXPECT_FALSE(panel->Child("film")->Get<UiTextureAnimator>()->IsEnabled()) << "it has no frames";
    EXPECT_EQ(panel->Child("pop")->Get<Widget>()->Alpha(), 1) << "only in the garage";
}

TEST_F(Decorations, GrowCloseAndCallByThemselves) {
    Write("Test/Scenery.xml", R"(<panel name="scenery"><Pulsing enabled="false"/><SetData/>
        <box name="grows"><ScaleForwardBack scaleTo="3 3 3" time="0.5"/><AnimatorEventHelper call_1="ScaleFromMax"/></box>
        <box name="entry"><label name="number" text="-1"><SkinHider/></label></box>
        <box name="closes"><SetOffByButtonChild setOffOnlyChild="true"/><box name="inner"/></box></panel>)");
    const Ref<SceneObject> scenery = Copy("Test/Scenery");
    const Ref<SceneObject> grows = scenery->Child("grows");
    const Ref<SceneObject> inner = scenery->Child("closes")->Child("inner");
    grows->Get<AnimatorEventHelper>()->Call1();
    // The second start comes while the first still runs and must not double or lengthen it. Half a
    // second up and half a second back fit into the 1.1 seconds that run below.
    for (int i = 0; i < 2; i++) grows->Get<ScaleForwardBack>()->StartScale();
    Run(0.5);
    EXPECT_NEAR(grows->LocalScale().x, 3, 0.2f);
    EXPECT_FALSE(scenery->Child("entry")) << "it has no number";
    Run(0.6);
    EXPECT_EQ(grows->LocalScale(), Vector3::One);

    InputFeed::Press(Key::Escape);
    RunFrames(1);
    InputFeed::Release(Key::Escape);
    // The child goes off a little after the key, not in the same frame. OwnActive reads the
    // object's own switch, so the child can be told from its parent, which stays on.
    EXPECT_TRUE(inner->OwnActive());
    Run(0.2);
    EXPECT_FALSE(inner->OwnActive());
    EXPECT_TRUE(inner->Parent()->OwnActive());
}

TEST_F(Decorations, EachWinLightsTheNextDotOfTheWayToAChest) {
    Write("Test/Way.xml",
        R"(<panel><BattleChest.BattleChestDotLine numWins="2" dotsInfo="Dot Dot Chest" victoryLabel="wins" timerLabel="time" holder="holder"
        chestDot="dot" lineDot="dot" simpleDot="dot"/><label name="wins"/><label name="time"/><box name="holder"/>
        <box name="dot" active="false"><SceneObjectActivateSwitcher activState="on" disActivState="off"/><box name="on"/><box name="off"/></box></panel>)");
    const Ref<SceneObject> way = Copy("Test/Way");
    // The second Init has to replace the dots of the first: five stand in the holder, not ten.
    for (int i = 0; i < 2; i++) way->Get<BattleChest::BattleChestDotLine>()->Init();
    std::string seen;
    const Ref<SceneObject> holder = way->Child("holder");
    for (int i = 0; i < holder->ChildCount(); i++) {
        const Ref<SceneObject> dot = holder->Child(i);
        seen += Text::Format("{0}{1} ", dot->LocalPosition().x, dot->Child("on")->IsActive() ? "#" : ".");
    }
    // Three entries give five objects, with a line between each two. Two wins light the first dot,
    // the line after it and the second dot; the way on to the chest stays dark.
    EXPECT_EQ(seen, "-37.5# -26# -14.5# -3. 23. ");
    EXPECT_TRUE(way->Child("wins")->Get<Label>()->Text().ends_with(" 2/3"));
}
