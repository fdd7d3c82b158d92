/*
 * Checks what is written to analytics.log against the table in Docs/analytics.md, which is read
 * once and turned into patterns of names and examples of members. Tests tell deeds or call the
 * manager; Told then takes the lines out of the log, compares each with the page and returns them
 * in a short form. The fixture gives consent, without which nothing is written, and catches the
 * record of wins and losses on its way to the server. The last test goes through the source code
 * instead and looks for the events that are named there.
 */
#include <gmock/gmock.h>

#include <fstream>
#include <regex>
#include <sstream>

#include "AnalyticsAids.h"
#include "AnalyticsData.h"
#include "AnalyticsManager.h"
#include "Battle.h"
#include "DateManager.h"
#include "Deeds.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Json.h"
#include "Folders.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "PrivacyConsent.h"
#include "PrizeType.h"
#include "Tests/Code.h"
#include "UserData.h"

using testing::ElementsAre, testing::IsEmpty;

namespace {
    // The events as Docs/analytics.md has them: the name, "#" for a number, and an example of what it says.
    struct Known {
        // Has to match the whole name, not a part of it.
        std::regex name;
        Json says;
    };
}
static std::vector<Known> ReadPage() {
    std::ifstream page(std::filesystem::path(ASSETS).parent_path() / "Docs/analytics.md");
    // Takes only rows that have a name and an object in backticks and then some text. All other
    // lines of the page are passed over.
    static const std::regex row(R"(^\| `([^`]+)` \| `(\{[^`]*\})` \| .+ \|$)");
    std::vector<Known> all;
    for (std::string line; std::getline(page, line);)
        if (std::smatch found; std::regex_search(line, found, row)) {
            // A name such as StartMatch_# becomes StartMatch_\d+, which fits StartMatch_1 as well
            // as StartMatch_12.
            const std::string name = std::regex_replace(found[1].str(), std::regex("#"), "\\d+");
            Known& one = all.emplace_back(Known{std::regex(name), {}});
            EXPECT_TRUE(Json::Parse(found[2].str(), one.says)) << line;
        }
    // If the form of the table changes, the pattern finds nothing. This tells so directly, instead
    // of leaving each event to look unknown.
    EXPECT_GT(all.size(), 30u);
    return all;
}
static const std::vector<Known>& Page() {
    // Read at the first call and kept for the whole run, so a fault in the page is reported by the
    // test that happens to ask first.
    static const std::vector<Known> all = ReadPage();
    return all;
}

static std::string KindOf(const Json& value) {
    if (value.IsNull()) return "fraction";  // one that has no value
    if (value.IsText()) return "text";
    // Judged by how the number is printed: 3 is whole, while 100.0 and 1e+20 are fractions.
    return value.Print().find_first_of(".e") == std::string::npos ? "whole" : "fraction";
}
static std::string ShapeOf(const Json& line) {
    // The set is sorted, so the order of members doesn't matter. A mode "Arena" and a level 3 give
    // "level whole" and "mode text", and other values of the same kinds give the same shape.
    std::set<std::string> members;
    for (const std::string& name : line.Names())
        if (name != "time" && name != "event") members.insert(name + " " + KindOf(line[name]));
    return testing::PrintToString(members);
}

struct AnalyticsFile : LoggedInWorld {
    std::vector<std::string> sent;  // of how he has won and lost

    AnalyticsFile() {
        PrivacyConsent::Set(true);
        UserData::Name = "Juniper";
        UserData::Level = 3;
        DAL::Settings::DataTaskToWorker = [this](const auto& task, const auto&, const auto&) {
            // Only the record of wins and losses is kept; what goes by other routes is dropped.
            if (task.Route() == "api/Legacy/BattleRate/Set/Alone") sent.push_back(task.Field("data"));
        };
    }
    // The function holds a pointer to this fixture, so it must not outlive it.
    ~AnalyticsFile() override { DAL::Settings::DataTaskToWorker = {}; }

