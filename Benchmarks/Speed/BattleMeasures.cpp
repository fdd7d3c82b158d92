/*
 * Measures a whole battle: the work of its frames without drawing, its pictures at the lowest and
 * highest quality, and the memory that is left behind. Each measure builds its own harbor through
 * OpenHarbor, directly or by way of BeginFight, and clears the scenes with Close, so that none
 * runs in the remains of another. Time goes on only through frames run by hand, which makes the
 * preparation the same number of steps on any machine.
 */
#include <malloc.h>

#include "Battle.h"
#include "BattleController.h"
#include "BotPanel.h"
#include "ConfigLoader.h"
#include "Engine/Data/GameData.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Physics/MeshCollider.h"
#include "Engine/Program/Window.h"
#include "Engine/Time/Frame.h"
#include "GameMode.h"
#include "Life.h"
#include "Measure.h"
#include "NetworkController.h"
#include "PlayerManager_2.h"
#include "QualityEffectsController.h"

namespace {
    void Run(int frames) {
        for (int i = 0; i < frames; i++) Frame::Run(1 / 60.0);
    }

    // The harbor with its player. His weapon shoots in each frame.
    Ref<BotPanel> OpenHarbor() {
        // The player's Rapid of 0.01 seconds is shorter than a frame of 1/60, about 0.017, so a
        // shot is due in each frame. His clip of 99999 outlasts the 11,000 frames for which the
        // memory measure holds the trigger.
        GameData::Load(R"({
            "PlayerGuns":{
                "Weapon_20":{"Slot":"3","Damage":"0","Distance":"15","Rapid":"0.08","AmmoClip":"30","AmmoMax":"120",
                    "model":"submachine-gun","kind":"Gun","reload":"1"},
                "Weapon_1":{"Slot":"1","Damage":"1","Distance":"90","Rapid":"0.01","AmmoClip":"99999",
                    "AmmoMax":"99999","AmmoAtStart":"99999","model":"pistol","kind":"Gun","Currency":"FREE"}},
            "Bots":{
                "Rattle":{"Health":"60","Spread":"0.5","Power":"1","StrafeSpeed":"0.2","ShootDistance":"12",
                    "Weapon":"Weapon_20","Type":"gunner","Waves":"1","model":"stoker"}},
            "Suits":{"Suits0":{"Name":"drifter"}}})");
        ConfigLoader::ConfigData = {
            {"StartXPAndroid", "100"},
            {"CharacterSpeedCoeff", "1"},
            {"ConnectSecondsAndroid", "0"},
            {"Max_arena_respawnsAndroid", "2"},
        };
        Battle::Begin(GameMode::Arena);
        const Ref<SceneObject> map = SceneObject::Make("Map");
        map->Add<::Model>()->SetPath("harbor");
        map->Add<MeshCollider>();
        map->Add<Surroundings>()->map = "harbor";
        const Ref<BotPanel> panel = SceneObject::Make("Battle")->Add<BotPanel>();
        panel->Object()->Add<NetworkController>();
        return panel;
    }
    void Close() {
        Scenes::Clear(DestructionCause::Play);
        Frame::Run(0);
    }

    // The player on the quay and 15 bots who hunt him, all that they can be: half of them shoot in each frame.
    void BeginFight() {
        const Ref<BotPanel> panel = OpenHarbor();
        panel->Object()->Add<BattleController>();
        // 3600 frames are one minute of the game; another 20 seconds follow once the bots hunt the
        // player.
        Run(60 * 60);
        Life::Mine().body->SetPosition({0, 2.3f, 49});
        panel->HuntThePlayer();
        Run(20 * 60);
        // With fewer bots the frames would be cheaper and the result not comparable, so the log
        // tells of it; the measure still goes on.
        if (panel->AllBots().size() != 15)
            Log::Error("Only " + std::to_string(panel->AllBots().size()) + " bots fight");
    }

    const Measure fight("16 characters in a fight, without drawing", [] {
        // The fight is prepared outside of Measure::Work, so loading and the first 80 seconds
        // aren't part of the result.
        BeginFight();
        const auto result = Measure::Work(7.5, [] { Run(10); });
        Close();
        return result;
    });

    Measure::Result DrawFight(QualityLevel level, const Measure::PictureGoals& goals) {
        // The window stays open after a measure, and the next one draws into the same.
        if (!Window::IsOpen()) Window::Open("Speed", 1280, 720);
        Window::LimitPictures(0.001);
        QualityEffectsController::SetLevel(level);
        BeginFight();
        Copy("Interface/battle");
        const Measure::Result result = Measure::Pictures(goals);
        Close();
        return result;
    }
    const Measure least("16 characters in a fight at the lowest quality", [] {
        return DrawFight(QualityLevel::Low, {1.3, 7.5});
    });
    const Measure most("16 characters in a fight at the highest quality", [] {
        return DrawFight(QualityLevel::VeryHight, {1.4, 8.5});
    });

    // Nothing of a battle stays when it is over for those who fought it.
    void ShootAndKill(const Ref<BotPanel>& panel, int shots, int deaths) {
        constexpr int together = 20;
        PlayerManager_2::Mine()->trigger.Hold(true);
        Run(shots);
        PlayerManager_2::Mine()->trigger.Hold(false);
        // Bots come and die in groups of 20, so 1,000 deaths take 50 rounds and no more than 20
        // are alive at once. The number of deaths should be a multiple of 20, as a last group is
        // spawned in full.
        for (int i = 0; i < deaths; i += together) {
            for (int bot = 0; bot < together; bot++) {
                const auto record = std::make_shared<VirtualPlayer>();
                record->Id = "Rattle#0";
                panel->SpawnBot(record);
            }
            Run(2);
            while (!panel->AllBots().empty()) panel->AllBots()[0]->GetDamage(1000, "Weapon_1");
            // Six seconds of the game in coarse steps give what the dead leave behind time to end
            // before the next group.
            for (int frame = 0; frame < 60; frame++) Frame::Run(0.1);
        }
    }
    const Measure memory("memory after 10,000 shots and 1,000 deaths", [] {
        const Ref<BotPanel> panel = OpenHarbor();
        // A first, smaller round loads models and fills caches, which would otherwise look like
        // memory that each battle leaves behind.
        ShootAndKill(panel, 1000, 100);  // what is loaded once
        const size_t before = mallinfo2().uordblks;
        ShootAndKill(panel, 10000, 1000);
        // Both are converted before the subtraction: as unsigned numbers, a use that has shrunk
        // would wrap round to a huge one.
        const double more = double(mallinfo2().uordblks) - double(before);
        Close();
        return Measure::AtMost(1, more / 1e6, "MB more");
    });
}
