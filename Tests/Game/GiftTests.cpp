/*
 * Plays the daily gifts through whole starts of the game and compares what the player owns with a
 * tally kept beside it. The first fixture sets the clock of the services, enters the garage under
 * a name, reads the week of prizes and notes what he owns at the beginning. A test then moves the
 * clock, enters again, reads the open window and raises the tally before it compares. The last
 * test works on one component with a configuration of its own and counts coins.
 */
#include "ConfigurationValues.h"
#include "Dal/DAL/Api/ProgressAPI.h"
#include "Engine/Interface/TextInput.h"
#include "ItemKind.h"
#include "LevelAids.h"
#include "MarathonPosition.h"
#include "MenuController.h"
#include "MenuType.h"
#include "PromoDailyGifts.h"
#include "QbrEnterName.h"
#include "StartedGame.h"

// Somebody who comes on other days, by the clock of the services.
struct Gifts : StartedGame {
    using Belongings = std::map<std::pair<PrizeType, std::string>, int>;
    std::vector<PromoDailyGifts::DailyPrize> week;
    Belongings expected;

    Gifts() {
        SetClock("2030-03-01 10:00:00");
        EnterGarage();
        Scenes::FindFirst<TextInput>()->SetValue("Anna");
        Scenes::FindFirst<QbrEnterName>()->OnChangeNameClick();
        // The week must be read before Owned is asked, which looks up only the prizes that the
        // week names.
        Json::Read(ConfigurationValues::GetConfigurationStringByPlatform(PromoDailyGifts::JELASTIC_CONFIG), week);
        expected = Owned();
    }
    // An ASSERT leaves only this function, so a test goes on after a clock that wasn't set, though
    // it counts as failed.
    void SetClock(const std::string& time) const {
        const Http::Request request = Http::Post(services.root + "control/time", {{"time", time}});
        ASSERT_TRUE(RunUntil([&] { return request->IsDone(); }));
        ASSERT_EQ(request->Status(), 200) << request->Body();
    }
    Belongings Owned() const {
        Belongings all;
        for (const PromoDailyGifts::DailyPrize& day : week)
            for (const Prize& prize : day.prizes) {
                const ItemKind& kind = ItemKind::Of(prize.type);
                // A prize that occurs on several days has one entry here with its whole amount, so
                // writing it again changes nothing. Kinds without an amount of their own are read
                // as a balance.
                all[{prize.type, prize.prizeId}] =
                    kind.amount ? kind.amount(prize.prizeId) : Currency::Get(prize.type)->GetUserBalance();
            }
        return all;
    }
    void Expect(int gift) {
        // Gifts count from 1 and the week from 0, so gift 7 is week[6]; at() throws beyond the
        // end.
        for (const Prize& prize : week.at(size_t(gift - 1)).prizes)
            expected[{prize.type, prize.prizeId}] += prize.count;
    }
    // Empty when nothing is open, the text of the gift when its window comes first, and otherwise
    // the panel's name, so that a test can tell no window from a wrong one.
    static std::string Greeting() {
        const auto& menus = MenuController::Instance->GetOpenedMenus();
        if (menus.empty()) return "";
        const Ref<MenuBase>& menu = *menus.begin();
        const bool isGift = menu->Type() == MenuType::OfferPackDetails;
        return isGift ? menu->Params().At<std::string>(1) : menu->Type().Panel();
    }
    // The window that receives him.
    static std::string Enter() {
        KillGame();
        EnterGarage();
        Run(2);
        return Greeting();
    }
};

TEST_F(Gifts, ComeOnceADayInTurn) {
    constexpr int none = 0;
    const struct {
        const char* time;
        // The number goes by visits and not by dates: gift 3 comes on the 9th after gift 2 on the
        // 2nd. Once the clock has been seen at the 5th, the 6th is a new day although it lies
        // before the 9th.
        int gift;
    } starts[] = {
        {"03-01 11:00:00", 1},
        {"03-01 23:59:00", none},
        {"03-02 00:01:00", 2},
        {"03-02 20:00:00", none},
        {"03-09 08:00:00", 3},     // a week left out
        {"03-05 08:00:00", none},  // the clock was set back
        {"03-05 20:00:00", none},
        {"03-06 08:00:00", 4},
        {"03-07 08:00:00", 5},
        {"03-08 08:00:00", 6},
        {"03-09 08:00:00", 7},
        {"03-10 08:00:00", 1},
    };
    Run(4);
    EXPECT_EQ(Greeting(), "Panel_News") << "his very first visit has a welcome, and no gift yet";
    for (const auto& [time, gift] : starts) {
        SCOPED_TRACE(time);
        SetClock(std::string("2030-") + time);
        EXPECT_EQ(Enter(), gift ? "Gift " + std::to_string(gift) + " of 7" : "");
        if (gift) Expect(gift);
        EXPECT_EQ(Owned(), expected);
    }
}

