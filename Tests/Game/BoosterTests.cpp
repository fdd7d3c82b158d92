/*
 * Checks the booster that adds experience and coins to what a battle pays for as long as it runs.
 * Its time is measured by the server's clock, which the tests move by setting
 * GetServerDateTime::dtm, and is kept in the settings of the account. The first two tests check
 * payment and restarts, the others the sign, window and note in the garage.
 */
#include <gmock/gmock.h>

#include "BattleResults.h"
#include "Deeds.h"
#include "Engine/Interface/Touches.h"
#include "GameWorld.h"
#include "KorBaff.h"
#include "KorBaffPanel.h"
#include "MainScreenController.h"
#include "MarathonPosition.h"
#include "MenuController.h"
#include "ObjectTrees.h"
#include "QBRgarageManager.h"
#include "UserData.h"

using BoosterOfKorness::KorBaff;

struct Booster : LoggedInWorld {
    Booster() {
        // With these a payment of 3 experience and 10 coins becomes 3 + 2 = 5 and 10 + 5 = 15.
        ConfigLoader::ConfigData["BoosterOfKornessGoldAndroid"] = "5";
        ConfigLoader::ConfigData["BoosterOfKornessExpAndroid"] = "2";
        StoredSettings::OpenAccount("anna");
    }
    // Moves only the clock, in either direction; no frame runs, so anything on the screen changes
    // later.
    static void Wait(double minutes) {
        GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(60 * minutes);
    }
    static std::pair<int, int> Paid(int experience, int coins) {
        // Reward and Boost stay between payments. They are cleared here so that each call counts
        // as a battle of its own.
        BattleResults::Reward = BattleResults::Boost = {};
        BattleResults::Pay({experience, coins});
        return {BattleResults::Reward.Experience, BattleResults::Reward.Coins};
    }
};

TEST_F(Booster, AddsToWhatPaysForHalfAnHourOfTheServersClock) {
    EXPECT_EQ(Paid(3, 10), std::pair(3, 10));
    KorBaff::Instance().ActivateBooster(30);
    EXPECT_EQ(Paid(3, 10), std::pair(5, 15));
    EXPECT_EQ(Paid(0, 0), std::pair(0, 0)) << "what pays nothing stays so";
    EXPECT_EQ(UserData::Coins, 10 + 15) << "he has it";

    // Does what a new start of the game does: reads the account's settings again, sets the booster
    // up from them and returns the minutes left.
    const auto restart = [](const std::string& account) {
        StoredSettings::OpenAccount(account);
        StoredSettings::Reload();
        KorBaff::Instance().Init();
        return KorBaff::Instance().TimeLeft().TotalSeconds() / 60;
    };
    Wait(10);
    EXPECT_EQ(restart("anna"), 20);
    EXPECT_EQ(restart("at a friend's"), 0);
    EXPECT_EQ(restart("anna"), 20);
    Wait(-24 * 60);
    EXPECT_EQ(restart("anna"), 0) << "a clock that was set back doesn't make it last for days";
    // With the 10 minutes before, the clock now stands exactly 30 minutes after the start, so the
    // time is up.
    Wait(24 * 60 + 20);
    EXPECT_EQ(restart("anna"), 0);
    EXPECT_EQ(Paid(3, 10), std::pair(3, 10));
    // A stored time that can't be read counts as no booster.
    StoredSettings::Account().Set(KorBaff::BOOSTER_OF_KORNESS, R"({"lg":30,"ts":"noon"})");
    EXPECT_EQ(restart("anna"), 0);
}

TEST_F(Booster, TakesNothingBackWhenItEndsBetweenTwoWaves) {
    KorBaff::Instance().ActivateBooster(30);
    EXPECT_EQ(Paid(3, 10), std::pair(5, 15));
    Wait(31);
    // Pay gets the total of the battle so far. What the first wave added is kept, so 6 + 2 = 8 and
    // 20 + 5 = 25, but the second wave adds nothing more.
    BattleResults::Pay({6, 20});
    EXPECT_EQ(BattleResults::Reward.Experience, 8);
    EXPECT_EQ(BattleResults::Reward.Coins, 25);
}

TEST_F(Booster, IsSeenInTheGarageWhileItRuns) {
    UserData::Name = "Anna";
    QBRgarageManager::SetNameEntered(true);
    Scenes::Load("GaragePlayer");
    RunFrames(5);
    const auto isShown = [] { return Scenes::Find("fair wind") && Scenes::Find("fair wind")->IsActive(); };
    EXPECT_FALSE(isShown());
    for (int i = 0; i < 2; i++) {  // also on the next day
        // Nothing here calls ActivateBooster: setting the marathon position starts it, and the
        // sign is there without a frame in between.
        SoftTasks::MarathonPosition::Set({1, GetServerDateTime::dtm, {}});
        ASSERT_TRUE(isShown());
        EXPECT_EQ(Scenes::Find("fair wind left")->Get<Label>()->Text(), "0:30:00");
        Touches::Click(*Scenes::Find("fair wind"));
        RunFrames(2);
        const Ref<KorBaffPanel> window = Scenes::FindFirst<KorBaffPanel>();
        ASSERT_TRUE(window);
        const Ref<SceneObject> text = ObjectTrees::FindTransform(window->Object(), "text");
        EXPECT_THAT(text->Get<Label>()->Text(), testing::HasSubstr("]00:30:00["));
        Wait(31);
        Run(2);
        EXPECT_FALSE(isShown());
        EXPECT_FALSE(MenuController::IsAnyOpened()) << "its window goes with it";
    }
}

TEST_F(Booster, SaysWhatItIsGoodForOnlyForAMoment) {
    UserData::Name = "Anna";
    QBRgarageManager::SetNameEntered(true);
    Scenes::Load("GaragePlayer");
    RunFrames(5);
    const auto says = [] { return Scenes::Find("fair wind note") && Scenes::Find("fair wind note")->IsActive(); };
    KorBaff::Instance().ActivateBooster(30);
    Deeds::Tell(Deeds::MarathonPrizeTaken{1});
    ASSERT_TRUE(RunUntil(says));
    // Leaving the garage while the note is shown, and coming back, must not make it stay for good.
    MainScreenController::SwitchToCraft();
    Run(1);
    MainScreenController::SwitchToGarage();
    Run(8);
    EXPECT_FALSE(says());
}
