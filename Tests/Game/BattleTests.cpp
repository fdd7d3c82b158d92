/*
 * Fights one battle after another on a map of two objects, leaves each in another way and checks
 * that the garage is reached in the same state: no battle, no mode, time at its usual speed. All
 * rounds share one world, so what one leaves behind would meet the next.
 */
#include "Battle.h"

#include "BattleController.h"
#include "Engine/Data/GameData.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "GarageActions.h"
#include "LevelLoader.h"
#include "Maps.h"
#include "ModeController.h"
#include "PauseController.h"

TEST_F(GameWorld, EveryWayOutOfABattleLeavesTheSameGarage) {
    for (const char* const scene : {"GaragePlayer", "FinishBattle"})
        Write(std::string("Scenes/") + scene + ".xml", "<scene/>");
    Write("Scenes/Pit.xml", R"(<scene><object name="Battle"><PauseController/><BattleController/></object></scene>)");
    GameData::Load(R"({"Maps":{"Pit":{"Modes":"-2"}}})");
    Maps::GetMaps();
    const auto arrives = [](const char* scene) { return RunUntil([&] { return Scenes::Active().Name() == scene; }); };
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"he leaves", [] { Battle::Leave(); }},
        {"he can't stay", [] { Battle::Leave("The line is gone."); }},
        {"it ends", [] { BattleController::GetController()->ForceCompleteMatch(); }},
        {"something else leads home", [] {}},
    };
    for (const auto& [way, go] : ways) {
        SCOPED_TRACE(way);
        Battle::Enter(GameMode::Arena, "Pit");
        ASSERT_TRUE(arrives("Pit"));
        RunFrames(2);
        EXPECT_TRUE(ModeController::IsInBattle);
        // Pausing gives the last check its worth: the time scale has to be 1 again though nothing
        // here resumes the game.
        PauseController::Instance->Pause();
        go();
        RunFrames(5);
        GarageActions::Add(
            [] { EXPECT_FALSE(ModeController::IsInBattle) << "what waits for the garage comes after the battle"; });
        // For the way that does nothing, this load is all that leads home.
        LevelLoader::LoadLevel("GaragePlayer");
        ASSERT_TRUE(arrives("GaragePlayer"));
        EXPECT_FALSE(ModeController::IsInBattle);
        EXPECT_EQ(ModeController::Mode, GameMode::None);
        EXPECT_EQ(Time::Scale(), 1);
    }
}
