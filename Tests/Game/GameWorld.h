#pragma once
#include <thread>

#include "Ammo.h"
#include "ConfigLoader.h"
#include "Dal/DAL/Settings.h"
#include "Dal/Marrow/Legacy/Catalogs/DbCatalog.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Program/Options.h"
#include "GetServerDateTime.h"
#include "PostponeController.h"
#include "ServerCopy.h"
#include "SingletonComponent.h"
#include "Tests/World.h"
#include "TransferController.h"

// A world with the game in it. The server's clock stands at noon.
struct GameWorld : World {
    GameWorld() { GetServerDateTime::dtm = *DateTime::Of(2024, 3, 5, 12); }
    // The game's time runs many times as fast as that of whoever answers.
    static bool RunUntil(const std::function<bool()>& condition) {
        using namespace std::chrono;
        constexpr auto patience = 60s;  // counts only when something is broken
        for (const auto end = steady_clock::now() + patience; !condition() && steady_clock::now() < end;) {
            std::this_thread::sleep_for(1ms);
            Frame::Run(0.05);
        }
        return condition();
    }
};

// A player who is logged in and owns nothing yet, at a server that nobody hears.
struct LoggedInWorld : GameWorld {
    LoggedInWorld() {
        Options::Read({"--set", "Network=1"});
        DAL::Settings::SetWebHost("http://localhost/");
        DAL::Settings::Token = "token";
        ServerCopy::PretendLoaded();
        Marrow::Legacy::Catalogs::DbCatalog::InitCatalogs();
    }
    static void SetRounds(const std::string& weapon, int inClip, int inPocket) {
        Ammo::clipCounts[weapon] = inClip;
        Ammo::ammoCounts[weapon] = inPocket;
    }
};
