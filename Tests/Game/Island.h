/*
 * Puts three players into one battle royale, two of them as bare clients of a lobby in this
 * process. RoyaleMatch comes first: it fills the settings, begins the mode and writes the scene
 * that Island then loads. Island joins the players in a room and moves the match on to the
 * fighting. Deaths of the others arrive as properties of the room, while one's own goes through
 * Life and Events.
 */
#pragma once
#include "Battle.h"
#include "BattleController.h"
#include "BattleRoyaleController.h"
#include "Engine/Rooms/Arguments.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "Life.h"
#include "Tests/RoomGame.h"

// The rows aren't sorted by percent, so a reader that counts on their order fails here.
inline const char* const stages =
    R"([{"percent":100,"reward":60},{"percent":0,"reward":2},{"percent":25,"reward":5},{"percent":50,"reward":10},
    {"percent":80,"reward":18},{"percent":87,"reward":30}])";

// Anna, Ben and this machine's player have landed. The others say only what a test lets them say.
struct Island {
    // Its clock runs 1000 ahead of this machine's, so a time of the room and a local one differ
    // plainly. The games below are built with the lobby, so it must be declared before them.
    Lobby lobby{[] { return Time::Real() + 1000; }};
    RoomGame anna{lobby, "1"}, ben{lobby, "2"}, me{lobby, "3", RoomGame::OfThisMachine};
    Ref<BattleRoyaleController> match;
    std::vector<std::string> annaHeard;

    Island() {
        Life::Mine().isOver = false;
        anna.client->CreateRoom({.name = "island", .properties = {{"Mode", 7}}});
        ben.client->JoinRoom("island");
        Relay::JoinRoom("island");
        for (const RoomGame* const game : {&anna, &ben}) game->client->SetMyProperties({{"InBattle", true}});
        // Begun before the scene loads, so that calls sent while loading are heard too.
        anna.HearCalls(annaHeard);
        Scenes::Load("Field");
        World::RunFrames(5);
        match = BattleRoyaleController::instance;
        BattleRoyaleTimer::onPlan();
        // Written straight into the match, which skips the states that would lead here.
        match->startPlayerState = BattleRoyaleController::StartPlayerState::INBATTLE;
    }
    // Relay is shared by the whole process; without this the next test would still be in the room.
    ~Island() { Relay::SetOffline(true); }

    static void Dies(const RoomGame& game) { game.client->SetMyProperties({{"Defeated", true}}); }
    static void IDie() {
        // Set before the event, so that its listeners already find his life over.
        Life::Mine().isOver = true;
        Events::OnMyPlayerDeath();
    }
};

struct RoyaleMatch : LoggedInWorld {
    RoyaleMatch() {
        ConfigLoader::ConfigData = {
            {"BattleRoyaleWinners", stages}, {"RespawnTimeTutorial_", "5"}, {"TimeWaitPlayersAndroid", "170"}};
        Battle::Begin(GameMode::BattleRoyale);
        Write("Scenes/Field.xml",
            R"(<scene><object name="Battle"><NetworkView id="1" calls="BRDisconected"/><StartEquipment/><BattleController/></object></scene>)");
        GameData::Load(R"({"BR_Guns":{"BR_Weapon_82":{"Slot":"2"},"BR_Weapon_31":{"Slot":"3","Rank":"1"}},
            "Things":{"BR_Weapon_2":{"Slot":"2"}},
            "BR_Resources":{"BR_weapon_260":{"gives":"Consumable_1"}},"Consumables":{"Consumable_1":{"ItemID":"1"}},
            "PlayerGuns":{"Weapon_2":{"Slot":"1"},"Weapon_37":{"Slot":"4"},"Weapon_38":{"Slot":"4"}}})");
    }
};
