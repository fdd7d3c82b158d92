/*
 * A timed battle is played through on rooms that live inside the test, with Anna's client and that
 * of this machine in one lobby. Begin sets the mode, lets the battle start and then adds a
 * TimedMatch, which ends in a draw and only notes that it is over. The seconds left are gathered
 * in told, and the tests compare them, the kills and the room's values with the time that has run.
 * The clock of the rooms is real time plus an offset, which one test moves.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "BattleController.h"
#include "DisconnectAFKController.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Label.h"
#include "Engine/Rooms/NetworkView.h"
#include "Events.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "PlayerTeam.h"
#include "RatingController.h"
#include "RoomAids.h"
#include "RoomValues.h"
#include "Tests/RoomGame.h"
#include "TimeDependedMatchController.h"
#include "UserData.h"

namespace {
    class TimedMatch : public TimeDependedMatchController {
    public:
        bool isOver = false;
        MatchResult GetMatchResult() const override { return MatchResult::Draw; }

    private:
        // The end is noted instead of shown, so a test can ask for it without a panel.
        void ShowFinishPanel(MatchResult) override { isOver = true; }
        DESCRIBE(TimedMatch, (TimeDependedMatchController), (isOver))
    };
}

// A battle of two teams with Anna, in which both can be timed.
struct TimedMatches : LoggedInWorld {
    double clock = 1000;  // of the rooms, when the test begins
    // The lobby asks this function for the time, so a later change of clock moves it. The offset
    // is declared first because members are initialised in that order.
    Lobby lobby{[this] { return Time::Real() + clock; }};
    // The static calls of Relay act for me, whereas Anna does everything through her own client.
    RoomGame anna{lobby, "1"}, me{lobby, "2", RoomGame::OfThisMachine};
    std::vector<int64_t> told;
    Ref<TimedMatch> match;

    TimedMatches() {
        // BotDeathMatch takes its 3 seconds from the key with -3 and CapturePoint its 30 from the
        // one with 6. Newcomers are let in during the first 10.
        ConfigLoader::ConfigData = {
            {"TimeMatch6Android", "30"},
            {"TimeMatch-3Android", "3"},
            {"ConnectSecondsAndroid", "10"},
            {"ExpForKillPlayer6Android", "1"},
            {"ExpForRangesAndroid", R"({"2":1,"3":2})"},
        };
        BaseTimer::onTimeLeft.Add([this](int64_t seconds) { told.push_back(seconds); });
    }
    // This body runs before the members are destroyed, so Relay is offline by the time the clients
    // and the lobby go.
    ~TimedMatches() override { Relay::SetOffline(true); }
    void Begin(GameMode mode) {
        // Anna gets a rate of 1000 as well, so a draw is just what is expected and moves nobody's
        // rating.
        UserData::Rate = 1000;
        // The mode has to stand before the BattleController starts, and that gets two frames
        // before the match is added to the same object.
        Battle::Begin(mode);
        const Ref<SceneObject> battle = Make("Battle");
        battle->Add<BattleController>();
        RunFrames(2);
        TakeErrors();  // the mode has no match of its own yet
        match = battle->Add<TimedMatch>();
        match->Begin();
    }
};

TEST_F(TimedMatches, EndByThemselvesWhereNobodyElsePlays) {
    Relay::SetOffline(true);
    Begin(GameMode::BotDeathMatch);
    Run(2.9);
    // Whole seconds are told, so the last one is told as 0 while it still runs. At 2.9 seconds the
    // match goes on, at 3.1 it is over.
    EXPECT_THAT(told, testing::ElementsAre(2, 1, 0));
    EXPECT_FALSE(match->isOver);
    Run(0.2);
    EXPECT_TRUE(match->isOver);
}

TEST_F(TimedMatches, BeginWithTheSecondPlayerAndCloseToNewcomers) {
    Relay::CreateRoom({.name = "pier", .maxPlayers = 4, .properties = {{"RoomWarmUp", true}, {"FinishTime", 0}}});
    Begin(GameMode::CapturePoint);
    // A kill and a death while he waits alone: neither may count, and no time may run.
    Events::PlayerKill(VirtualPlayer::Of(Relay::LocalPlayer()), std::make_shared<VirtualPlayer>(), "");
    Events::OnMyPlayerDeath();
    Run(3);
    EXPECT_THAT(told, testing::IsEmpty());
    EXPECT_EQ(match->MyKills, 0);

    anna.client->JoinRoom("pier");
    anna.client->SetMyProperties({{"Team", 2}, {"Rate", 1000}});
    // Within this second the match begins with its full 30 seconds, and the death from the warm-up
    // is forgotten.
    Run(1);
    EXPECT_EQ(match->ActivePlayerList()[0]->Deaths, 0);
    EXPECT_EQ(told[0], 30);
    Events::PlayerKill(VirtualPlayer::Of(Relay::LocalPlayer()), std::make_shared<VirtualPlayer>(), "");
    EXPECT_EQ(match->MyKills, 1);
    EXPECT_FALSE(RoomValues::GetRoomBool("Invis"));
    EXPECT_TRUE(match->IsBonusRewardAvailable());
    // 13 seconds have run since she came, more than the 10 for newcomers, so the room is hidden
    // now.
    Run(12);
    EXPECT_TRUE(RoomValues::GetRoomBool("Invis"));
    anna.client->LeaveRoom();
    Run(4);
    EXPECT_EQ(match->ActivePlayerList().size(), 1u);
    EXPECT_FALSE(match->IsBonusRewardAvailable());
    // Together 1, 12, 4 and 15 make 32 seconds, beyond the 30 of the match. It goes on to its end
    // although she left on the way.
    Run(15);
    EXPECT_TRUE(match->isOver);
    EXPECT_EQ(RatingController::Instance().PlayerRating(), 1000)
        << "a draw was to be expected, also after she has gone";
    // Who leaves is taken off the active list but stays on the full one.
    EXPECT_EQ(match->AllPlayerList().size(), 2u) << "she has played too";
    EXPECT_FALSE(RoomValues::GetRoomBool("Active"));
}

TEST_F(TimedMatches, ALateComerJoinsInTheSameTime) {
    const auto now = int64_t(Relay::Clock());
    anna.client->CreateRoom({.name = "pier", .maxPlayers = 4});
    // The room began 20 seconds ago and ends in 10. The first value told must be about 10, taken
    // from the room, not the 30 of the configuration.
    anna.client->SetRoomProperties({{"Active", true}, {"StartTime", now - 20}, {"FinishTime", now + 10}});
    Relay::JoinRoom("pier");
    Begin(GameMode::CapturePoint);
    Run(1);
    EXPECT_NEAR(double(told.at(0)), 10, 1);
}

TEST_F(TimedMatches, OutliveTheClockOfTheRooms) {
    // The rooms' time begins 10 seconds before 4294967, so the match of 30 seconds runs across
    // that point. Real time is subtracted because the lobby adds it again.
    clock = 4294967 - 10 - Time::Real();
    Relay::CreateRoom({.name = "pier", .maxPlayers = 4});
    // Relay keeps its own idea of the time, so it has to ask anew and gets some frames for the
    // answer.
    Relay::RefreshClock();
    RunFrames(3);
    EXPECT_GT(Relay::Clock(), 4294900);
    Begin(GameMode::CapturePoint);
    // The match is neither cut short at 28 seconds nor still running at 34.
    Run(28);
    EXPECT_FALSE(match->isOver);
    Run(6);
    EXPECT_TRUE(match->isOver);
}

TEST_F(TimedMatches, OnlyTheMasterEndsOneForAll) {
    // ForceCompleteMatch is listed among the owner's calls, so the view has to drop it when
    // anybody else sends it.
    Write("Tests/end.xml",
        R"(<object name="End"><NetworkView id="900" ownersCalls="ForceCompleteMatch"/><MultiplayerHelper/></object>)");
    Relay::CreateRoom({.name = "pier", .maxPlayers = 4});
    anna.client->JoinRoom("pier");
    int ends = 0;
    Events::OnMatchCompleted.Add([&] { ends++; });
    Battle::Begin(GameMode::TeamBattle);
    Make("Battle")->Add<BattleController>();
    Run(1);
    const Ref<NetworkView> end = Copy("Tests/end")->Get<NetworkView>();
    // Now Anna leads, and the call from this machine must end nothing. When she leaves, the lead
    // comes back and the same call counts. That ends is exactly 1 at last also shows that the
    // first call didn't arrive late.
    Relay::MakeMaster(Relay::OtherPlayers().at(0));
    RunFrames(3);
    end->Call(MultiplayerHelper::RPC_FORCE_COMPLETE_MATCH, NetworkView::Target::All);
    EXPECT_EQ(ends, 0);
    anna.client->LeaveRoom();
    RunFrames(3);
    end->Call(MultiplayerHelper::RPC_FORCE_COMPLETE_MATCH, NetworkView::Target::All);
    RunFrames(3);
    EXPECT_EQ(ends, 1);
    TakeErrors();  // of the call that was dropped
}

TEST_F(TimedMatches, DevelopersSeeHowARoomStands) {
    // The attributes of TestRoom name the labels it writes to: a for the warm-up, b and c for the
    // size of the teams, d for whether the room is closed.
    Write("Tests/room.xml",
        R"(<panel><TestRoom warmUp="a" team1="b" team2="c" locked="d"/><RightMenuController _bugMessage="bug"/><CapturePointSpawner/><myId id="1"/><label name="a"/><label name="b"/><label name="c"/><label name="d"/>
        <box name="bots"><DeactivateByMode _target="DeathMatch"/></box><box name="bug" active="false"/></panel>)");
    Relay::CreateRoom(
        {.name = "pier", .properties = {{RelayKeys::ROOM_WARM_UP, true}, {RelayKeys::ROOM_IS_INVISIBLE, false}}});
    anna.client->JoinRoom("pier");
    anna.client->SetMyProperties({{RelayKeys::PLAYER_TEAM, 2}});
    Battle::Begin(GameMode::BotDeathMatch);
    const Ref<SceneObject> panel = Copy("Tests/room");
    RunFrames(3);
    std::string shown;
    for (const char* const label : {"a", "b", "c", "d"}) shown += panel->Child(label)->Get<Label>()->Text() + " ";
    // Anna alone has chosen a team, the second, which gives 0 and 1. The room is in its warm-up
    // and not hidden.
    EXPECT_EQ(shown, "True 0 1 False ");
    EXPECT_FALSE(panel->Child("bots")->IsActive());
    panel->Call("ActiveBugMessage", {});
    EXPECT_TRUE(panel->Child("bug")->IsActive());
    panel->Call("CancelBugButton", {});
    EXPECT_FALSE(panel->Child("bug")->IsActive());
    PlayerTeam::Mine = 2;
    EXPECT_STREQ(RelayKeys::MyTeamPointsKey(), "TeamPoints_2");
}

TEST_F(TimedMatches, CountKillsThatFallTogether) {
    Relay::CreateRoom({.name = "pier", .maxPlayers = 4, .properties = {{"FinishTime", 0}}});
    Begin(GameMode::CapturePoint);
    anna.client->JoinRoom("pier");
    anna.client->SetMyProperties({{"Team", 2}, {"Rate", 1000}});
    Run(1);
    const auto kill = [] {
        Events::PlayerKill(
            RunningMatch::RecordOf(Relay::LocalPlayer()), VirtualPlayer::Of(Relay::OtherPlayers()[0]), "");
    };
    kill();
    kill();
    // This change of another property comes while the first two kills are still fresh. If an older
    // count from the room were then written over the record, they would be lost.
    Relay::LocalPlayer()->SetProperties({{"LastGunSet", 0}});  // as when he draws a weapon
    RunFrames(2);
    kill();
    Run(1);
    // The match and the record of the player count separately, and both must come to 3.
    EXPECT_EQ(match->MyKills, 3);
    EXPECT_EQ(RunningMatch::RecordOf(Relay::LocalPlayer())->Kills, 3);
}

TEST_F(TimedMatches, NameWhoHadNoNameYetWhenTheyBegan) {
    Relay::CreateRoom({.name = "pier", .maxPlayers = 4});
    anna.client->JoinRoom("pier");
    RunFrames(2);
    const Relay::Player other = Relay::OtherPlayers().at(0);
    // The name is empty while Begin makes the records and comes only afterwards, so the record has
    // to take it over during the match.
    other->nickname.clear();
    Begin(GameMode::CapturePoint);
    other->nickname = "Anna";  // the accounts learn it a moment later
    Run(2);
    EXPECT_EQ(RunningMatch::RecordOf(other)->Nickname, "Anna");
}

TEST_F(TimedMatches, WhoPutsThePhoneAwayLeavesTheRoomOrItsLead) {
    // An empty scene is enough, as only its name is asked for at the end.
    Write("Scenes/Cove.xml", "<scene/>");
    Write("Tests/away.xml",
        R"(<object><DisconnectController/><WaitDisconnect loading="wait" level="Cove"/><object name="wait" active="false"/></object>)");
    Input::SetPhoneLike(true);
    Relay::CreateRoom({.name = "pier", .maxPlayers = 4});
    anna.client->JoinRoom("pier");
    RunFrames(1);
    Make("Network")->Add<DisconnectAFKController>();
    const Ref<SceneObject> away = Copy("Tests/away");
    RunFrames(1);
    EXPECT_TRUE(Relay::IsMaster());
    // Losing the focus only hands the lead to Anna, and he stays in the room. The pause that
    // follows ends the connection, shows what is to be seen while waiting and leads to Cove.
    App::Focus(false);
    RunFrames(2);
    EXPECT_FALSE(Relay::IsMaster()) << "she is awake";
    App::Pause(true);
    RunFrames(2);
    EXPECT_FALSE(Relay::IsConnected());
    EXPECT_TRUE(away->Child("wait")->OwnActive());
    EXPECT_TRUE(RunUntil([] { return Scenes::Active().Name() == "Cove"; }));
}