    // What was told since the last time, without the time. Each line has to be as the page says.
    static std::vector<std::string> Told() {
        // Where there is no log the text is empty, and so is the result.
        std::istringstream lines(Files::Read("analytics.log").value_or(""));
        Files::Delete("analytics.log");
        std::vector<std::string> all;
        for (std::string text; std::getline(lines, text);) {
            Json line;
            EXPECT_TRUE(Json::Parse(text, line) && line.Has("time")) << text;
            const std::string name = line["event"].Text();
            const bool isKnown = std::ranges::any_of(Page(), [&](const Known& known) {
                // One and the same row has to fit both the name and the members with their kinds.
                return std::regex_match(name, known.name) && ShapeOf(known.says) == ShapeOf(line);
            });
            EXPECT_TRUE(isKnown) << "Docs/analytics.md doesn't know " << text;
            // The player's name must not get into any line.
            EXPECT_EQ(text.find("Juniper"), text.npos) << text;
            std::string& said = all.emplace_back(name);
            for (const std::string& member : line.Names())
                if (member != "time" && member != "event") said += " " + line[member].Text();
        }
        return all;
    }
    static void Play(GameMode mode, MatchResult result) {
        // The mode has to be set before the deeds are told, as it would be in a real match.
        Battle::Begin(mode);
        Deeds::Tell(Deeds::MatchStarted{mode, "Pit"});
        Deeds::Tell(Deeds::MatchEnded{{mode, "Pit"}, result});
    }
};

TEST_F(AnalyticsFile, NothingIsToldOrKeptBeforeThePlayerAgrees) {
    PrivacyConsent::Set(false);
    AnalyticsManager::Event("PrivacyOpen");
    Play(GameMode::Arena, MatchResult::Lose);
    EXPECT_FALSE(Files::Exists("analytics.log"));
    PrivacyConsent::Set(true);
    AnalyticsManager::Event("PrivacyAccept");
    // What happened before he agreed isn't made up for later: only the event after it is there.
    EXPECT_THAT(Told(), ElementsAre("PrivacyAccept"));
}

TEST_F(AnalyticsFile, TheFirstMatchesAreToldOneByOne) {
    StoredSettings::Protected().Set("AnalyticsSessionCount", 1);
    Battle::Begin(GameMode::TeamBattle);
    AnalyticsManager::EventFirstMatches("BattleMenuOpen");
    EXPECT_THAT(Told(), IsEmpty()) << "on a player's map nobody can win";
    Play(GameMode::Arena, MatchResult::Win);
    EXPECT_THAT(Told(),
        ElementsAre("StartMatch_1 Arena", "Match01Win", "FirstSessionPlayMatch Win", "PlayMatch Arena Win",
            "EndMatch_1 Arena Win"));
    // From the second session on FirstSessionPlayMatch is gone, while the matches are still
    // numbered.
    StoredSettings::Protected().Set("AnalyticsSessionCount", 2);
    Play(GameMode::Arena, MatchResult::Win);
    EXPECT_THAT(Told(), ElementsAre("StartMatch_2 Arena", "PlayMatch Arena Win", "EndMatch_2 Arena Win"));
    // The match played below raises the count by one: 2 becomes 3 and the menu is still told, 3
    // becomes 4 and it no longer is.
    for (const auto& [before, funnel] : {std::pair(2, 1u), {3, 0u}}) {
        StoredSettings::Protected().Set("AnalyticsMatchCount", before);
        Play(GameMode::Arena, MatchResult::Lose);
        // Takes the lines of the match itself out of the log, so that only the menu's event is
        // counted next.
        Told();
        AnalyticsManager::EventFirstMatches("BattleMenuOpen");
        EXPECT_EQ(Told().size(), funnel);
    }
    // After this many matches the numbered StartMatch and EndMatch lines are no longer told.
    StoredSettings::Protected().Set("AnalyticsMatchCount", 20);
    Play(GameMode::Arena, MatchResult::Lose);
    EXPECT_THAT(Told(), ElementsAre("Match01Loss", "PlayMatch Arena Lose"));
    // The last value marks a squad, which is told by an event of its own.
    Deeds::Tell(Deeds::MatchStarted{GameMode::BattleRoyale, "Field", true});
    EXPECT_THAT(Told(), ElementsAre("SquadPlayMatch BattleRoyale"));
}

