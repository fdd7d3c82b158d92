/*
 * Goes through matches in many ways and checks what is told about them: one start, at most one
 * result with its numbers, and one end for the screens, whichever way the player leaves. The
 * fixture listens before a match exists and writes what it hears into one string, which the tests
 * compare. Further tests check that a failing listener doesn't stop the others, and that kills are
 * added to the player's statistics and sent in bundles. The statistics are static and add up
 * through a test, so the order of its steps decides the expected numbers.
 */
#include "Deeds.h"

#include "Battle.h"
#include "Dal/DAL/Settings.h"
#include "DisconnectAFKController.h"
#include "Engine/Data/Localization.h"
#include "ExitBattlePanel.h"
#include "FinishPanelBattleRoyale.h"
#include "Island.h"
#include "KeyValueObject.h"
#include "MenuController.h"
#include "ModeRules.h"
#include "RunningMatch.h"
#include "SessionController.h"
#include "UserStatistic.h"

// Somebody who has begun to listen before any match, as quests do, and writes down what he hears.
struct DeedsOfMatches : RoyaleMatch {
    std::string heard;
    int ends = 0;  // that screens hear of

    DeedsOfMatches() {
        // Completed and abandoned go into one counter, so a match that raised both events would
        // show as 2.
        for (Event<>* const end : {&Events::OnMatchCompleted, &Events::OnMatchAbandoned}) end->Add([this] { ends++; });
        GameData::Load(R"({"Bots":{"Spark":{"Waves":"1"}}})");
        // Empty scenes are enough, since no test looks inside them.
        for (const char* const scene : {"GaragePlayer", "FinishBattle"})
            Write(std::string("Scenes/") + scene + ".xml", "<scene/>");
        Write("Scenes/Pit.xml", R"(<scene><object name="Battle"><BattleController/></object></scene>)");
        Deeds::Hear<Deeds::MatchStarted>([this](const Deeds::MatchStarted&) { heard += "begun, "; });
        Deeds::Hear<Deeds::MatchEnded>(
            [this](const Deeds::MatchEnded& match) { heard += NameOf(match.result) + Facts(match); });
        Deeds::Hear<Deeds::MatchGivenUp>(
            [this](const Deeds::MatchGivenUp& match) { heard += "given up" + Facts(match); });
    }
    template <class Member>
    static std::string NameOf(Member member) {
        return PrintMember(int64_t(member), MembersOf(member));
    }
    static std::string Facts(const Deeds::Match& match) {
        // A 0 is left out, so an expected text without a place also says that no place was given.
        const auto say = [](const char* what, int number) {
            return number ? std::string(" ") + what + std::to_string(number) : "";
        };
        return " in " + match.map + say("place ", match.place) + say("of ", match.playersOnStart) +
            say("wave ", match.wave) + say("score ", match.score) + say("kills ", match.kills) +
            say("seconds ", ToWhole(match.seconds)) + ". ";
    }

    static void EnterPit(GameMode mode = GameMode::Arena) {
        Relay::SetOffline(true);
        Battle::Begin(mode);
        Scenes::Load("Pit");
        RunFrames(3);
    }
    // The same island, for a mode with two sides.
    static void BeginWithSides() {
        // Both tables are static because the lambdas hand out references to them. This copy is
        // made on the first call, before a row is changed.
        static const std::vector<ModeRules> usual = ModeRules::All();
        static std::vector<ModeRules> sides = usual;
        // The result of find is used as it is, so the table has to hold a row for this mode.
        std::ranges::find(sides, GameMode::BattleRoyale, &ModeRules::mode)->isTeamMode = true;
        const ModeRules::Table changed([]() -> const std::vector<ModeRules>& { return sides; });
        // The battle begins between the two tables, while the changed one is in force. Right after
        // it the usual rules are put back for the cases that follow.
        Battle::Begin(GameMode::BattleRoyale);
        const ModeRules::Table before([]() -> const std::vector<ModeRules>& { return usual; });
    }
    static void Kill() {
        // The local player is the killer, the last active player the victim. back() needs somebody
        // in the list, so a match has to be running.
        Events::PlayerKill(RunningMatch::RecordOf(Relay::LocalPlayer()),
            BattleController::GetController()->ActivePlayerList().back(), "Weapon_1");
    }
};

