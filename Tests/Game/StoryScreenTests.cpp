/*
 * Checks what the story shows around its fights: stars in the garage and on the result, bars over
 * a scene, and signs over hostages. StoryStars plays through the whole game, kills it and starts
 * it again to see what was kept. StoryScreens copies single panels into an otherwise bare world
 * and sets the values they read by hand. Scene objects are found by name, so a panel has to be
 * gone before the next one of its kind is examined.
 */
#include "BattleController.h"
#include "CinematicEyes.h"
#include "Dal/DAL/Api/ProgressAPI.h"
#include "GameMode.h"
#include "HamsterInvasionController.h"
#include "HelpSign.h"
#include "Hostage.h"
#include "MenuController.h"
#include "MenuType.h"
#include "RelayController.h"
#include "SpecialDamageGetter.h"
#include "StartedGame.h"
#include "StoryResult.h"
#include "UserStatistic.h"

using DAL::Legacy::QuestsAPI;

// Adds the three answers as 0 or 1. The garage and the result use the same names, so it serves
// both.
static int StarsShown() {
    int count = 0;
    for (const char* const star : {"star 1", "star 2", "star 3"}) count += StartedGame::IsShown(star);
    return count;
}

// What the player has won in the missions of the story.
struct StoryStars : StartedGame {
    static int ShownInGarage() {
        // Goes the way of the player: opens the menu, clicks the story and waits for a star. If
        // none comes, the wait runs out and the count is 0.
        MenuEvents::OpenMenuEvent(MenuType::QuickBattle);
        Scenes::Find("mode.story")->Get<Button>()->Click();
        RunUntil([] { return StarsShown() > 0; });
        const int count = StarsShown();
        // Stars left over from this call would end the next call's wait at once, so the menu is
        // closed and gets some frames to go.
        MenuController::Instance->CloseAll();
        RunFrames(20);
        return count;
    }
};

TEST_F(StoryStars, StayThoughTheNetworkGoesAndLaterOnesAreFewer) {
    EnterGarage();
    Options::Read({"--set", "Network=0"});
    // The result comes in while the network is set to 0, and the game is killed one frame later.
    // Both stars must be there in the next game all the same.
    QuestsAPI::End(1, 900, {true, false, true});
    RunFrames(1);
    KillGame();
    Options::Read({"--set", "Network=-1"});
    EnterGarage();
    EXPECT_EQ(ShownInGarage(), 2);
    // One star, then three, then one again: the best result has to stand, whatever comes after it.
    for (const auto& stars : {std::vector{false, false, true}, {true, true, true}, {false, true, false}})
        QuestsAPI::End(1, 600, stars);
    EXPECT_EQ(ShownInGarage(), 3) << "of those that wait, too";
    // The count is taken again after everything was sent, since it might then come from the
    // services and no longer from what waits here.
    ASSERT_TRUE(RunUntil(&PostponeController::IsAllSent));
    EXPECT_EQ(ShownInGarage(), 3) << "fewer replace nothing at the services";
}

// The last scene and the next one's load are still to come, and the game may be killed in either.
TEST_F(StoryStars, AndAllElseAreHisAsSoonAsTheFlagshipFalls) {
    EnterGarage();
    // Noted before the match, so that the reward can be told from what he had.
    const int coins = UserData::Coins, wins = UserStatistic::Wins;
    RelayController::StartOfflineGameOn("Story1", int(GameMode::HamsterInvasion));
    ASSERT_TRUE(RunUntil(&BattleController::IsBattleActive));
    HamsterInvasionController::instance->Missions().at(1)->state = SavePeople::State::WIN;
    BattleController::GetController()->TotalExp = 8;
    // No frame runs between this and the kill, so reward, win and stars have to be stored within
    // the call itself. The battle still counts as active afterwards.
    HamsterInvasionController::instance->EndGame();
    EXPECT_TRUE(BattleController::IsBattleActive());
    EXPECT_GT(BattleResults::Reward.Coins, 0);
    KillGame();
    EnterGarage();
    // Waits for both sums together, as they may arrive at different moments. One mission was set
    // to WIN, hence the one star.
    EXPECT_TRUE(RunUntil(
        [&] { return UserData::Coins == coins + BattleResults::Reward.Coins && UserStatistic::Wins == wins + 1; }));
    EXPECT_EQ(ShownInGarage(), 1);
}

