/*
 * Plays one room with four clients to show that PartnerLife lets the program run on while a person
 * is left in it, and quits once nobody but partners remains.
 */
#include "PartnerLife.h"

#include <gmock/gmock.h>

#include "Engine/Program/Program.h"
#include "Engine/Program/Setting.h"
#include "GameWorld.h"
#include "Tests/RoomGame.h"

TEST_F(GameWorld, APartnerStaysWithWhoeverIsLeftAndEndsWithTheLastPerson) {
    AnySetting::Change("PartnerIn=island");
    Lobby lobby{[] { return Time::Real() + 1000; }};
    RoomGame starter{lobby, "1"}, friendOfHis{lobby, "2"}, otherPartner{lobby, "3"};
    RoomGame me{lobby, "4", RoomGame::OfThisMachine};
    starter.client->CreateRoom({.name = "island", .maxPlayers = 4});
    Make()->Add<PartnerLife>();
    for (RoomGame* game : {&friendOfHis, &otherPartner, &me}) game->client->JoinRoom("island");
    otherPartner.client->SetMyProperties({{"Partner", true}});
    Run(3);
    starter.Leave();
    Run(3);
    // The one who made the room has gone, but friendOfHis, who isn't marked as Partner, still
    // keeps it going.
    EXPECT_FALSE(Program::IsQuitting());
    friendOfHis.Leave();
    Run(3);
    EXPECT_TRUE(Program::IsQuitting());
    Relay::SetOffline(true);
}