TEST_F(DeedsOfMatches, AreToldOnceAndTrulyWhicheverWayOneGoes) {
    // Empty until a case on the island fills it. The steps below hold it by reference and look
    // inside only when they run.
    std::optional<Island> island;
    // The step runs long after wait has returned, so it keeps its own copy of seconds.
    const auto wait = [](double seconds) { return [=] { Run(seconds); }; };
    const auto leave = &ExitBattlePanel::ExitBattle;
    const auto sendAway = [] { SessionController::onSentAway(); };
    const auto loseLine = [] { Relay::Disconnect(); };
    const auto die = &Island::IDie;
    const auto loseLastLife = [] { Events::OnMyPlayerDeathDelayed(); };
    const auto benDies = [&] { island->Dies(island->ben); };
    const auto annaDies = [&] { island->Dies(island->anna); };
    const auto annaIsOnMySide = [&] {
        BeginWithSides();
        island->anna.client->SetMyProperties({{"Team", 1}});
    };
    const auto leaveResult = [] { Scenes::FindAll<FinishPanelBattleRoyale>().at(0)->OnLeaveClick(); };
    const auto othersAreAwaited = [&] {
        // Put back to the warm-up, the match counts as not yet fought: leaving tells neither a
        // result nor that it was given up.
        island->match->startPlayerState = BattleRoyaleController::StartPlayerState::WARM_UP;
    };
    // A case is a way out of a match, the steps that lead there, and the whole text that must be
    // heard. A kill is worth 120, so two of them give a score of 240.
    struct Case {
        const char* way;
        std::vector<std::function<void()>> steps;
        const char* expected;
    };
    // clang-format off
    const Case inPit[] = {
        {"the last life in the arena", {Kill, Kill, wait(2), loseLastLife}, "begun, Lose in Pit wave 1 score 240 kills 2 seconds 2. "},
        {"left by the pause", {Kill, leave}, "begun, Lose in Pit wave 1 score 120 kills 1. "},
        {"lost, then left", {loseLastLife, leave}, "begun, Lose in Pit wave 1. "},
        {"sent away by the server", {Kill, sendAway}, "begun, Lose in Pit wave 1 score 120 kills 1. "},
    };
    // Three play here, so the first to die gets place 3 of 3. His time stops with his last life: 3
    // seconds, although 6 more run before the check. Who leaves alive by the pause has given up
    // and gets no place; who leaves dead has lost.
    const Case onIsland[] = {
        {"the line lost", {loseLine, wait(1)}, "begun, Lose in Field place 3 of 3. "},
        {"the last one", {benDies, annaDies, wait(8)}, "begun, Win in Field place 1 of 3. "},
        {"the last side", {annaIsOnMySide, annaDies, wait(8)}, "begun, Win in Field place 1 of 3. "},
        {"the first one to die", {die, wait(3), loseLastLife, wait(6)}, "begun, Lose in Field place 3 of 3 seconds 3. "},
        {"the result left by its button", {die, wait(3), loseLastLife, wait(6), leaveResult}, "begun, Lose in Field place 3 of 3 seconds 3. "},
        {"alive, by the pause", {wait(4), leave}, "begun, given up in Field of 3 seconds 4. "},
        {"dead, before anything was shown", {die, leave}, "begun, Lose in Field place 3 of 3. "},
        {"dead, before the result", {die, wait(3), loseLastLife, leave}, "begun, Lose in Field place 3 of 3 seconds 3. "},
        {"while others were awaited", {othersAreAwaited, leave}, "begun, "},
    };
    // clang-format on
    const auto go = [&](const Case& one) {
        SCOPED_TRACE(one.way);
        for (const auto& step : one.steps) step();
        // The island goes and five more frames run before the check, so anything told late or a
        // second time still lands in the text.
        island.reset();
        RunFrames(5);
        // Compared and emptied in one step, here and for the counter, so a case that fails doesn't
        // spoil the next one.
        EXPECT_EQ(std::exchange(heard, ""), one.expected);
        EXPECT_EQ(std::exchange(ends, 0), 1);
    };
    for (const Case& one : inPit) {
        EnterPit();
        go(one);
    }
    for (const Case& one : onIsland) {
        Battle::Begin(GameMode::BattleRoyale);
        island.emplace();
        Make("Menus")->Add<MenuController>();
        Make("Network")->Add<DisconnectAFKController>();
        RunFrames(1);
        go(one);
    }
    EnterPit();
    go({"the window closed", {App::Quit}, "begun, Lose in Pit wave 1. "});
}

TEST_F(DeedsOfMatches, DontCallItAMatchWhereNothingCanBeWon) {
    for (const GameMode mode : {GameMode::Tutorial, GameMode::TeamBattle}) {
        EnterPit(mode);
        ExitBattlePanel::ExitBattle();
        // Not even the beginning may be told. The text isn't emptied between the modes, so a word
        // from either one would stay visible.
        EXPECT_EQ(heard, "");
    }
}

