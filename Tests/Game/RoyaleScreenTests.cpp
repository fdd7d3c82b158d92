/*
 * Feeds the battle royale screen with phases, storm states and seconds through static events, and
 * reads from its labels, active parts and sounds what the player gets to know. The fixture sets up
 * an offline match with the local player in it and then copies the panel, once in the layout for
 * desktops and once in that for phones. Tests set the match's phase and the player's state
 * directly and run a frame where the screen has to catch up. Since a sound may still be heard
 * later, those that listen more than once let time pass in between.
 */
#include "Battle.h"
#include "BattleRoyaleController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "Life.h"
#include "ObjectTrees.h"
#include "PlayerFlightController.h"
#include "ScoreSwitch.h"
#include "UserData.h"

using Phase = BattleRoyaleController::StartPlayerState;
using Storm = BattleRoyaleTimer::StormState;

// A match whose phases a test decides, with what its screen has more than others.
struct RoyaleScreen : LoggedInWorld, testing::WithParamInterface<const char*> {
    Ref<BattleRoyaleController> match;
    Ref<SceneObject> panel;

    // The match is active and has its first player before the panel is copied, so the panel finds
    // a running match from its first frame on. That player is the 1 which "alive" shows later.
    RoyaleScreen() {
        Battle::Begin(GameMode::BattleRoyale);
        Relay::SetOffline(true);
        match = Make("Match")->Add<BattleRoyaleController>();
        static_cast<BaseMatchController&>(*match).Init();
        match->IsActive = true;
        Events::OnPlayerConnected(Relay::LocalPlayer());
        panel = Copy(GetParam());
        RunFrames(1);
    }
    // Gives null if the layout lacks the part, as that for phones does with "kills". TextOf and
    // IsThere use the result unchecked, so they are for parts that the layout has.
    Ref<SceneObject> Part(const char* name) const { return ObjectTrees::FindTransform(panel, name); }
    std::string TextOf(const char* name) const { return Part(name)->Get<Label>()->Text(); }
    bool IsThere(const char* name) const { return Part(name)->IsActive(); }
};
// Each test runs once per layout. Where the two differ, a test tells them apart by the ending of
// the path.
INSTANTIATE_TEST_SUITE_P(, RoyaleScreen, testing::Values("UI/Battle/BattleRoyaleUI", "UI/Battle/BattleRoyaleUI-phone"));

TEST_P(RoyaleScreen, ShowsTheWaitAndThenWhoLives) {
    BattleRoyaleTimer::onState(Storm::WAITPLAYERS, 25);
    BattleRoyaleTimer::onTimeLeft(25);
    EXPECT_TRUE(IsThere("warm up"));
    EXPECT_FALSE(IsThere("last seconds") || IsThere("alive"));
    EXPECT_EQ(TextOf("take-off"), Localization::Text("royale.takeOff", "00:25"));
    BattleRoyaleTimer::onTimeLeft(9);
    EXPECT_TRUE(IsThere("last seconds"));
    EXPECT_EQ(TextOf("last seconds"), "9");
    BattleRoyaleTimer::onTimeLeft(0);
    EXPECT_FALSE(IsThere("last seconds")) << "who lets them begin is gone";
    Copy("Interface/battle");
    // The switch toggles, so the first round opens the table and the second closes it. The warm-up
    // text must be the opposite both times.
    for (const bool isTableShown : {true, false}) {
        Scenes::FindFirst<ScoreSwitch>()->Switch();
        RunFrames(1);
        EXPECT_NE(IsThere("warm up"), isTableShown) << "they would lie over each other";
    }

    match->startPlayerState = Phase::IN_UFO;
    RunningMatch::onGathered();
    RunFrames(1);
    EXPECT_FALSE(IsThere("warm up") || IsThere("last seconds") || IsThere("jump"));
    EXPECT_TRUE(IsThere("alive") && IsThere("time"));
    if (!Part("kills"))
        EXPECT_TRUE(std::string(GetParam()).ends_with("phone"))
            << "there each battle has them, on the button that shows the table";
    else EXPECT_TRUE(IsThere("kills"));
    EXPECT_EQ(TextOf("alive"), "1");

    // With the match over, the counters have to go although the phase is still the same.
    match->IsActive = false;
    RunFrames(1);
    EXPECT_FALSE(IsThere("alive") || IsThere("time"));
}