TEST_F(AnalyticsFile, RowsOfVictoriesAndDefeatsCountAgainstOthersOnly) {
    StoredSettings::Protected().Set("AnalyticsMatchCount", 30);
    const auto play = [](GameMode mode, std::initializer_list<MatchResult> results) {
        for (const MatchResult result : results) Play(mode, result);
        std::vector<std::string> told = Told();
        // Keeps only the lines about rows of results; the names of both kinds end in "streak".
        std::erase_if(told, [](const std::string& line) { return line.find("streak") == line.npos; });
        return told;
    };
    using enum MatchResult;
    // Matches in the arena are sent to the server one by one, but they make no row and don't raise
    // the count.
    EXPECT_THAT(play(GameMode::Arena, {Win, Win, Lose}), IsEmpty());
    EXPECT_EQ(sent.size(), 3u);
    EXPECT_EQ(AnalyticsData::GetMatchCount(), 0);
    // Told when the defeat ends the row: it is the first one and had three victories.
    EXPECT_THAT(play(GameMode::BattleRoyale, {Win, Win, Win, Lose}), ElementsAre("Winstreak 1 3"));
    // Single results make no row. The two defeats are told as the first losing row with 2, and
    // leaving ends the second winning row, also with 2.
    EXPECT_THAT(play(GameMode::BattleRoyale, {Win, Lose, Lose, Draw, Win, Win, Leave}),
        ElementsAre("Losestreak 1 2", "Winstreak 2 2"));
    // The victories are 3 + 1 + 2 = 6 and the defeats 1 + 2 = 3. Neither the draw, the leaving nor
    // the arena is among them.
    EXPECT_EQ(AnalyticsData::winRate.WinTotal, 6);
    EXPECT_EQ(AnalyticsData::GetTotal(), 2);
    EXPECT_THAT(sent.back(), testing::HasSubstr(R"("WinTotal":6,"WinOnLevel":6,"LoseTotal":3)"));
}

// One request that fails must not cost him what the server has.
TEST_F(AnalyticsFile, WhatWasNotLoadedIsNotWrittenBack) {
    ServerCopy::Forget();
    Play(GameMode::BattleRoyale, MatchResult::Win);
    Deeds::Tell(Deeds::LevelReached{4});
    // Sent now, the record would hold a single victory and overwrite the 40 that the server has.
    EXPECT_THAT(sent, IsEmpty());
    AnalyticsData::winRate.WinTotal = 40;  // it comes
    AnalyticsData::Copy.SetLoaded(true);
    RunFrames(2);
    ASSERT_EQ(sent.size(), 2u);
    // Both deeds are made up for in their order: the victory turns 40 into 41, then the new level
    // sets its own count back to 0.
    EXPECT_THAT(sent.back(), testing::HasSubstr(R"("WinTotal":41,"WinOnLevel":0)"));
}

TEST_F(AnalyticsFile, WhatHeOwnsAndDoesIsToldWithHowFarHeIs) {
    ConfigLoader::ConfigData["Start_rating_ValuesAndroid"] = "900";
    Deeds::Tell(Deeds::Killed{"Juniper", false, "Weapon_1", true, 5, 3});
    Deeds::Tell(Deeds::Died{2});
    Deeds::Tell(Deeds::Given{PrizeType::GOLD, "", 50, CurrencyLogCategory::DAILY_GIFT});
    Deeds::Tell(Deeds::Used{"First-aid_1"});
    Deeds::Tell(Deeds::Bought{"Weapon_5", 100, CurrencyType::COINS, CurrencyLogCategory::BUY_GOODS});
    Deeds::Tell(Deeds::Bought{"", 100, CurrencyType::COINS, CurrencyLogCategory::BANK});
    Deeds::Tell(Deeds::LevelReached{4});
    AnalyticsManager::EventSoftTask("DayTaskOpen", "KillEnemies", PrizeType::GEM, 5);
    AnalyticsManager::EventGetMarathonReward(2, PrizeType::GOLD, 50);
    AnalyticsManager::EventViewADSkipOrView("Close");
    EXPECT_THAT(Told(),
        ElementsAre("kills 3", "deaths 2", "ItemGet DAILY_GIFT  GOLD 0 3 0", "ItemDestroy First-aid_1 0 3 0",
            "BuyAll NONE SoftCurrency COINS 100.0", "PlayerLVLUp 4 0 0 0 0 0 0 0 0 0 0 0 900  ",
            "DayTaskOpen KillEnemies GEM 5", "GetMarafonReward 2 GOLD 50", "isShowRewardedInterstitials Close"));
}

TEST_F(AnalyticsFile, TimeIsToldByTheMinute) {
    const auto play = [](int minutes) {
        for (int i = 0; i < minutes; i++) {
            // The server's clock and the game's time are separate, so each minute has to pass on
            // both.
            GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(60);
            Run(60);
        }
        return Told();
    };
    DateManager::Instance()->Init();
    AnalyticsManager::Instance().NewGameSession();
    std::vector<std::string> told = play(4);
    // Two counts write to the log, and which one comes first within a minute doesn't matter here.
    std::ranges::sort(told);
    EXPECT_THAT(told,
        ElementsAre(
            "FirstSession 1", "FirstSession 2", "FirstSession 3", "FirstSession 4", "InGameTime 1", "InGameTime 3"));
    EXPECT_EQ(StoredSettings::Protected().Get("CrossSessionTimerState", -1), 1);
    // A new session a week later is the second one, and it is now that NewUser is told.
    GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromDays(7);
    AnalyticsManager::Instance().NewGameSession();
    EXPECT_THAT(Told(), testing::Contains("NewUser"));
    EXPECT_EQ(AnalyticsManager::GetSessionCount(), 2);
}

