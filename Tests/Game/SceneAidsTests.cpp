/*
 * Builds small scenes from text and checks what their components do to them. Place writes the text
 * as a template under a new name, copies it into the world and runs two frames; the tests then
 * press keys, call events or let time pass, and look at what is shown, enabled or still there. A
 * Ref turns false once its object is destroyed, which is how the tests see that something is gone.
 * Lists, settings and numbers that the components share are set directly.
 */
#include <gmock/gmock.h>

#include "ActivateTeamCollider.h"
#include "AddToListDestroy.h"
#include "Battle.h"
#include "ClearToListDestroy.h"
#include "ConfigDataGenerator.h"
#include "ConfigLoader.h"
#include "DeleteChildrensOfChildrens.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "GlobalVariables.h"
#include "HashHelper.h"
#include "InfoHP.h"
#include "InstantiateObjectInGame.h"
#include "LoadingStoryController.h"
#include "RoomValues.h"
#include "RoutineTicker.h"
#include "StartingProgressController.h"
#include "TransformExtender.h"
#include "WaitingRoutines.h"

using testing::ElementsAre;

// Small components that authors of scenes put together.
struct SceneAids : GameWorld {
    static Ref<SceneObject> Place(const std::string& text) {
        static int number = 0;  // a template is read once
        const std::string name = "Test/place" + std::to_string(++number);
        Write(name + ".xml", text);
        const Ref<SceneObject> place = Copy(name);
        RunFrames(2);
        return place;
    }
    // Looks at direct children alone, and at their own switch; the names come in the order of the
    // children.
    static std::vector<std::string> Shown(const Ref<SceneObject>& place) {
        std::vector<std::string> names;
        for (const Ref<SceneObject>& child : place->Children())
            if (child->OwnActive()) names.push_back(child->Name());
        return names;
    }
};

TEST_F(SceneAids, AButtonOrAKeySwitchesThingsOnAndOff) {
    // The lamp is named twice: deactivateEnableObjects hides it at the start, and activateObjects
    // shows it when the key is pressed. The candle goes the other way.
    const Ref<SceneObject> room = Place(
        R"(<object><ActivateButton activateObjects="lamp" deactivateObjects="candle" deactivateEnableObjects="lamp" key="L"/>
        <object name="lamp"/><object name="candle"/></object>)");
    EXPECT_THAT(Shown(room), ElementsAre("candle"));
    InputFeed::Press(Key::L);
    RunFrames(1);
    EXPECT_THAT(Shown(room), ElementsAre("lamp"));
}

TEST_F(SceneAids, TheConfigurationHidesWhatItIsToldTo) {
    // The components ask for "Lamps" and "Boats", and the platform's name is added to the key. The
    // value is compared as text: "0" hides the lamps, while "00" leaves the boats.
    ConfigLoader::ConfigData = {{"LampsAndroid", "0"}, {"BoatsAndroid", "00"}};
    const Ref<SceneObject> pier =
        Place(R"(<object><object name="lamps"><DisableSceneObjectIfConfig key="Lamps"/></object>
        <object name="boats"><DisableSceneObjectIfConfig key="Boats"/></object></object>)");
    EXPECT_THAT(Shown(pier), ElementsAre("boats"));
}

TEST_F(SceneAids, ABarrierLetsItsOwnTeamThrough) {
    const auto stands = [](const Ref<SceneObject>& gate) { return gate->Get<BoxCollider>()->IsEnabled(); };
    const char* const text = R"(<object><BoxCollider/><ActivateTeamCollider colliderTeam="Red"/></object>)";
    Battle::Begin(GameMode::Arena);
    EXPECT_FALSE(stands(Place(text))) << "there are no teams";

    Battle::Begin(GameMode::TeamBattle);
    RoomValues::SetPlayerInt(Relay::LocalPlayer(), "Team", 1);
    const Ref<SceneObject> gate = Place(text);
    EXPECT_TRUE(stands(gate));
    // The gate stays the same object here; the value has to be set before the event, which makes
    // the gate look at it again.
    RoomValues::SetPlayerInt(Relay::LocalPlayer(), "Team", 2);
    Events::ChangeTeamColor(2);
    EXPECT_FALSE(stands(gate));
}

TEST_F(SceneAids, CleanUp) {
    const Ref<SceneObject> shelf = Place(
        "<object><DeleteChildrensOfChildrens/><object name='box'><object/><object/></object><object name='crate'><object/></object></object>");
    shelf->Get<DeleteChildrensOfChildrens>()->Delete();
    // The box and the crate stay; the two children of the one and the single child of the other
    // are gone.
    EXPECT_EQ(shelf->ChildCount(), 2);
    EXPECT_EQ(shelf->Child(0)->ChildCount() + shelf->Child(1)->ChildCount(), 0);

    shelf->Add<AddToListDestroy>();
    RunFrames(1);
    EXPECT_EQ(GlobalVariables::listDestroy.size(), 1u);
    // This empties the list without destroying what was on it. So the shelf outlives the end of
    // the battle below, and the flag, which was listed afterwards, does not.
    shelf->Add<ClearToListDestroy>();
    RunFrames(1);
    EXPECT_TRUE(GlobalVariables::listDestroy.empty());

    const Ref<SceneObject> flag = Make("Flag");
    flag->Add<AddToListDestroy>();
    RunFrames(1);
    Events::BattleLeft();
    RunFrames(1);
    EXPECT_FALSE(flag) << "the player has left the battle";
    EXPECT_TRUE(shelf);
}