TEST_P(RoyaleScreen, ThePlaceOfWhoIsOutMakesRoomForTheTable) {
    for (const char* const part : {"Interface/battle", "UI/Battle/Observer"}) Copy(part);
    BattleRoyaleController::onObserve(2, 5);
    for (const bool isTableShown : {false, true, false}) {
        // Toggles just when the table isn't yet as this round wants it, because a blind switch in
        // the first round would open it.
        if (bool(Scenes::Find("match score")) != isTableShown) Scenes::FindFirst<ScoreSwitch>()->Switch();
        RunFrames(1);
        EXPECT_NE(bool(Scenes::Find("own place")), isTableShown);
    }
}

TEST_P(RoyaleScreen, ShowsWhoIsOutOnTheMapWhereManyStillFight) {
    Copy("Interface/battle");
    // True if the map was missing right after the death and came with onObserve. Looking before
    // and after keeps a map that was there anyway from passing as the answer.
    const auto seesMap = [] {
        Events::OnMyPlayerDeath();
        const bool isThere = bool(Scenes::Find("minimap"));
        BattleRoyaleController::onObserve(2, 5);
        return !isThere && Scenes::Find("minimap");
    };
    EXPECT_FALSE(seesMap());
    // Four more join the local player. Alone he got no map; as one of five he does.
    for (int i = 1; i < 5; i++) Events::OnPlayerConnected(std::make_shared<RelayPlayer>(i, false));
    EXPECT_TRUE(seesMap());
}

TEST_P(RoyaleScreen, LeavesWhoLooksOnNoButtonThatHisResultCovers) {
    Copy(std::string(GetParam()).ends_with("phone") ? "Interface/battle-phone" : "Interface/battle");
    RunFrames(1);
    EXPECT_TRUE(Scenes::Find("standartPauseButton"));
    Events::OnPlayerConnected(std::make_shared<RelayPlayer>(1, false));  // who goes on
    Life::Mine().isOver = true;
    match->ForceCompleteMatch();
    RunFrames(1);
    EXPECT_FALSE(Scenes::Find("standartPauseButton") || Scenes::Find("open chat"));
}

TEST_P(RoyaleScreen, AnnouncesNothingWhereThePlayerReadsHisPlace) {
    ConfigLoader::ConfigData = {{"RespawnTimeTutorial_", "5"}};
    Copy("Interface/battle");
    const auto announces = [] {
        BattleRoyaleTimer::onState(Storm::REDUCE, 40);
        return bool(Scenes::Find("start message"));
    };
    EXPECT_TRUE(announces());
    Life::Mine().isOver = true;
    Events::OnMyPlayerDeath();
    EXPECT_FALSE(Scenes::Find("start message")) << "it was for the living";
    Events::OnMyPlayerDeathDelayed();
    // A match that is no longer active could be silent for that reason alone. This makes sure that
    // it still runs and that his place is what keeps the news away.
    ASSERT_TRUE(match->IsActive && match->HasPlace());
    EXPECT_FALSE(announces());
}

TEST_P(RoyaleScreen, SaysWhatTheStormDoes) {
    const struct {
        Storm state;
        int64_t seconds;
        std::string text;
    } cases[] = {
        {Storm::WAITFORSHOWSTORM, 75, Localization::Text("1035", "01:15")},
        {Storm::WAITREDUCE, 3725, Localization::Text("1036", "02:05")},
        {Storm::REDUCE, 40, Localization::Text("1037")},
        {Storm::REDUCE, 0, Localization::Text("1037")},
    };
    // The time is shown as minutes and seconds, without hours: 3725 seconds are 1 hour, 2 minutes
    // and 5 seconds and read 02:05. While the storm moves the text has no time in it, so 40 and 0
    // seconds read the same.
    for (const auto& [state, seconds, text] : cases) {
        BattleRoyaleTimer::onState(state, seconds);
        EXPECT_EQ(TextOf("storm state"), text);
    }
}