TEST_F(AnalyticsFile, TheFileHasAnEnd) {
    // Five mebibytes without a line break. The next event must move them whole to the old file and
    // begin a new one; left in the log, they would fail to parse in Told.
    Files::Write("analytics.log", std::string(5 << 20, 'x'));
    AnalyticsManager::Event("PrivacyAccept");
    EXPECT_THAT(Told(), ElementsAre("PrivacyAccept"));
    EXPECT_EQ(Files::Read("analytics.log.old").value_or("").size(), size_t(5 << 20));
}

TEST_F(AnalyticsFile, WhatNobodyTellsYetCanBeTold) {
    const auto last = [] {
        const std::string text = Files::Read("analytics.log").value_or("");
        // Without any event rfind gives npos, which the minimum turns into the length of the text.
        // The result is then empty, where substr alone would throw.
        return text.substr(std::min(text.size(), text.rfind("\"event\"")));
    };
    using Aids = AnalyticsAids;
    Aids::EventVip("VipUp", 2, -1, 30);
    EXPECT_EQ(last(),
        "\"event\":\"VipUp\",\"VipLVL\":2,\"CurrencyPrice\":30,\"SessionNumber\":0,\"PlayerLVL\":3,\"PlayerXPCount\":0}\n");
    Aids::EventViewADSkipOrView(AdViewCategory::FREE_CURRENCY, "Skip", {2'500'000, "EUR"});
    EXPECT_EQ(
        last(), "\"event\":\"RewardAD\",\"Playcment\":\"FreeCurrency\",\"EndMode\":\"Skip\",\"currency\":\"EUR\"}\n");
    // The revenue is given in millionths, so 2'500'000 becomes 2.5. Its line isn't the last one,
    // so the whole log is searched.
    EXPECT_THAT(Files::Read("analytics.log").value_or(""), testing::HasSubstr("\"Revenue\":2.5}"));
    Aids::EventViewADSkipOrView(AdViewCategory::SKIPPABLE, "Skip", {});
    EXPECT_EQ(last(), "\"event\":\"InterstialAD\",\"Playcment\":\"AutomaticAdvertising\",\"EndMode\":\"Skip\"}\n");
    Aids::EventViewADSkipOrView(AdViewCategory::AD_REWARDED_INTERSTITIAL, "View", {0, "USD"});
    EXPECT_THAT(
        last(), testing::StartsWith("\"event\":\"RewardedInterstitials\",\"Playcment\":\"RewardedInterstitials\""));
    // This category has no name to be told by, and asking for one throws instead of writing a
    // line.
    EXPECT_THROW(Aids::EventViewAds(AdViewCategory::DUBLICATE_REWARD_IN_PRIZE), std::out_of_range);
    AnalitycSkip::AnalyticTestClosed();
    EXPECT_EQ(last(), "\"event\":\"Closed_Application\"}\n");
}

// What screens tell by themselves.
TEST(Analytics, EachEventHasALineOnItsPage) {
    // Finds only calls whose first argument is a whole word in quotes; names held in variables are
    // passed over.
    static const std::regex call(R"re(AnalyticsManager::Event\w*\("(\w+)")re");
    int found = 0;
    for (const CodeFile& file : ReadCode({"Scripts"})) {
        if (file.path.parent_path().filename() == "Unused") continue;
        for (const std::string& statement : file.statements) {
            std::smatch event;
            if (!std::regex_search(statement, event, call)) continue;
            const std::string name = event[1];
            const bool isKnown = std::ranges::any_of(Page(), [&](const Known& known) {
                // Some names get their number only when they are told: "StartMatch_" fits its
                // pattern once a digit is added.
                return std::regex_match(name, known.name) || std::regex_match(name + "1", known.name);
            });
            // These two are not names of events but how a view ended or began, like the "Close"
            // given to EventViewADSkipOrView above.
            EXPECT_TRUE(isKnown || name == "Show" || name == "Close")
                << file.path << " tells " << name << ", which Docs/analytics.md doesn't know";
            found++;
        }
    }
    // Had the search stopped finding calls, the loop would have nothing to object to and the test
    // would pass without checking anything.
    EXPECT_GT(found, 10);
}
