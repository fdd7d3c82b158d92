#include "BaseMatchController.h"
#include "BattleKeys.h"
#include "BossFight.h"
#include "Drone.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "GlobalVariables.h"
#include "HamsterInvasionController.h"
#include "Hostage.h"
#include "PlayerManager_2.h"
#include "RelayController.h"
#include "Tools/Panels/PanelTables.h"

using Director = HamsterInvasionController;

// The story on its own map, with the tables and settings of the game.
struct Story : LoggedInWorld {
    Ref<Director> director;

    Story() {
        LoadPanelTables();
        Random::Seed(1);
        RelayController::StartOfflineGameOn("Story1", int(GameMode::HamsterInvasion));
        Run(2);
        Scenes::FindFirst<Cutscene>()->Skip();
        RunFrames(3);
        director = Director::instance;
    }
    Ref<SavePeople> Mission(size_t i) const { return director->Missions().at(i); }
    // As if the last one had just been shot down.
    static void ClearOfDrones(const Ref<SavePeople>& mission) {
        mission->killedDrones = int(mission->Drones().size());
        mission->CheckMission();
    }
    static void TakeEverybody(const Ref<SavePeople>& mission) {
        Director::allKidnapped += int(mission->Hostages().size()) - mission->kidnappedPeople;
        mission->kidnappedPeople = int(mission->Hostages().size());
        mission->CheckMission();
    }
    static void KillPlayer() { PlayerManager_2::Mine()->GetDamage(1000, 0, ""); }
};

TEST_F(Story, GivesACardForWhoeverIsSaved) {
    ASSERT_EQ(Scenes::Active().Name(), "Mission1");
    const Ref<SavePeople> street = Mission(0);
    ASSERT_EQ(Director::currentMission, street);
    street->kidnappedPeople = 1;
    ClearOfDrones(street);
    EXPECT_EQ(street->state, SavePeople::State::WIN);
    EXPECT_EQ(Director::allSaved, int(street->Hostages().size()) - 1);
    EXPECT_EQ(Director::allCards, 1);
    EXPECT_EQ(Director::Fight()->cards, 1);
    EXPECT_FALSE(Director::currentMission);

    ClearOfDrones(street);
    director->TriggerStartMission(0);  // he comes back to it
    EXPECT_EQ(Director::allCards, 1);
    EXPECT_FALSE(Director::currentMission);
}

TEST_F(Story, GivesNothingForWhoeverIsLost) {
    const Ref<SavePeople> street = Mission(0), roof = Mission(1);
    TakeEverybody(street);
    EXPECT_EQ(street->state, SavePeople::State::FAIL);
    director->TriggerStartMission(1);
    EXPECT_EQ(Director::currentMission, roof);
    director->TriggerStartBossFight();  // he leaves them behind
    EXPECT_EQ(roof->state, SavePeople::State::FAIL);
    EXPECT_EQ(Director::allKidnapped, int(street->Hostages().size() + roof->Hostages().size()));
    Run(1);
    EXPECT_TRUE(Director::HasFightBegun());
    EXPECT_EQ(Director::allCards + Director::allSaved, 0);
}

// All drones go with him, and that is no rescue. Nothing changes it any more, and nobody offers him to come back.
TEST_F(Story, EndsWithThePlayer) {
    int ends = 0, offers = 0;
    Events::OnMatchCompleted.Add([&] { ends++; });
    BaseMatchController::onRespawn.Add([&](int) { offers++; });
    Run(3);  // nothing hurts him before
    KillPlayer();
    EXPECT_EQ(Mission(0)->state, SavePeople::State::FAIL);
    Director::Fight()->EndFight();
    Run(8);
    EXPECT_EQ(BattleResults::MatchResult, MatchResult::Lose);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(offers + Director::allCards + Director::allSaved, 0);
    EXPECT_EQ(Scenes::Active().Name(), "FinishBattle");
}

TEST_F(Story, IsWonWithTheBoss) {
    int ends = 0;
    Events::OnMatchCompleted.Add([&] { ends++; });
    Run(3);
    director->TriggerStartBossFight();
    Run(1);
    Director::Fight()->EndFight();
    KillPlayer();
    EXPECT_FALSE(GlobalVariables::isDead);
    Run(20);  // with the last scene
    EXPECT_EQ(BattleResults::MatchResult, MatchResult::Win);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(BattleResults::Map, "Story1");
}