TEST_F(DeedsOfMatches, ReachTheOthersWhenOneListenerFails) {
    int heardOf = 0;
    // The broken listener is added before the good one, so the good one is reached only if telling
    // goes on after the exception. The failure isn't lost: it is the one error taken at the end.
    Deeds::Hear<Deeds::LevelReached>([](const Deeds::LevelReached&) { throw std::runtime_error("a quest is broken"); });
    Deeds::Hear<Deeds::LevelReached>([&](const Deeds::LevelReached& deed) { heardOf = deed.level; });
    Deeds::Tell(Deeds::LevelReached{7});
    EXPECT_EQ(heardOf, 7);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

// --- What the server keeps of them
TEST_F(DeedsOfMatches, AreCountedWithoutARequestForEachKill) {
    std::vector<std::string> sent;
    // Catches the requests: those of this route are noted, and none is answered.
    DAL::Settings::DataTaskToWorker = [&](const auto& task, const auto&, const auto&) {
        if (task.Route() == "api/Legacy/BattleInfo/Set/Alone") sent.push_back(task.Field("data"));
    };
    // A second passes after each kill, so twenty of them take 20 seconds.
    const auto play = [](int kills) {
        EnterPit();
        for (int i = 0; i < kills; i++) {
            Kill();
            Run(1);
        }
    };
    play(20);
    EXPECT_EQ(sent.size(), 0u);
    // Nothing was sent in the first 20 seconds. By 35 seconds one request has gone out for all
    // twenty kills.
    Run(15);
    EXPECT_EQ(sent.size(), 1u) << "the game may be killed";
    // A death, a pause and leaving each send what is new at once, without waiting for the time to
    // pass.
    Kill();
    Events::OnMyPlayerDeath();
    EXPECT_EQ(sent.size(), 2u);
    Kill();
    App::Pause(true);
    EXPECT_EQ(sent.size(), 3u);
    Kill();
    ExitBattlePanel::ExitBattle();
    RunFrames(5);
    EXPECT_EQ(std::exchange(sent, {}).size(), 4u);
    // 20 kills, then one before the death, one before the pause and one before leaving.
    EXPECT_EQ(UserStatistic::KillCounter, 23);
    EXPECT_EQ(UserStatistic::MaxScoreArena, 23 * 120);

    play(3);
    Events::OnMyPlayerDeathDelayed();
    EXPECT_EQ(sent.size(), 1u);
    EXPECT_EQ(UserStatistic::KillCounter, 26);
    // Three kills make 360 points, below the best of 23 * 120 = 2760, while the number of kills
    // goes on to 26.
    EXPECT_EQ(UserStatistic::MaxScoreArena, 23 * 120) << "the best one stays";
    play(0);
    Events::OnMyPlayerDeathDelayed();
    Run(31);
    // Without a kill neither the death nor the 31 seconds after it send anything. The one request
    // is that of the match before.
    EXPECT_EQ(sent.size(), 1u) << "nothing new";
    for (const GameMode mode : {GameMode::TeamBattle, GameMode::CapturePoint, GameMode::BattleRoyale})
        Deeds::Tell(Deeds::MatchEnded{{mode}, MatchResult::Win});
    EXPECT_EQ(UserStatistic::GetValueByGameMode(GameMode::TeamBattle), 2) << "both are fights of teams";
    EXPECT_EQ(UserStatistic::Wins, 3);
}

TEST_F(DeedsOfMatches, InTheArenaAreHisBestUntilHeWinsSomewhere) {
    UserStatistic::MaxScoreArena = 3000;
    for (const auto& [wins, title, number] : {std::tuple(0, "stats.wave", "2"), {1, "0102", "1"}}) {
        // Set before the panel is copied, so the new panel finds it. Without a win the row shows
        // 3000 points as wave 2; with one win both its title and its number change.
        UserStatistic::Wins = wins;
        const Ref<SceneObject> panel = Copy("UI/Menu/Panel_Stats");
        RunFrames(1);
        const Ref<KeyValueObject> row = Scenes::Find("player wins")->Get<KeyValueObject>();
        EXPECT_EQ(row->KeyLabel->Text(), Localization::Text(title));
        EXPECT_EQ(row->ValueLabel->Text(), number);
        // Gone before the next round, so that Find meets only the row of the new panel.
        panel->DestroyNow();
    }
}