TEST_F(SceneAids, ACopyStandsWhereItWasMadeAndGoesWithItsMaker) {
    Write("Test/crate.xml", "<object name='Crate'/>");
    const Ref<SceneObject> maker = Place(
        R"(<object position="3 0 4"><InstantiateObjectInGame objectToInstantiate="Test/crate" instantiateType="OFFLINE"
        conditionType="NONE" destroyWithThis="true"/></object>)");
    const Ref<SceneObject> crate = TransformExtender::FindTransformByNameContains(maker, "Crate");
    ASSERT_TRUE(crate);
    EXPECT_EQ(crate->Position(), Vector3(3, 0, 4));

    const Ref<SceneObject> guard = Make("Guard");
    // No longer a child of its maker, the crate can't go merely because its parent goes. What ends
    // it below is destroyWithThis.
    crate->SetParent({});
    crate->Add<BoxCollider>();
    // The crate at (3, 0, 4) stands atan(3/4), about 37 degrees, off the guard's view. The angle
    // is the whole width of the view: 60 reaches 30 to each side and 80 reaches 40.
    EXPECT_FALSE(TransformExtender::IsInFrontOf(crate, guard, true, 60)) << "it stands 37 degrees aside";
    EXPECT_TRUE(TransformExtender::IsInFrontOf(crate, guard, true, 80));
    const Ref<SceneObject> wall = Make("Wall");
    // Halfway between the guard and the crate. With true as the third argument the wall blocks the
    // view, with false it is ignored.
    wall->SetPosition({1.5f, 0, 2});
    wall->Add<BoxCollider>();
    EXPECT_FALSE(TransformExtender::IsInFrontOf(crate, guard, true, 80));
    EXPECT_TRUE(TransformExtender::IsInFrontOf(crate, guard, false, 80));

    maker->Destroy();
    RunFrames(2);
    EXPECT_FALSE(crate);
}

TEST_F(SceneAids, ALoadingScreenTellsAStoryWhileItsBarRuns) {
    const Ref<SceneObject> screen = Place(
        R"(<panel><LoadingStoryController _storyUI="story" _defaultText="Once upon a tide"/><StartingProgressController _progressBar="bar"/>
        <label name="story"/><FilledSprite name="bar" of="plain" width="9" height="9"/></panel>)");
    // An empty story falls back to _defaultText.
    LoadingStoryController::instance->ShowStory("");
    EXPECT_EQ(screen->Child("story")->Get<Label>()->Text(), "Once upon a tide");
    CoolStory story;
    ASSERT_TRUE(Json::Read(R"({"Progress":40,"DefaultText":"A boat came in"})", story));
    LoadingStoryController::instance->ShowStory(story.DefaultText);
    EXPECT_EQ(screen->Child("story")->Get<Label>()->Text(), "A boat came in");

    const Ref<FilledSprite> bar = screen->Child("bar")->Get<FilledSprite>();
    RunFrames(100);
    EXPECT_FLOAT_EQ(bar->FillAmount(), 0.61f) << "it waits for something to load";
    screen->Add<RoutineTicker>();
    RunFrames(1);
    int done = 0;
    // After one second the wait of 0.5 is over and counted. The scene then goes, and the two
    // seconds that follow would have been enough for the other wait.
    for (const float seconds : {0.5f, 2.f})
        RoutineTicker::Instance->Start(WaitingRoutines::WaitWhile(seconds, [&] { done++; }));
    Run(1);
    screen->DestroyNow();
    Run(2);
    EXPECT_EQ(done, 1) << "the other one ended with the scene";
}

TEST_F(SceneAids, DevelopersReadNumbersAndLines) {
    InfoHP::AddLog("lost");
    const Ref<SceneObject> panel = Place(
        "<panel><InfoHP label='numbers' labelLogger='lines'/><label name='numbers'/><label name='lines'/></panel>");
    InfoHP::hp = 49.5f;
    InfoHP::hpMax = 48.5f;
    for (int i = 1; i <= 8; i++) InfoHP::AddLog(std::to_string(i));
    RunFrames(1);
    // Halves are rounded to the even neighbour: 49.5 becomes 50 and 48.5 becomes 48.
    EXPECT_EQ(panel->Child("numbers")->Get<Label>()->Text(), "HP: 50/48\nAP: 0/0");
    // Six lines are kept: of 1 to 8, the first two have dropped out.
    EXPECT_EQ(panel->Child("lines")->Get<Label>()->Text(), "\n3\n4\n5\n6\n7\n8");

    std::vector<std::string> logged;
    // The listener writes into a local list, so it has to be removed before the test ends.
    const int listener = Log::Listen([&](Log::Kind, const std::string& line) { logged.push_back(line); });
    const Ref<SceneObject> generator = Place(
        R"(<object><ConfigDataGenerator><blocks key="Lamps" data="3" comment="on the pier"/><prizes type="GOLD" count="5"/></ConfigDataGenerator></object>)");
    generator->Get<ConfigDataGenerator>()->Generate();
    generator->Get<ConfigDataGenerator>()->GeneratePrizes();
    Log::StopListening(listener);
    // One block gives an entry for each of the two platforms, in a single logged text; the prizes
    // follow as a second one in JSON.
    EXPECT_THAT(logged,
        ElementsAre("<!-- on the pier -->\n<LampsAndroid>3</LampsAndroid>\n<LampsIOS>3</LampsIOS>\n\n",
            testing::HasSubstr(R"("count":5)")));
    // The hash is accepted in capitals too.
    EXPECT_TRUE(HashHelper::VerifyMd5Hash("harbor", Text::ToUpper(HashHelper::GetMd5Hash("harbor"))));
}
