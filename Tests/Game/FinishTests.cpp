#include "GameWorld.h"
#include "QBRgarageManager.h"
#include "RewardCalculator.h"
#include "UserData.h"

struct Finish : LoggedInWorld {
    Finish() {
        BattleResults::LastGameMode = GameMode::Arena;
        ConfigLoader::ConfigData = {{"MinExp-2Android", "5"}, {"MaxExp-2WinAndroid", "50"}, {"RewardCoefExp-2WinAndroid", "2"}, {"RewardCoefCoins-2WinAndroid", "4"},
            {"MinCoins-2Android", "3"}, {"MinExp-2LoseAndroid", "0"}, {"MaxExp-2LoseAndroid", "50"}, {"RewardCoefExp-2LoseAndroid", "3"}, {"RewardCoefCoins-2LoseAndroid", "0.5"}};
    }
};

TEST_F(Finish, PointsGiveExperienceAndThatGivesCoins) {
    struct Case {
        MatchResult result;
        int points, experience, coins;
    };
    for (const Case& one : {Case{MatchResult::Win, 35, 18, 5}, {MatchResult::Win, 0, 5, 3}, {MatchResult::Win, 400, 50, 13}, {MatchResult::Lose, 10, 4, 8}, {MatchResult::Lose, 0, 0, 3}}) {
        EXPECT_EQ(RewardCalculator::GetTotalExp(one.result, one.points), one.experience) << one.points;
        EXPECT_EQ(RewardCalculator::GetTotalCoins(one.result, one.points), one.coins) << one.points;
    }
}

TEST_F(Finish, GivesTheRewardOnceAndLetsTheGarageShowIt) {
    UserData::Coins = 100;
    BattleResults::MatchResult = MatchResult::Win;
    BattleResults::TotalExp = 35;
    Copy("UI/Battle/Finish/Classic");
    Run(2);
    EXPECT_EQ(UserData::Coins, 105);
    EXPECT_EQ(UserData::Score, 18);
    EXPECT_EQ(QBRgarageManager::CoinsToVisualAdd, 5);
}
