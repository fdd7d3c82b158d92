#include "BattleController.h"
#include "BotPanel.h"
#include "ConfigLoader.h"
#include "Engine/Data/GameData.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Physics/MeshCollider.h"
#include "Engine/Time/Frame.h"
#include "GlobalVariables.h"
#include "Measure.h"
#include "ModeController.h"
#include "NetworkController.h"

namespace {
    // The harbor, with the player on the quay and 15 bots who hunt him, all that they can be: half of them shoot in each frame.
    double FightFor16() {
        GameData::Load(
            R"({"PlayerGuns":{"Weapon_20":{"Slot":"3","Damage":"0","Distance":"15","Rapid":"0.08","AmmoClip":"30","AmmoMax":"120","model":"submachine-gun","kind":"Gun","reload":"1"}},
            "Bots":{"Rattle":{"Health":"60","Spread":"0.5","Power":"1","StrafeSpeed":"0.2","ShootDistance":"12","Weapon":"Weapon_20","Type":"gunner","Waves":"1","model":"stoker"}},
            "Suits":{"Suits0":{"Name":"drifter"}}})");
        ConfigLoader::ConfigData = {{"StartXPAndroid", "100"}, {"CharacterSpeedCoeff", "1"}, {"ConnectSecondsAndroid", "0"}, {"Max_arena_respawnsAndroid", "2"}};
        ModeController::SetModeGame(int(GameMode::Arena));
        const Ref<SceneObject> map = SceneObject::Make("Map");
        map->Add<::Model>()->SetPath("harbor");
        map->Add<MeshCollider>();
        map->Add<Surroundings>()->map = "harbor";
        const Ref<BotPanel> panel = SceneObject::Make("Battle")->Add<BotPanel>();
        panel->Object()->Add<NetworkController>();
        panel->Object()->Add<BattleController>();
        for (int i = 0; i < 60 * 60; i++) Frame::Run(1 / 60.0);
        GlobalVariables::myPlayer->SetPosition({0, 2.3f, 49});
        panel->HuntThePlayer();
        for (int i = 0; i < 20 * 60; i++) Frame::Run(1 / 60.0);
        if (panel->AllBots().size() != 15) Log::Error("Only " + std::to_string(panel->AllBots().size()) + " bots fight");
        const double time = Measure::MedianOf([] {
            for (int i = 0; i < 60; i++) Frame::Run(1 / 60.0);
        });
        Scenes::Clear(DestructionCause::Play);
        Frame::Run(0);
        return time / 60 / 1000;
    }
    const Measure fight("16 characters in a fight, without drawing", [] { return Measure::AtMost(1.5, FightFor16(), "ms a frame"); });
}