struct StoryScreens : LoggedInWorld {};

TEST_F(StoryScreens, StarsComeOneByOneAndOnlyAfterAVictory) {
    BattleResults::LastGameMode = GameMode::HamsterInvasion;
    // Both results get the same stars, and after the defeat they must stay hidden while the
    // numbers are shown.
    for (const MatchResult result : {MatchResult::Win, MatchResult::Lose}) {
        BattleResults::MatchResult = result;
        StoryResult::Stars = {true, false, true};
        HamsterInvasionController::allSaved = 9;
        // 743 s are 12 * 60 + 23, shown as 12:23.
        HamsterInvasionController::timeOfMatch = 743;
        const Ref<SceneObject> panel = Copy("UI/Battle/Finish/Classic");
        Run(0.5);
        EXPECT_EQ(StarsShown(), 0);
        EXPECT_EQ(Scenes::Find("people saved")->Get<Label>()->Text(), "9");
        EXPECT_EQ(Scenes::Find("time of play")->Get<Label>()->Text(), "12:23");
        // At 1 s the first star is there and at 2 s the second one, though the star between them
        // was not won.
        Run(0.5);
        EXPECT_EQ(StarsShown(), result == MatchResult::Win ? 1 : 0);
        Run(1);
        EXPECT_EQ(StarsShown(), result == MatchResult::Win ? 2 : 0);
        panel->DestroyNow();
    }
}

TEST_F(StoryScreens, BarsComeGoAndCloseLikeEyes) {
    EXPECT_FALSE(CinematicEyes::Instance()) << "there is no screen";
    Make("UI Root");
    const Ref<CinematicEyes> eyes = CinematicEyes::Instance();
    // Gives -1 while there is no bar, which no check below takes for a height.
    const auto height = [] {
        return Scenes::Find("lower bar") ? Scenes::Find("lower bar")->Get<Widget>()->Height() : -1;
    };
    eyes->SetState(true);
    Run(0.5);
    const int scene = height();
    EXPECT_GT(scene, 40);
    eyes->CloseEyes();
    Run(2.2);
    // Twice the height of the lower bar has to reach 720, so that two equal bars meet in the
    // middle.
    EXPECT_GE(height() * 2, 720);
    eyes->OpenEyes();
    Run(2.2);
    // Opening goes back to the bars of the scene and not to none at all.
    EXPECT_EQ(height(), scene);
    eyes->SetState(true);
    eyes->SetState(false);  // skipped at once
    Run(0.5);
    EXPECT_FALSE(eyes->Object()->IsActive());
}

TEST_F(StoryScreens, TellWhoIsCarriedOffAndWhyARescueFailed) {
    Write("Test/Story.xml", R"(<object name="Story">
        <HamsterInvasionController saveMissions="Place" bossFight="Fight"/>
        <object name="Place"><SavePeople/><object name="Baker"><Hostage/></object><object name="Drone" template="Story/Drone" active="false"/></object>
        <object name="Fight"><BossFight/></object>
    </object>)");
    Make("Camera")->Add<Camera>()->main = true;
    Copy("UI/Battle/StoryUI");
    RunFrames(2);
    EXPECT_FALSE(StartedGame::IsShown("counters"));
    const Ref<SceneObject> story = Copy("Test/Story");
    RunFrames(5);
    EXPECT_TRUE(StartedGame::IsShown("people"));
    const Ref<Hostage> baker = story->GetBelow<Hostage>();
    // The sign has to come when he is seized and go when he is released.
    for (const bool isHeld : {true, false}) {
        baker->kidnapped = isHeld;
        RunFrames(3);
        EXPECT_EQ(Scenes::FindAll<HelpSign>().size(), isHeld ? 1u : 0u);
    }
    // Leaving counts the one hostage as carried off, though no drone holds him at this moment.
    story->GetBelow<SavePeople>()->LeaveMission();
    RunFrames(2);
    ASSERT_TRUE(StartedGame::IsShown("failure"));
    EXPECT_EQ(Scenes::Find("why")->Get<Label>()->Text(), Localization::Text("story.why.left", 1));
    EXPECT_EQ(Scenes::Find("carried off")->Get<Label>()->Text(), "1");
}