TEST_F(Gifts, ComeAtMidnightToWhoeverIsInTheGarage) {
    SetClock("2030-03-01 23:50:00");
    ASSERT_EQ(Enter(), "Gift 1 of 7");
    MenuController::Instance->CloseAll();
    Run(2);
    SoftTasks::MarathonPosition::Set({1, GetServerDateTime::dtm, {}});
    EXPECT_FALSE(IsShown("prize waits"));
    // 600 seconds after 23:50 is the next day. Only the game's own time is moved, and he stays in
    // the garage without a new start.
    GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(600);
    EXPECT_TRUE(RunUntil([] { return Greeting() == "Gift 2 of 7"; })) << Greeting();
    EXPECT_TRUE(IsShown("prize waits"));
}

TEST_F(Gifts, AreNeitherLostNorDoubledOnABadDay) {
    const std::string get = DAL::Legacy::PromoDailyGiftsAPI::Position.get;
    const std::string set = DAL::Legacy::PromoDailyGiftsAPI::Position.set;
    const std::pair<const char*, std::function<void()>> days[] = {
        {"nobody says where he was",
            [&] {
                for (const char* const fault : {"500", "nonsense", "cut"}) Fault(std::string(fault) + " " + get);
                Enter();
            }},
        {"the server doesn't take it",
            [&] {
                Fault("500 " + set + " 1000");
                Enter();
            }},
        {"there is no network for a while",
            [&] {
                Options::Read({"--set", "Network=0"});
                EXPECT_EQ(Enter(), "");
                EXPECT_EQ(Owned(), expected);
                Options::Read({"--set", "Network=1"});
            }},
    };
    // gift is the day of April as well as the number of the gift: the second case plays on
    // 2030-04-02 and waits for Gift 2 of 7.
    for (int gift = 1; const auto& [name, begin] : days) {
        SCOPED_TRACE(name);
        SetClock("2030-04-0" + std::to_string(gift) + " 10:00:00");
        begin();
        EXPECT_TRUE(RunUntil([&] { return Greeting() == "Gift " + std::to_string(gift) + " of 7"; })) << Greeting();
        Expect(gift++);
        EXPECT_EQ(Owned(), expected);
        EXPECT_EQ(Enter().find("Gift"), std::string::npos) << "killed before the server had heard of it";
        EXPECT_EQ(Owned(), expected);
    }
}

TEST_F(Gifts, BeginNoNewVisitForWhoeverComesBackFromPaintingUnlessItIsANewDay) {
    SetClock("2030-03-01 11:00:00");
    ASSERT_EQ(Enter(), "Gift 1 of 7");
    MenuController::Instance->CloseAll();
    Run(2);
    const Ref<SceneObject> garage = Scenes::Find("PanelMain");
    // 11:00 and 1 hour is still the same day; 13 hours more make 01:00 on the 2nd.
    for (const auto& [hours, greeting] : {std::pair{1, ""}, {13, "Gift 2 of 7"}}) {
        garage->SetActive(false);
        GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(hours * 3600);
        Run(2);
        garage->SetActive(true);
        Run(3);
        EXPECT_EQ(Greeting(), greeting) << hours;
    }
}

// What the configuration can say beside that.
struct GiftsOfAShortWeek : LoggedInWorld {};
TEST_F(GiftsOfAShortWeek, EndAndBeginAnewWhenTheyWereSwitchedOff) {
    // They don't begin anew by themselves
    const Ref<PromoDailyGifts> gifts = SceneObject::Make("Gifts")->Add<PromoDailyGifts>();
    // Day 0 brings 5 coins and day 3 brings 7, though 3 is listed first. The entry with a word for
    // its index and the one without prizes take no turn.
    ConfigLoader::ConfigData["PromoDailyGiftsConfigAndroid"] =
        R"([{"dayIndex": 3, "prizes": [{"type": 3, "count": 7}]}, {"dayIndex": "one"}, {"dayIndex": 2},
        {"dayIndex": 0, "prizes": [{"type": 17, "count": 1}, {"type": 3, "count": 5}]}])";
    // Goes one day on and initializes twice, so a gift given twice on one day would show as 10
    // instead of 5.
    const auto bring = [&](const char* isOn) {
        GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromDays(1);
        ConfigLoader::ConfigData["PromoDailyGiftsAndroid"] = isOn;
        const int before = Currency::Coins->GetUserBalance();
        gifts->Initialize();
        gifts->Initialize();
        return Currency::Coins->GetUserBalance() - before;
    };
    EXPECT_EQ(bring("1"), 5);
    EXPECT_EQ(bring("1"), 7) << "days that nobody can read are left out";
    EXPECT_EQ(bring("1"), 0);
    EXPECT_EQ(bring("0"), 0);
    EXPECT_EQ(bring("1"), 5);
    EXPECT_FALSE(TakeErrors().empty());

    ConfigLoader::ConfigData["PromoDailyGiftsConfigAndroid"] =
        LevelAids::GeneratePrizesJson({{1, {{PrizeType::GOLD, "", "", 9}}}});
    EXPECT_EQ(bring("0"), 0);
    EXPECT_EQ(bring("1"), 9);
}