TEST_P(RoyaleScreen, CountsTheLastSecondsForWhoLives) {
    // Listens one frame after the second is told, then lets most of that second pass so that the
    // sound can't be mistaken for the next one.
    const auto ticks = [](int64_t seconds) {
        BattleRoyaleTimer::onTimeLeft(seconds);
        RunFrames(1);
        const bool isHeard = IsHeard("interface/countdown");
        Run(0.9);
        return isHeard;
    };
    BattleRoyaleTimer::onState(Storm::WAITPLAYERS, 60);
    EXPECT_FALSE(ticks(10));
    EXPECT_TRUE(ticks(9));
    // The time jumps from 9 to 3 here, and the jump itself makes no sound. The 2 that follows in
    // order ticks again.
    EXPECT_FALSE(ticks(3)) << "all have come, in the middle of a second";
    EXPECT_TRUE(ticks(2));
    match->startPlayerState = Phase::INBATTLE;
    BattleRoyaleTimer::onState(Storm::WAITFORSHOWSTORM, 75);
    EXPECT_FALSE(ticks(9)) << "only news will come";
    BattleRoyaleTimer::onState(Storm::WAITREDUCE, 10);
    EXPECT_FALSE(ticks(10)) << "it has just been told";
    match->playerState = BattleRoyaleController::PlayerState::GAME_BETWEEN_CIRCLES;
    // The 4 is more than one check among others: it lets the 3 below follow in order, as a jump
    // from 9 would be silent. Before the storm moves the ticking starts at 3 and not at 9 as in
    // the warm-up.
    EXPECT_FALSE(ticks(9) || ticks(4)) << "there is time";
    EXPECT_TRUE(ticks(3));
    match->playerState = BattleRoyaleController::PlayerState::GAME_INSIDE_LITTLE_CIRCLE;
    EXPECT_FALSE(ticks(2)) << "he is safe";
    // Puts him back where the 3 was heard, so that his death alone can explain the silence at 1.
    match->playerState = BattleRoyaleController::PlayerState::GAME_BETWEEN_CIRCLES;
    Life::Mine().isOver = true;
    EXPECT_FALSE(ticks(1));
}

TEST_P(RoyaleScreen, EachNewsHasAVoiceOfItsOwn) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"interface/circle", [] { BattleRoyaleTimer::onState(Storm::WAITREDUCE, 60); }},
        {"things/storm-moves", [] { BattleRoyaleTimer::onState(Storm::REDUCE, 40); }}};
    for (const auto& [sound, happens] : cases) {
        happens();
        RunFrames(1);
        EXPECT_TRUE(IsHeard(sound)) << sound;
        Run(4);
    }
}

TEST_P(RoyaleScreen, TellsWhoeverIsOnTheGroundThatFewAreLeft) {
    for (int i = 2; i <= 6; i++) Events::OnPlayerConnected(std::make_shared<RelayPlayer>(i, false));
    const auto isTold = [this](Phase phase) {
        match->startPlayerState = phase;
        // Marks two of the six as dead or alive again. Reviving them first and running a frame
        // makes the fall from six to four a fresh change in both calls of isTold.
        const auto live = [&](bool all) {
            for (size_t i = 1; i < 3; i++) match->ActivePlayerList()[i]->IsDead = !all;
            RunFrames(1);
        };
        live(true);
        live(false);
        const bool isHeard = IsHeard("interface/message");
        Run(4);
        return isHeard;
    };
    EXPECT_FALSE(isTold(Phase::FLY_PARASHUTE)) << "no steps are heard up there";
    EXPECT_TRUE(isTold(Phase::INBATTLE));
}

TEST_P(RoyaleScreen, HelpsANewcomerAlsoWhenHeHasOftenLeftBeforeTheTakeOff) {
    // Matches begun don't make him experienced: with 5 of them stored he is still helped on his
    // first two landings, and left alone on the third.
    StoredSettings::Account().Set("BRtimes", 5);
    match->startPlayerState = Phase::INBATTLE;
    const auto isHelped = [] {
        PlayerFlightController::onLanding();
        RunFrames(1);
        const bool isHeard = IsHeard("interface/message");
        Run(4);
        return isHeard;
    };
    for (const bool isNew : {true, true, false}) EXPECT_EQ(isHelped(), isNew);
    // Without the stored landings he would count as new again. The score then has to be enough to
    // show that he has played before.
    StoredSettings::Account().Delete("Landings");
    UserData::Score = 40;
    EXPECT_FALSE(isHelped()) << "a game of before didn't count them";
}