TEST_F(StoryScreens, ASignLeavesFreeWhatOneAimsAt) {
    Make("Camera")->Add<Camera>()->main = true;
    const Ref<SceneObject> first = Copy("UI/Battle/StoryUI")->Child("signs/sign");
    // A copy under the same parent, so the two signs compete for room as they do in a battle.
    const Ref<SceneObject> second = Copy(first, first->Parent());
    const Ref<SceneObject> baker = Make("Baker"), cook = Make("Cook"), drone = Make("Drone");
    first->Get<HelpSign>()->target = baker;
    second->Get<HelpSign>()->target = cook;
    first->SetActive(true);
    second->SetActive(true);
    // The size says how much of the view the drone takes up.
    drone->Add<TargetableObject>()->size = {2, 1, 2};
    drone->Add<SpecialDamageGetter>();
    struct Case {
        Vector3 baker, cook, drone;
        bool isBakerSeen, isCookSeen;
    };
    // Behind the camera, where the drone can't cover anything.
    const Vector3 away{0, 0, -50};
    // In turn: both are free; the baker is almost in the middle, where one aims; both are at
    // nearly the same spot, where the first sign stays and the second gives way; the drone is at
    // the cook's place, and his sign goes.
    const Case cases[] = {
        {{-3, 0, 10}, {3, 0, 10}, away, true, true},
        {{0, 0.4f, 10}, {3, 0, 10}, away, false, true},
        {{3, 0, 10}, {3.1f, 0, 10}, away, true, false},
        {{-3, 0, 10}, {3, 0, 10}, {3, -1, 10}, true, false},
    };
    for (const Case& one : cases) {
        baker->SetPosition(one.baker);
        cook->SetPosition(one.cook);
        drone->SetPosition(one.drone);
        RunFrames(2);
        EXPECT_EQ(first->Child("seen")->IsActive(), one.isBakerSeen) << one.baker.x;
        EXPECT_EQ(second->Child("seen")->IsActive(), one.isCookSeen) << one.cook.x;
    }
}

TEST_F(StoryScreens, ASignStandsWhereSomebodyIsOrWhereOneHasToTurn) {
    struct Case {
        Vector3 fromEye;
        float across, up;  // 0 in the middle, 1 at the edge; more is out of the view
    };
    // With a view of 1.6 by 1, the point 8, 5, 10 lies at 8 / 10 / 1.6 = 0.5 across and 5 / 10 =
    // 0.5 up. For those behind the eye the division alone would mislead: -1 / -30 / 1.6 is about
    // 0.02, nearly the middle, although one has to turn left.
    for (const auto& [fromEye, across, up] : {Case{{0, 0, 10}, 0, 0}, {{8, 5, 10}, 0.5f, 0.5f}, {{-16, 0, 10}, -1, 0},
             {{30, 0, 1}, 2, 0}, {{-1, 0, -30}, -2, 0}, {{1, 0, -30}, 2, 0}}) {
        const Vector2 place = HelpSign::PlaceOf(fromEye, {1.6f, 1});
        SCOPED_TRACE(fromEye.x);
        // An across of 2 or -2 stands for a side and not for a place. The product is more than 2
        // when the sign is beyond the edge, over 1, and on that same side.
        if (std::abs(across) < 2) EXPECT_NEAR(place.x, across, 0.01f);
        else EXPECT_GT(place.x * across, 2);
        EXPECT_NEAR(place.y, up, 0.01f);
    }
}
