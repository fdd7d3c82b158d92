/*
 * Plays the life of a squad against scripted chat partners, first in the garage and then through
 * rooms and matches. A test sends the player notices with Tell, lets frames pass so that they are
 * handled, and then looks at GroupController, at what the partners were sent and at what the
 * player reads. Kinds, TakeHeard and TakeRead empty what they return, so a bare call throws away
 * earlier traffic before the step that counts. Options, host id and scene decide whether the
 * player acts as host, guest or leader. SquadsInBattle adds a lobby with room clients on top of
 * this.
 */
#include <enet/enet.h>
#include <gmock/gmock.h>

#include <thread>

#include "AccountController.h"
#include "Acquaintance.h"
#include "AgainButton.h"
#include "Battle.h"
#include "BattleController.h"
#include "BattleRoyaleController.h"
#include "BuilderController.h"
#include "DateManager.h"
#include "Deeds.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Program/MachineSleep.h"
#include "Engine/Rooms/RoomLine.h"
#include "Engine/Rooms/Seal.h"
#include "Folders.h"
#include "FriendsController.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "GroupController.h"
#include "GroupFollower.h"
#include "GroupInvitations.h"
#include "InvitedAddress.h"
#include "LeadersButton.h"
#include "LevelLoader.h"
#include "LoadingMenuController.h"
#include "LostWay.h"
#include "Maps.h"
#include "MenuController.h"
#include "MenuType.h"
#include "Messages.h"
#include "QuestionPanel.h"
#include "Refusal.h"
#include "RelayController.h"
#include "RoomEntrance.h"
#include "SquadWaits.h"
#include "Squads.h"
#include "Tests/ChatGame.h"
#include "Tests/RoomGame.h"
#include "TextureTexts.h"
#include "Tools/Panels/PanelTables.h"
#include "UnlikeVersion.h"
#include "UserData.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

TEST_F(Squads, GrowByInvitationsOfTheirLeader) {
    GroupInvitations::SendInviteToGroup("7", "Anna");
    EXPECT_TRUE(GroupController::IsLeader());
    EXPECT_TRUE(GroupInvitations::CanSendInvite("9"));
    // A squad holds three. The leader and two open invitations fill it, so a third can't be
    // invited although nobody has joined yet.
    GroupInvitations::SendInviteToGroup("9", "Ben");
    EXPECT_FALSE(GroupInvitations::CanSendInvite("13")) << "the places are taken, as long as nobody says no";
    RunFrames(2);
    const auto heard = anna.TakeHeard();
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_THAT(heard[0].data.message, HasSubstr(R"("nickName":"Juniper")"));

    // Anna's data carries the id 99, yet she is found under 7 afterwards: the sender of a notice
    // counts, not the id written into it. Eve has no invitation, so her yes is answered with
    // DELETE_GROUP_MEMBER, which tells her game that it isn't in this squad.
    anna.Tell(me, Notice::ACCEPT_GROUP, Member("99", "Anna", 1));
    Accepts(eve);
    ben.Tell(me, Notice::DECLINE_GROUP);
    RunFrames(2);
    EXPECT_THAT(Names(), ElementsAre("Juniper", "Anna")) << "who wasn't invited doesn't come in";
    EXPECT_EQ(GroupController::GetState("7"), GroupMember::State::GROUP_MEMBER);
    EXPECT_EQ(GroupController::GetMaxLevel(), 8);
    EXPECT_THAT(GroupController::GetIdsForRelay(), ElementsAre("7"));
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::UPDATE_GROUP));
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::DELETE_GROUP_MEMBER));
    EXPECT_EQ(TakeRead().back(), Say("squad.declined", "Ben"));
    // From somebody who is already a member, a no doesn't end the membership; the player only
    // reads that she stays. It takes DELETE_GROUP_MEMBER with her own id to remove her, and with
    // her the last companion goes, so the squad is over.
    anna.Tell(me, Notice::DECLINE_GROUP);
    RunFrames(2);
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.stays", "Anna"))) << "she follows him another time";

    anna.Tell(me, Notice::DELETE_GROUP_MEMBER, "7");
    RunFrames(2);
    EXPECT_THAT(Names(), IsEmpty());
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.left", "Anna")));
}

TEST_F(Squads, SayWhichOfTwoWhoAreInvitedHasOneAlready) {
    GroupInvitations::SendInviteToGroup("7", "Anna");
    GroupInvitations::SendInviteToGroup("9", "Ben");
    // Two invitations are open and the notice carries no name, so the line to read has to be built
    // from the sender. Only his invitation is closed by it; Anna's stays open.
    ben.Tell(me, Notice::ALREADY_IN_GROUP);
    RunFrames(2);
    EXPECT_THAT(TakeRead().back(), HasSubstr("Ben"));
    EXPECT_TRUE(GroupInvitations::IsInvited("7"));
}

TEST_F(Squads, AreOneWhenTwoInviteEachOther) {
    const auto leave = [&] {
        GroupController::RemoveGroupMemberForAllClients(me);
        RunFrames(2);
    };
    const auto invites = [&](ChatGame::Player& leader, const std::string& squad) {
        leader.Tell(me, Notice::INVITE_TO_GROUP, squad);
        RunFrames(3);
    };
    // Each case invites somebody and then receives an invitation from the same one, whose list of
    // members decides who leads. Against Eve alone the player follows, against Anna alone he
    // leads, so both outcomes are covered. A list with a third member makes its sender the leader
    // in any case.
    GroupInvitations::SendInviteToGroup("13", "Eve");
    invites(eve, Of({{"13", "Eve"}}));
    EXPECT_EQ(GroupController::GetLeaderID(), "13");
    leave();
    GroupInvitations::SendInviteToGroup("7", "Anna");
    invites(anna, Of({{"7", "Anna"}}));
    EXPECT_TRUE(GroupController::IsLeader()) << "of two who are alone one leads";
    leave();
    GroupInvitations::SendInviteToGroup("7", "Anna");
    invites(anna, Of({{"7", "Anna"}, {"9", "Ben"}}));
    EXPECT_EQ(GroupController::GetLeaderID(), "7") << "she has others already";
    leave();

    GroupInvitations::SendInviteToGroup("9", "Ben");
    Accepts(ben);
    RunFrames(2);
    GroupInvitations::SendInviteToGroup("13", "Eve");
    // The second lets the first invitation to Eve arrive, and Kinds drops it. What is counted
    // after her own invitation can therefore only be a repeated one.
    Run(1);
    Kinds(eve);
    invites(eve, Of({{"13", "Eve"}}));
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::INVITE_TO_GROUP))
        << "she may have missed the first one; of no place she would read, and go";
    EXPECT_TRUE(GroupController::IsLeader());
    leave();

    // While the button is held, Anna's invitation waits without being shown. Inviting her in that
    // state counts as saying yes to it, so here she leads, although between the same two the
    // player led when his invitation had gone out first.
    InputFeed::Press(Key::Mouse0);
    invites(anna, Of({{"7", "Anna"}}));
    GroupInvitations::SendInviteToGroup("7", "Anna");
    InputFeed::Release(Key::Mouse0);
    EXPECT_EQ(GroupController::GetLeaderID(), "7") << "that was the press for which her question waited";
}

TEST_F(Squads, TellWhoeverComesTooLateAtOnceWhateverOthersAsk) {
    GroupInvitations::SendInviteToGroup("13", "Eve");
    // One second past the time an invitation is kept, Eve's has lapsed. The player then joins
    // Anna, so Eve's yes comes to somebody who is led by another.
    Run(SquadWaits::WAIT_GROUP_INVITE + 1);
    JoinAnna();
    Kinds(eve);
    Accepts(ben);  // nobody has asked him
    // Fifty acceptances are handled within the same few frames and may cause a single reply. It
    // carries the name of the leader, so that she knows whom to turn to.
    for (int i = 0; i < 50; i++) Accepts(eve);
    RunFrames(5);
    const auto heard = eve.TakeHeard();
    ASSERT_EQ(heard.size(), 1u) << "nobody makes this game flood the chat";
    EXPECT_EQ(heard[0].data.type, Notice::ALREADY_IN_GROUP);
    EXPECT_EQ(heard[0].data.message, "Anna") << "she has a squad, which may have places";
}

TEST_F(Squads, OutlastEachScene) {
    JoinAnna();
    anna.client.Watch({me});
    for (const auto& entry : std::filesystem::directory_iterator(ASSETS "/Scenes")) {
        const std::string scene = entry.path().stem();
        // The real scene files lend only their names. An empty scene is written under each, so the
        // change of scene is what's tested: neither the chat line nor the squad may hang on an
        // object that ends with a scene.
        Write("Scenes/" + scene + ".xml", "<scene/>");
        Scenes::Load(scene);
        Run(1);
        anna.client.Pump();
        EXPECT_NE(anna.seen, ChatClient::Presence::Offline) << "in " << scene << " he is out of the chat";
        EXPECT_EQ(GroupController::GetLeaderID(), "7") << scene;
    }
}

TEST_F(Squads, KeepThePlaceOfWhoeverIsntHeardForSomeMinutes) {
    JoinAnna();
    // The list comes from Anna as the leader and adds Ben, so the squad has a member whom this
    // player never invited himself.
    anna.Tell(me, Notice::UPDATE_GROUP, Of({{"7", "Anna"}, {me, "Juniper"}, {"9", "Ben"}}));
    Run(3);
    // Takes a partner out of the chat for the given time and brings him back, then leaves 3 s for
    // the change to be noticed. A minute less than the comeback time keeps the place; 20 s more
    // loses it.
    const auto goes = [&](ChatGame::Player& player, double seconds) {
        player.client.SetPresence(ChatClient::Presence::Offline);
        Pass(seconds);
        player.client.SetPresence(ChatClient::Presence::Online);
        Run(3);
    };
    goes(ben, SquadWaits::comeback - 60);
    EXPECT_THAT(Names(), ElementsAre("Juniper", "Anna", "Ben"));
    EXPECT_THAT(TakeRead(), testing::IsSupersetOf({Say("squad.gone", "Ben"), Say("squad.again", "Ben")}));
    Kinds(anna);
    goes(anna, SquadWaits::comeback - 60);
    EXPECT_EQ(GroupController::GetLeaderID(), "7");
    EXPECT_THAT(Kinds(anna), testing::Contains(Notice::UPDATE_GROUP)) << "she may have begun anew, and is asked";

    ben.client.SetPresence(ChatClient::Presence::Offline);
    // Ben goes away and then the player's own line breaks. While it is down he can't tell who is
    // there, so nobody is reported as gone and the time doesn't cost Ben his place.
    chat.Break(true);
    Pass(SquadWaits::comeback - 60);
    EXPECT_THAT(Names(), ElementsAre("Juniper", "Anna", "Ben")) << "his own line is broken";
    EXPECT_THAT(TakeRead(), testing::Not(testing::Contains(Say("squad.gone", "Ben")))) << "he can't know it";
    chat.Break(false);
    const auto areBack = [&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));  // lines are looked for by the real clock
        anna.TakeHeard();
        ben.TakeHeard();
        return GroupController::IsAnybodyThere();
    };
    EXPECT_TRUE(RunUntil(areBack));
    EXPECT_FALSE(MenuController::IsAnyOpened()) << "nobody is asked anything";
    Run(3);
    EXPECT_THAT(TakeRead(), testing::Not(testing::Contains(Say("squad.gone", "Ben")))) << "they come back one by one";

    // Ben's overlong absence removes him alone. Anna's ends the whole squad, because she leads it.
    goes(ben, SquadWaits::comeback + 20);
    EXPECT_THAT(Names(), ElementsAre("Juniper", "Anna"));
    goes(anna, SquadWaits::comeback + 20);
    EXPECT_THAT(Names(), IsEmpty());
}

TEST_F(Squads, HoldNobodyWhoHasNobodyThere) {
    JoinAnna();
    // The same invitation from Ben is tried twice. While Anna is in the chat it is turned down
    // without a question; once she is offline, nobody else is left in the squad and the player may
    // be asked, invite others or follow Ben.
    Invites(ben);
    Run(2);
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::ALREADY_IN_GROUP));
    anna.client.SetPresence(ChatClient::Presence::Offline);
    Run(3);
    EXPECT_TRUE(GroupInvitations::CanSendInvite("13"));
    Invites(ben);
    Run(2);
    Click("yes");
    EXPECT_EQ(GroupController::GetLeaderID(), "9");
    Kinds(anna);
    anna.client.SetPresence(ChatClient::Presence::Online);
    // Anna still lists the player as hers. As he follows Ben by now, her update is refused with
    // DELETE_GROUP_MEMBER and doesn't pull him back.
    anna.Tell(me, Notice::UPDATE_GROUP, Of({{"7", "Anna"}, {me, "Juniper"}}));
    Run(2);
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::DELETE_GROUP_MEMBER)) << "and she knows it";
    EXPECT_EQ(GroupController::GetLeaderID(), "9");
}

TEST_F(Squads, WaitForAHostWithWhoseGameEverythingEnds) {
    AccountController::HostId = 7;
    JoinAnna();
    // Anna is leader and host at once, so her farewell may only mean that her game restarts. It
    // isn't acted on at once, and when the chat breaks right after it, the squad is kept, even
    // over a minute.
    anna.Tell(me, Notice::DELETE_GROUP_MEMBER, "7");
    anna.client.SetPresence(ChatClient::Presence::Offline);
    RunFrames(5);
    chat.Break(true);
    Pass(60);
    EXPECT_EQ(GroupController::GetLeaderID(), "7");
    chat.Break(false);
    EXPECT_TRUE(RunUntil([&] {
        anna.TakeHeard();
        return GlobalChat::ChatController::instance->IsReady();
    }));
    anna.Tell(me, Notice::DELETE_GROUP_MEMBER, "7");
    // Off and on again within seconds is a restart: after her farewell the squad still waits for
    // her. In the last round she stays offline while the chat goes on, and 8 s later the squad has
    // ended.
    for (const auto presence : {ChatClient::Presence::Offline, ChatClient::Presence::Online}) {
        anna.client.SetPresence(presence);
        Run(3);
    }
    Run(8);
    EXPECT_EQ(GroupController::GetLeaderID(), "7") << "she has only begun anew";
    anna.Tell(me, Notice::DELETE_GROUP_MEMBER, "7");
    anna.client.SetPresence(ChatClient::Presence::Offline);
    Run(8);
    EXPECT_THAT(Names(), IsEmpty()) << "here others still run the services";
}

// The rooms of a host say farewell to this game, as they do when his own ends, or else a word: he is back.
static void HearOfHost(bool hasEnded) {
    // A real ENet host on the loopback address stands in for the rooms. It binds to any free port,
    // and enet_socket_get_address reads back which one, so that the line below can be pointed at
    // it.
    enet_initialize();
    ENetAddress address{ENET_HOST_ANY, ENET_PORT_ANY};
    enet_address_set_host_ip(&address, "127.0.0.1");
    const std::unique_ptr<ENetHost, void (*)(ENetHost*)> host(
        enet_host_create(&address, 1, 2, 0, 0), &enet_host_destroy);
    enet_socket_get_address(host->socket, &address);
    const std::string key(Seal::KeySize, 'k');
    const auto ignore = [](const std::string&) {};
    // Declared after the host, the line is destroyed before it, so it doesn't outlive the peer it
    // talks to.
    RoomLine line({.host = "127.0.0.1", .port = address.port, .key = key}, ignore, ignore);
    ENetEvent event;
    // Waits in turns of 10 ms, at most 1000 of them or about 10 s, until HasHostEnded shows the
    // wanted state. That state is static and outlasts the line, which is how the tests use it
    // after this function returns; if it holds already, the loop isn't entered.
    for (int i = 0; i < 1000 && RoomLine::HasHostEnded() != hasEnded; i++) {
        if (enet_host_service(host.get(), &event, 10) <= 0) continue;
        // ENet hands a received packet over to the caller, who has to free it. Timeouts and
        // errors, a result of 0 or less, are skipped before the event is read.
        if (event.type == ENET_EVENT_TYPE_RECEIVE) enet_packet_destroy(event.packet);
        if (event.type != ENET_EVENT_TYPE_CONNECT) continue;
        // An empty text sealed with the shared key on the side of the rooms is enough of a word to
        // count as "the host is back". The farewell is the reason code given with the disconnect
        // instead.
        const std::string hello = Seal(key, Seal::Side::Rooms).Close("", Way::Sure);
        if (hasEnded) enet_peer_disconnect(event.peer, uint32_t(Farewell::Closed));
        else enet_peer_send(event.peer, 0, enet_packet_create(hello.data(), hello.size(), ENET_PACKET_FLAG_RELIABLE));
    }
    ASSERT_EQ(RoomLine::HasHostEnded(), hasEnded);
}

// At the result of a match that has ended with the game of his host.
TEST_F(Squads, AGuestPlaysAgainOnceHisHostIsBack) {
    AccountController::HostId = 7;
    JoinAnna();
    Write("Test/result.xml",
        R"(<panel><AgainButton _button="again" _led="led"/><button name="again"><label/></button><view name="led"/></panel>)");
    const Ref<AgainButton> again = Copy("Test/result")->Get<AgainButton>();
    const Ref<SceneObject> button = Scenes::Find("again"), led = Scenes::Find("led");
    RunWithAnna(2);
    EXPECT_TRUE(led->IsActive() && !button->IsActive()) << "she takes him along";
    // Both the light and the button depend on what is known about the host. A silent chat alone
    // could be the guest's own fault, so the button comes back and stays usable.
    chat.Break(true);
    Run(3);
    EXPECT_EQ(button->Get<Button>()->State(), ButtonState::Normal) << "it may be his own line";
    // After the farewell of the rooms it is certain that the host's game has ended. The button
    // stays visible but disabled until the chat is there again, and from then on it leads home.
    HearOfHost(true);
    Run(3);
    EXPECT_TRUE(button->IsActive() && !led->IsActive());
    EXPECT_EQ(button->Get<Button>()->State(), ButtonState::Disabled);
    EXPECT_FALSE(again->LeadsHome());
    chat.Break(false);
    EXPECT_TRUE(RunUntil([&] {
        anna.TakeHeard();
        return again->LeadsHome();
    }));
    EXPECT_TRUE(button->IsActive() && !led->IsActive());
    EXPECT_EQ(button->Get<Button>()->State(), ButtonState::Normal);
}

TEST_F(Squads, GoWhereTheyLikeWhileTheirLeaderPlaysAlone) {
    JoinAnna();
    const auto isLedWhileShePlays = [&](GameMode mode) {
        std::string member = Member("7", "Anna", 1);
        // The data ends with a closing brace, so the mode is inserted one character before the
        // end: {...} becomes {...,"mode":7}. The notice comes from a leader who is known already
        // and only updates what is known of her.
        member.insert(member.size() - 1, ",\"mode\":" + std::to_string(int(mode)));
        anna.Tell(me, Notice::ACCEPT_GROUP, member);
        RunFrames(2);
        return GroupController::IsLed();
    };
    // These three modes are played alone, so a leader in one of them leads nobody and the others
    // may go where they like. GameMode::None, the garage, counts as leading.
    for (const GameMode alone : {GameMode::Arena, GameMode::HamsterInvasion, GameMode::BuilderMode})
        EXPECT_FALSE(isLedWhileShePlays(alone)) << int(alone);
    for (const GameMode together : {GameMode::None, GameMode::BattleRoyale, GameMode::TeamBattle})
        EXPECT_TRUE(isLedWhileShePlays(together)) << int(together);
    EXPECT_TRUE(GroupController::Leader().MayBeFollowed());
}

TEST_F(Squads, TellALeaderWhoMissedItWhereTheyAre) {
    JoinAnna();
    const std::string asHeIs = Member(me, "Juniper", 2);
    // Cuts the closing brace off and puts a mode behind it that the player isn't in. The leader's
    // list is compared with the player's own state: if they agree he keeps silent, otherwise he
    // tells her again with ACCEPT_GROUP.
    const std::string elsewhere = asHeIs.substr(0, asHeIs.size() - 1) + R"(,"mode":-2})";
    for (const std::string& told : {asHeIs, elsewhere}) {
        anna.Tell(me, Notice::UPDATE_GROUP, R"({"7":)" + Member("7", "Anna", 1) + R"(,"42":)" + told + "}");
        RunFrames(2);
        if (told == asHeIs) EXPECT_THAT(Kinds(anna), IsEmpty());
        else EXPECT_THAT(Kinds(anna), ElementsAre(Notice::ACCEPT_GROUP));
    }
}

TEST_F(Squads, TakeInWhoeverCameByAnInvitationOnceTheHostHasSaidYes) {
    anna.Tell(me, Notice::GUEST_ARRIVED);
    RunFrames(3);
    EXPECT_FALSE(MenuController::IsAnyOpened()) << "this player has invited nobody to his machine";
    // From here on this game takes guests in. Both guests arrive in the same frame, and the
    // questions about them are put one after the other, starting with Anna.
    Options::Read({"--set", "LetsFriendsIn=1"});
    anna.Tell(me, Notice::GUEST_ARRIVED);
    eve.Tell(me, Notice::GUEST_ARRIVED);
    Run(2);
    EXPECT_THAT(Scenes::Find("question")->Get<Label>()->Text(), HasSubstr("Anna"));
    EXPECT_THAT(Kinds(anna), IsEmpty());
    Click("yes");
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::INVITE_TO_GROUP));
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.guest", "Anna")));
    EXPECT_THAT(Scenes::Find("question")->Get<Label>()->Text(), HasSubstr("Eve")) << "each is asked for";
    Click("no");
    eve.Tell(me, Notice::GUEST_ARRIVED);
    RunFrames(3);
    EXPECT_FALSE(MenuController::IsAnyOpened()) << "once";
    EXPECT_THAT(Kinds(eve), IsEmpty());

    Accepts(anna);
    RunFrames(2);
    Kinds(anna);
    // She is a member already, so her arrival starts no invitation; the game asks with
    // UPDATE_GROUP whether hers still knows the squad. Her answer that she has left, together with
    // the arrival that is still remembered, makes him invite her again without a second notice.
    anna.Tell(me, Notice::GUEST_ARRIVED);
    RunFrames(2);
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::UPDATE_GROUP)) << "does she remember it?";
    anna.Tell(me, Notice::DELETE_GROUP_MEMBER, "7");
    Run(4);
    EXPECT_THAT(Kinds(anna), testing::Contains(Notice::INVITE_TO_GROUP))
        << "her game was killed, and she is here again";
    Accepts(anna);
    RunFrames(2);
    // Sending a guest away also takes back the yes that the host gave before, so her next arrival
    // is neither answered nor does it count as let in.
    GroupController::RemoveGroupMemberForAllClients("7");
    Kinds(anna);
    anna.Tell(me, Notice::GUEST_ARRIVED);
    RunFrames(3);
    EXPECT_THAT(Kinds(anna), IsEmpty()) << "he has sent her away";
    EXPECT_FALSE(Acquaintance::IsLetIn("7")) << "after his next start he is asked again";

    GroupInvitations::SendInviteToGroup("9", "Ben");
    Accepts(ben);
    RunFrames(2);
    GroupController::RemoveGroupMemberForAllClients(me);
    Kinds(ben);
    ben.Tell(me, Notice::GUEST_ARRIVED);
    RunFrames(3);
    EXPECT_THAT(Kinds(ben), IsEmpty())
        << "he has left the squad that he led, and invites nobody into a new one by that";

    Acquaintance::LetIn("9");
    const std::string account = StoredSettings::OpenedAccount();
    // What is remembered about guests belongs to the opened account. Another account knows nothing
    // of Ben, and after the change back the yes is found again in the settings.
    StoredSettings::OpenAccount("elsewhere");
    EXPECT_FALSE(Acquaintance::IsLetIn("9")) << "that is somebody else there";
    StoredSettings::OpenAccount(account);
    EXPECT_TRUE(Acquaintance::IsLetIn("9")) << "he is asked once, also when he has started anew since";
}

TEST_F(Squads, AreAskedInAnewWhenOneHasBeenAwaySinceTheirLeaderEndedThem) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    Write("Scenes/Shore.xml", "<scene/>");
    // Shows Ben in another state for a second and then online again. To the host this is the sign
    // that he has been away since the squad ended.
    const auto goes = [&](ChatClient::Presence where) {
        ben.client.SetPresence(where);
        Run(1);
        ben.client.SetPresence(ChatClient::Presence::Online);
    };
    const auto playsHerself = [] {
        Battle::Begin(GameMode::Arena);
        Scenes::Load("Shore");
        Run(1);
        Battle::End();
        Scenes::Load("GaragePlayer");
    };
    // Drops what Ben has heard so far, announces him and tells whether an invitation follows
    // within a second.
    const auto isAskedIn = [&] {
        Kinds(ben);
        ben.Tell(me, Notice::GUEST_ARRIVED);
        Run(1);
        return std::ranges::count(Kinds(ben), Notice::INVITE_TO_GROUP) > 0;
    };
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"he plays", [&] { goes(ChatClient::Presence::Playing); }},
        {"his game is closed", [&] { goes(ChatClient::Presence::Offline); }},
        {"the leader plays", playsHerself},
    };
    GroupInvitations::SendInviteToGroup("9", "Ben");
    // Each round begins with a yes to the invitation of the round before, the first one to that
    // sent just above. Directly after the leader has ended the squad, an arrival is ignored; any
    // of the three ways of having been away makes it count again.
    for (const auto& [way, goesAway] : ways) {
        Accepts(ben);
        Run(3);
        GroupController::RemoveGroupMemberForAllClients(me);
        EXPECT_FALSE(isAskedIn()) << way;
        goesAway();
        Run(1);
        EXPECT_TRUE(isAskedIn()) << way;
    }
    // Here Ben is in a match already when the squad ends. Coming online after it is enough,
    // without another absence.
    Accepts(ben);
    ben.client.SetPresence(ChatClient::Presence::Playing);
    Run(3);
    GroupController::RemoveGroupMemberForAllClients(me);
    ben.client.SetPresence(ChatClient::Presence::Online);
    EXPECT_TRUE(isAskedIn()) << "he was in a match when it ended";
}

TEST_F(Squads, AskFriendsWhoCameByAnInvitationAtOnce) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    Befriend(9);
    ben.Tell(me, Notice::GUEST_ARRIVED);
    RunFrames(2);
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::INVITE_TO_GROUP));
}

TEST_F(Squads, TellWhoeverCantBeAskedInWhy) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    // The fourth argument gives Dan the address that Dora has by default, so he is a second
    // account behind the same one. The last guest has no name and can't be asked about.
    ChatGame::Player dora{chat, "11", "Dora"}, twin{chat, "12", "Dan", "home of 11"}, nobody{chat, "14", ""};
    nobody.Tell(me, Notice::GUEST_ARRIVED);
    Run(2);
    EXPECT_FALSE(MenuController::IsAnyOpened()) << "nobody knows who that is";
    Refusal::OfStrangers().Begin();
    // Dora's second arrival is declined like her first, so she gets two refusals. The host reads
    // one line for the three arrivals, since Dan shares her address.
    for (ChatGame::Player* const guest : {&dora, &twin, &dora}) {
        guest->Tell(me, Notice::GUEST_ARRIVED);
        Run(1);
    }
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.somebody", "Dora"))) << "once for each address";
    EXPECT_THAT(Kinds(dora), ElementsAre(Notice::DECLINE_GROUP, Notice::DECLINE_GROUP));
    // The arrival now carries another version of the game. That is a different reason than the
    // refusal of strangers, so it is read although this address has been reported already.
    dora.Tell(me, Notice::GUEST_ARRIVED, "000000 2026-12-29T14:05");
    Run(1);
    EXPECT_THAT(TakeRead(), ElementsAre(HasSubstr("(000000, 2026-12-29 14:05)"))) << "that is something else";

    // Anna and Ben fill the squad of three. Eve, whom the host has let in beforehand, is told so
    // once within 10 s and stays on the list of those who wait: when Ben leaves, she is invited
    // without arriving again.
    for (ChatGame::Player* const friendly : {&anna, &ben}) {
        GroupInvitations::SendInviteToGroup(friendly->id, "");
        Accepts(*friendly);
        RunFrames(2);
    }
    TakeRead();
    Acquaintance::LetIn("13");
    eve.Tell(me, Notice::GUEST_ARRIVED);
    Run(10);
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.fourth", "Eve")));
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::ALREADY_IN_GROUP));
    ben.Tell(me, Notice::DELETE_GROUP_MEMBER, "9");
    RunFrames(3);
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::INVITE_TO_GROUP)) << "there is a place now, and she has waited for it";
}

TEST_F(Squads, AskAGuestInOnceTheHostHasLeftThatOfAnother) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    Acquaintance::LetIn("13");
    JoinAnna();
    // The player is led by Anna himself, so he can't invite. Eve learns the name of his leader,
    // and he reads a line with both names. Once Anna has ended the squad he is free, and Eve is
    // invited within a second.
    eve.Tell(me, Notice::GUEST_ARRIVED);
    Run(5);
    const auto heard = eve.TakeHeard();
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_EQ(heard[0].data.type, Notice::ALREADY_IN_GROUP);
    EXPECT_EQ(heard[0].data.message, "Anna") << "she reads who leads him";
    EXPECT_THAT(TakeRead(), ElementsAre(Localization::Text("squad.guestLed", "Eve", "Anna")));
    anna.Tell(me, Notice::DELETE_GROUP_MEMBER, "7");
    Run(1);
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::INVITE_TO_GROUP));
}

TEST_F(Squads, AHostStaysWithALeaderWhoIsGoneForAMomentWhoeverWaitsOrComes) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    for (const char* const known : {"9", "13"}) Acquaintance::LetIn(known);
    JoinAnna();
    eve.Tell(me, Notice::GUEST_ARRIVED);
    Run(4);
    // Throws away the refusal that Eve got on arriving. What follows has to show that Anna's short
    // absence neither frees the place for Eve, who waits, nor for Ben, who comes just then.
    Kinds(eve);
    anna.client.SetPresence(ChatClient::Presence::Offline);
    Run(3);
    EXPECT_THAT(Kinds(eve), IsEmpty());
    ben.Tell(me, Notice::GUEST_ARRIVED);
    Run(3);
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::ALREADY_IN_GROUP));
    anna.client.SetPresence(ChatClient::Presence::Online);
    Run(3);
    EXPECT_EQ(GroupController::GetLeaderID(), "7");
}

TEST_F(Squads, AHostAsksWhoeverWaitsInOnceHisLeaderStaysAway) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    Acquaintance::LetIn("13");
    JoinAnna();
    eve.Tell(me, Notice::GUEST_ARRIVED);
    Run(4);
    Kinds(eve);
    anna.client.SetPresence(ChatClient::Presence::Offline);
    // Five seconds before the restart time is over nobody is invited; 10 s later, 5 s beyond it,
    // the host gives up his leader and asks Eve in.
    Run(SquadWaits::restart - 5);
    EXPECT_THAT(Kinds(eve), IsEmpty());
    Run(10);
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::INVITE_TO_GROUP));
}

TEST_F(Squads, AHostWhoWasCutOffHimselfStaysWithHisLeaderWhoeverIsBackFirst) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    Acquaintance::LetIn("13");
    JoinAnna();
    chat.Break(true);
    // The break is 30 s longer than the time after which an absent leader is given up. It was the
    // host's own line that was down, so this time mustn't count against Anna, even if Eve is the
    // first to be back.
    Pass(SquadWaits::restart + 30);
    chat.Break(false);
    ASSERT_TRUE(RunUntil([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));  // lines are looked for by the real clock
        eve.TakeHeard();
        return GlobalChat::ChatController::instance->IsReady();
    }));
    eve.Tell(me, Notice::GUEST_ARRIVED);
    Run(2);
    EXPECT_EQ(GroupController::GetLeaderID(), "7");
}

TEST_F(Squads, AskNobodyInWhoHasGoneIntoAMatchWhileHeWaited) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    for (ChatGame::Player* const friendly : {&anna, &ben}) {
        GroupInvitations::SendInviteToGroup(friendly->id, "");
        Accepts(*friendly);
        RunFrames(2);
    }
    Acquaintance::LetIn("13");
    eve.Tell(me, Notice::GUEST_ARRIVED);
    Run(5);
    // Going into a match ends Eve's waiting. The place that Ben leaves is therefore not offered to
    // her, and coming online alone wouldn't be enough: she announces herself again and is invited
    // then.
    eve.client.SetPresence(ChatClient::Presence::Playing);
    Run(2);
    Kinds(eve);
    ben.Tell(me, Notice::DELETE_GROUP_MEMBER, "9");
    Run(5);
    EXPECT_THAT(Kinds(eve), IsEmpty());
    eve.client.SetPresence(ChatClient::Presence::Online);
    eve.Tell(me, Notice::GUEST_ARRIVED);
    Run(1);
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::INVITE_TO_GROUP));
}

TEST_F(Squads, TellAGuestWhoseQuestionMadeTheHostRefuseAllStrangers) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    for (ChatGame::Player* const guest : {&anna, &eve}) {
        guest->Tell(me, Notice::GUEST_ARRIVED);
        Run(2);
    }
    // A plain no concerns Anna only, and she isn't told. The special answer to the next question
    // refuses all strangers, and this time the guest is sent DECLINE_GROUP.
    Click("no");
    Run(2);
    EXPECT_THAT(Kinds(anna), IsEmpty());
    Click("special");
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::DECLINE_GROUP));
}

TEST_F(Squads, TellWhoeverWaitedWhileTheLastPlaceWasPromised) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    GroupInvitations::SendInviteToGroup("7", "Anna");
    Accepts(anna);
    ben.Tell(me, Notice::GUEST_ARRIVED);
    eve.Tell(me, Notice::GUEST_ARRIVED);
    Run(2);
    // The yes is for Ben and promises him the last place. Eve is kept without an answer as long as
    // he may still refuse; with his acceptance the squad is full and she is told. When he leaves,
    // the host is asked about her, since he hasn't let her in yet.
    Click("yes");
    Run(2);
    EXPECT_THAT(Kinds(eve), IsEmpty()) << "Ben may still say no";
    Accepts(ben);
    Run(1);
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::ALREADY_IN_GROUP));
    EXPECT_EQ(TakeRead().back(), Say("squad.fourth", "Eve"));
    ben.Tell(me, Notice::DELETE_GROUP_MEMBER, "9");
    Run(3);
    EXPECT_THAT(Scenes::Find("question")->Get<Label>()->Text(), HasSubstr("Eve")) << "she has waited on";
}

// Whom he knows already, and whom he has invited by hand before he was asked about her.
TEST_F(Squads, TellFriendsWhoWaitedForTheLastPlaceToo) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    // All three are let in already, so no questions come up. The invitations to Anna and Ben take
    // both free places, and Ben's no hands his to Eve.
    for (const char* const known : {"7", "9", "13"}) Acquaintance::LetIn(known);
    for (ChatGame::Player* const guest : {&anna, &ben, &eve}) {
        guest->Tell(me, Notice::GUEST_ARRIVED);
        Run(1);
    }
    EXPECT_THAT(Kinds(eve), IsEmpty()) << "the others may still say no";
    Accepts(anna);
    ben.Tell(me, Notice::DECLINE_GROUP);
    Run(2);
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::INVITE_TO_GROUP));
}

TEST_F(Squads, InviteNobodyAgainWhoHasSaidNo) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    ben.Tell(me, Notice::GUEST_ARRIVED);
    Run(2);
    anna.Tell(me, Notice::GUEST_ARRIVED);  // the question about her waits behind that about Ben
    Run(1);
    // Inviting Anna by hand while the question about her is still queued has to make that question
    // void. Otherwise her no would be followed by a question and perhaps a second invitation;
    // exactly one invitation may reach her.
    GroupInvitations::SendInviteToGroup("7", "Anna");
    Click("no");
    Run(2);
    anna.Tell(me, Notice::DECLINE_GROUP);
    Run(2);
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::INVITE_TO_GROUP));
}

TEST_F(Squads, TellAGuestThatTheyAreFullAlsoWhileTheirMembersAsk) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    for (ChatGame::Player* const friendly : {&anna, &ben}) {
        GroupInvitations::SendInviteToGroup(friendly->id, "");
        Accepts(*friendly);
        RunFrames(2);
    }
    Run(1);
    // Without a list, UPDATE_GROUP is a member's request for the squad. Both requests are handled
    // in the same frames as Eve's arrival, and answering them mustn't swallow the refusal she is
    // owed.
    for (ChatGame::Player* const friendly : {&anna, &ben}) friendly->Tell(me, Notice::UPDATE_GROUP);
    eve.Tell(me, Notice::GUEST_ARRIVED);
    RunFrames(2);
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::ALREADY_IN_GROUP));
}

// His first invitation is lost with that game.
TEST_F(Squads, AskAGuestInWhoseGameWasKilledMeanwhile) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    Acquaintance::LetIn("9");
    // The second arrival comes 2 s after the first, when an invitation is still open. It has to
    // bring another one, since the first may be lost, but no more than one in the 14 s that
    // follow.
    for (const int seconds : {2, 14}) {
        ben.Tell(me, Notice::GUEST_ARRIVED);
        Run(seconds);
        EXPECT_THAT(Kinds(ben), ElementsAre(Notice::INVITE_TO_GROUP)) << seconds;
    }
}

TEST_F(Squads, AreWithAHostWhoseGameWasKilledBeforeOthersCome) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    Acquaintance::LetIn("9");
    // Imitates a restart: the controller is destroyed, a squad led by this player is put into the
    // stored settings, and a new copy reads it. Ben arrives before Anna has reported back, yet
    // both have to end up where they belong, she as a member and he with an invitation.
    GroupController::Instance()->Object()->Destroy();
    StoredSettings::Account().Change({{"Squad", Of({{me, "Juniper"}, {"7", "Anna"}})}, {"SquadLeader", me}});
    RunFrames(2);
    Copy(Template("Squad"));
    RunFrames(2);
    ben.Tell(me, Notice::GUEST_ARRIVED);
    Run(1);
    anna.Tell(me, Notice::UPDATE_GROUP);  // as soon as she sees that he is there again
    Run(4);
    EXPECT_THAT(Names(), ElementsAre("Juniper", "Anna"));
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::INVITE_TO_GROUP));
}

TEST_F(Squads, AGuestReadsWhyHisHostDoesntAskHim) {
    AccountController::HostId = 7;
    // Anna and Ben send the same notices, but only Anna is the host, so nothing of Ben's is read.
    // The repeated DECLINE_GROUP adds no second line.
    for (const Notice notice : {Notice::ALREADY_IN_GROUP, Notice::DECLINE_GROUP, Notice::DECLINE_GROUP}) {
        anna.Tell(me, notice);
        ben.Tell(me, notice);
        RunFrames(2);
    }
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.hostFull", "Anna"), Say("squad.hostFriends", "Anna")));
    // With a name in the message the same notice means something else: the host is led by that
    // player, and this is read in addition to the line that he is full.
    anna.Tell(me, Notice::ALREADY_IN_GROUP, "Ben");
    RunFrames(2);
    EXPECT_THAT(TakeRead(), ElementsAre(Localization::Text("squad.hostLed", "Anna", "Ben")));
    AccountController::HostName = "Anna";
    anna.client.SetPresence(ChatClient::Presence::Playing);
    Scenes::Load("GaragePlayer");
    Run(10);
    EXPECT_THAT(TakeRead(), testing::Not(testing::Contains(Say("squad.hostPlays", "Anna"))))
        << "now he shall fly along, and not wait";
}

TEST_F(Squads, AGuestReadsThatHisHostPlaysOnceThatOnesSquadIsOver) {
    AccountController::HostId = 7;
    AccountController::HostName = "Anna";
    anna.client.SetPresence(ChatClient::Presence::Playing);
    // Loads the garage and waits until the host has heard something, then answers as one who is
    // led, or with nullptr not at all. Ben's name explains the refusal and keeps back the line
    // that the host plays; at the next visit without an answer that line is due.
    const auto readsAfter = [&](const char* leader) {
        Scenes::Load("GaragePlayer");
        RunUntil([&] { return !Kinds(anna).empty(); });
        if (leader) anna.Tell(me, Notice::ALREADY_IN_GROUP, leader);
        Run(5);
        return TakeRead();
    };
    EXPECT_THAT(readsAfter("Ben"), ElementsAre(Localization::Text("squad.hostLed", "Anna", "Ben")));
    EXPECT_THAT(readsAfter(nullptr), ElementsAre(Say("squad.hostPlays", "Anna")));
}

TEST_F(Squads, AGuestReadsEachOfThatOnceWhereverHeIsAndWhoeverIsHisHost) {
    const auto hearsOf = [&](ChatGame::Player& host) {
        AccountController::HostId = std::stoll(host.id);
        AccountController::HostName = host.name;
        host.client.SetPresence(ChatClient::Presence::Playing);
        // Two visits to the garage and two kinds of refusal per host. All three lines appear for
        // the first host, each once, and Ben as the next host brings none of them again.
        for (int visits = 0; visits < 2; visits++) {
            Scenes::Load("GaragePlayer");
            Run(5);
        }
        for (const Notice no : {Notice::ALREADY_IN_GROUP, Notice::DECLINE_GROUP}) host.Tell(me, no);
        RunFrames(2);
        return TakeRead();
    };
    EXPECT_THAT(hearsOf(anna),
        ElementsAre(Say("squad.hostPlays", "Anna"), Say("squad.hostFull", "Anna"), Say("squad.hostFriends", "Anna")));
    EXPECT_THAT(hearsOf(ben), IsEmpty());
}

TEST_F(Squads, AGuestWhoIsAskedWhileHisHostGoesIntoBattleMayFlyAlong) {
    AccountController::HostId = 7;
    AccountController::HostName = "Anna";
    Scenes::Load("GaragePlayer");
    Run(2);
    Invites(anna);
    // The host invites the guest and goes into battle before he has answered. The question stays
    // open, and for those 5 s he isn't told that the host plays, as he could still fly along.
    // After 10 more seconds that line is due.
    anna.client.SetPresence(ChatClient::Presence::Playing);
    Run(5);
    EXPECT_TRUE(MenuController::IsAnyOpened());
    EXPECT_THAT(TakeRead(), IsEmpty()) << "not that he can play after her match";
    Run(10);
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.hostPlays", "Anna")));
}

TEST_F(Squads, AGuestWhoMayHaveBeenRefusedIsPromisedNothing) {
    AccountController::HostId = 7;
    AccountController::HostName = "Anna";
    Scenes::Load("GaragePlayer");
    Run(5);
    // The arrival was sent but not answered before the host began to play. Silence may mean a
    // refusal, so the guest reads the cautious "squad.hostAway" and not the line that he gets from
    // a host he can expect to join.
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::GUEST_ARRIVED));
    anna.client.SetPresence(ChatClient::Presence::Playing);
    Run(5);
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.hostAway", "Anna")));
}

TEST_F(Squads, NobodyIsAskedOrInvitedBeforeTheHostHasAName) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    Befriend(9);
    // While the host has no name, arrivals and invitations are kept and not dropped. As soon as he
    // has one, the friend Ben is invited and the first question appears; whether it is about Anna
    // or Eve is left open.
    UserData::Name.clear();
    ben.Tell(me, Notice::GUEST_ARRIVED);
    anna.Tell(me, Notice::GUEST_ARRIVED);
    Invites(eve);
    Run(5);
    EXPECT_FALSE(MenuController::IsAnyOpened());
    EXPECT_THAT(Kinds(ben), IsEmpty());
    UserData::Name = "Juniper";
    Run(2);
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::INVITE_TO_GROUP));
    EXPECT_THAT(Scenes::Find("question")->Get<Label>()->Text(), testing::AnyOf(HasSubstr("Anna"), HasSubstr("Eve")));
}

TEST_F(Squads, TakeInNoUnlikeVersionAndBothReadWhy) {
    const std::string mine = GameSettings::Version().Print(), other = "000000 2026-12-29T14:05", none = "?";
    Options::Read({"--set", "LetsFriendsIn=1"});
    Befriend(9);
    // The other version comes twice and is followed by one that can't be read. None of the three
    // arrivals leads to an invitation, but the host reads a single line. An arrival without a
    // version lifts the block.
    for (const std::string& version : {other, other, none}) {
        ben.Tell(me, Notice::GUEST_ARRIVED, version);
        RunFrames(2);
    }
    EXPECT_THAT(Kinds(ben), IsEmpty());
    EXPECT_FALSE(GroupInvitations::CanSendInvite("9"));
    EXPECT_THAT(TakeRead(), ElementsAre(testing::AllOf(HasSubstr("Ben"), HasSubstr("(000000, 2026-12-29 14:05)"))))
        << "once, whatever a stranger's game says next";
    ben.Tell(me, Notice::GUEST_ARRIVED);
    RunFrames(2);
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::INVITE_TO_GROUP)) << "he has the same one now";

    TakeRead();
    AccountController::HostId = 7;
    AccountController::HostName = "Anna";
    // Traced through: the own version says nothing, the other one brings a line, its repetition
    // none, the own one clears the state again, and "?" brings the line about an older version.
    // That makes two lines for five calls.
    for (const std::string& version : {mine, other, other, mine, none}) {
        UnlikeVersion::HearOfHost(version);
        RunFrames(2);
        EXPECT_EQ(UnlikeVersion::Has("7"), version != mine);
    }
    EXPECT_THAT(TakeRead(),
        ElementsAre(HasSubstr("(000000, 2026-12-29 14:05)"), Localization::Text("version.older", "Anna", "")));
    anna.client.SetPresence(ChatClient::Presence::Playing);
    Scenes::Load("GaragePlayer");
    Run(10);
    EXPECT_THAT(TakeRead(), testing::Not(testing::Contains(Say("squad.hostPlays", "Anna"))))
        << "after her match they can't play together either";
}

TEST_F(Squads, OfGuestsWithUnlikeVersionsBothReadWhyWhenOneInvitesTheOther) {
    const std::string other = "000000 2026-12-29T14:05";
    const auto tellsOther = testing::AllOf(HasSubstr("Ben"), HasSubstr("(000000, 2026-12-29 14:05)"));
    // The version is part of the member data in Ben's invitation. Since it differs, the game
    // declines by itself, without putting a question, and the player reads why.
    ben.Tell(me, Notice::INVITE_TO_GROUP, R"({"9":)" + Member("9", "Ben", 1, other) + "}");
    RunFrames(3);
    EXPECT_FALSE(Scenes::Find("question"));
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::DECLINE_GROUP));
    EXPECT_THAT(TakeRead(), ElementsAre(tellsOther));

    GroupInvitations::SendInviteToGroup("9", "Ben");
    // In the other direction the version comes as the text of the refusal. It explains the no but
    // isn't held against Ben: he can be invited again right away.
    ben.Tell(me, Notice::DECLINE_GROUP, other);
    RunFrames(3);
    EXPECT_THAT(TakeRead().back(), tellsOther);
    EXPECT_TRUE(GroupInvitations::CanSendInvite("9")) << "he may have the same one now";
}

// An account costs nothing, so there may be any number of them.
TEST_F(Squads, TellOfStrangersWithUnlikeVersionsOnceForEachAddress) {
    const std::string other = "000000 2026-12-29T14:05";
    Options::Read({"--set", "LetsFriendsIn=1"});
    // Dan has Dora's address, and Fay below has Finn's. The first pair comes as guests, the second
    // with invitations; on both ways the player reads about the first account of an address only,
    // while Finn and Fay are each sent a refusal.
    ChatGame::Player dora{chat, "11", "Dora"}, dan{chat, "12", "Dan", "home of 11"};
    for (ChatGame::Player* const guest : {&dora, &dan}) {
        guest->Tell(me, Notice::GUEST_ARRIVED, other);
        Run(1);
    }
    EXPECT_THAT(TakeRead(), ElementsAre(HasSubstr("Dora")));
    ChatGame::Player finn{chat, "15", "Finn"}, fay{chat, "16", "Fay", "home of 15"};
    for (ChatGame::Player* const one : {&finn, &fay}) {
        one->Tell(me, Notice::INVITE_TO_GROUP, "{\"" + one->id + "\":" + Member(one->id, "", 1, other) + "}");
        Run(1);
        EXPECT_THAT(Kinds(*one), ElementsAre(Notice::DECLINE_GROUP)) << "he reads it himself";
    }
    EXPECT_THAT(TakeRead(), ElementsAre(HasSubstr("Finn")));
}

TEST(GameVersion, OfTwoOneIsTheOlderIfBothHaveADate) {
    // With two dates the earlier one is older, and equal dates decide nothing. If just one version
    // has a date, neither is older. An empty text is older than a number, and a text whose second
    // part isn't a date is ranked like the empty one.
    const struct {
        const char *one, *other;
        bool isOlder, otherIsOlder;
    } cases[] = {
        {"4F02A9 2026-12-29T14:05", "D064BD 2026-12-29T14:06", true, false},
        {"4F02A9 2026-12-29T14:05", "D064BD 2026-12-29T14:05", false, false},
        {"4F02A9", "D064BD 2026-12-29T14:05", false, false},
        {"", "D064BD", true, false},
        {"4F02A9 [b]soon", "D064BD", true, false},
    };
    for (const auto& [one, other, isOlder, otherIsOlder] : cases) {
        const auto first = DAL::GameVersion::Read(one), second = DAL::GameVersion::Read(other);
        EXPECT_EQ(first.IsOlderThan(second), isOlder) << one;
        EXPECT_EQ(second.IsOlderThan(first), otherIsOlder) << one;
    }
}

TEST(GameVersion, OfAnyLengthEndsNoGame) {
    // A text beyond the limit of the chat gives a version with an empty number and no exception,
    // so a partner can't end the game with it.
    EXPECT_EQ(DAL::GameVersion::Read("4F02A9" + std::string(ChatLimits::told, ' ')).Number, "");
}

TEST_F(Squads, AGuestTellsHisHostThatHeIsThere) {
    AccountController::HostId = 9;
    // One arrival per visit to the garage within 10 s, whether the host plays or not. The second
    // visit repeats it because only an online host can invite.
    for (const auto where : {ChatClient::Presence::Playing, ChatClient::Presence::Online}) {
        ben.client.SetPresence(where);
        Scenes::Load("GaragePlayer");
        Run(10);
        EXPECT_THAT(Kinds(ben), ElementsAre(Notice::GUEST_ARRIVED)) << "once, and again when he can be asked in";
    }

    // Lets the host vanish for a second and return. The guest has to announce himself again, since
    // a restarted game has forgotten him.
    const auto comesAgain = [&] {
        ben.client.SetPresence(ChatClient::Presence::Offline);
        Run(1);
        ben.client.SetPresence(ChatClient::Presence::Online);
        Run(10);
    };
    comesAgain();
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::GUEST_ARRIVED)) << "the host has begun anew";
    GlobalChat::ChatController::onDisconnected();
    Run(5);
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::GUEST_ARRIVED)) << "he has, and that took long";
    Invites(ben);
    const auto pressAKey = [] {
        InputFeed::Press(Key::W);
        Run(2);
        InputFeed::Release(Key::W);
    };
    // Lets 20 s pass without a key and moves the server's clock 10 s on in between, long enough
    // for an open question to lapse unanswered.
    const auto waitInVain = [] {
        Run(10);
        GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(10);
        DateManager::Instance()->CheckCountersImidiately();
        Run(10);
    };
    // First nobody is at the keys, so no question is shown and Ben gets no answer. A key press
    // brings it, it lapses, and the next press is too early to bring it back. After another minute
    // it may be put again.
    waitInVain();
    EXPECT_FALSE(MenuController::IsAnyOpened());
    EXPECT_THAT(Kinds(ben), IsEmpty()) << "nobody is at the keys";
    pressAKey();
    EXPECT_TRUE(MenuController::IsAnyOpened());
    waitInVain();
    pressAKey();
    EXPECT_FALSE(MenuController::IsAnyOpened()) << "not all the time";
    Run(60);
    pressAKey();
    Click("no");
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::DECLINE_GROUP)) << "he was asked again";
    // The guest has declined this host's invitation. Neither the host's return nor a new visit to
    // the garage makes him announce himself to him again.
    comesAgain();
    Scenes::Load("GaragePlayer");
    Run(10);
    EXPECT_THAT(Kinds(ben), IsEmpty()) << "he has said no";
}

TEST_F(Squads, AGuestSaysAgainThatHeIsThereUntilTheServicesKnowHisName) {
    const auto countArrivals = [&](int seconds) {
        int64_t count = 0;
        // Counts in steps of a second and empties Ben's messages each time, so that an arrival is
        // counted once.
        for (; seconds > 0; seconds--, Run(1)) count += std::ranges::count(Kinds(ben), Notice::GUEST_ARRIVED);
        return count;
    };
    AccountController::HostId = 9;
    UserData::Name.clear();
    // The line is renewed while the player has no name, so the services don't know him by one.
    // With the name set later he repeats his arrival; the second break starts a line that knows
    // it, after which one arrival is enough and the next 5 s stay quiet.
    chat.Break();  // each line knows the name of the moment in which it begins
    countArrivals(3);
    UserData::Name = "Juniper";
    Scenes::Load("GaragePlayer");
    EXPECT_GT(countArrivals(5), 1);
    chat.Break();
    EXPECT_GT(countArrivals(5), 0);
    EXPECT_EQ(countArrivals(5), 0);
}

TEST_F(Squads, AGuestWhoLeavesThemIsntAskedBackAtOnce) {
    AccountController::HostId = 7;
    JoinAnna();
    Scenes::Load("GaragePlayer");  // after a match
    // The garage is loaded while he is still in Anna's squad. Leaving 3.5 s later mustn't set off
    // a late arrival, for she would take it as a wish to be invited back at once.
    Run(3.5);
    GroupController::RemoveGroupMemberForAllClients(me);
    RunFrames(2);
    Kinds(anna);
    Run(5);
    EXPECT_THAT(Kinds(anna), IsEmpty());
}

TEST_F(Squads, AGuestHearsOfHisHostWhetherThatOneHasANameOrNot) {
    // The same failure is worded in three ways: in general without a host, for a friend when only
    // the host's id is known, and with his name once there is one.
    EXPECT_EQ(LostWay::Why("rooms.unreachable"), Say("rooms.unreachable"));
    AccountController::HostId = 9;
    EXPECT_EQ(LostWay::Why("rooms.unreachable"), Say("rooms.friendSilent"));
    AccountController::HostName = "Ben";
    EXPECT_EQ(LostWay::Why("rooms.unreachable"), Say("rooms.hostSilent", "Ben"));
}

// Whoever asks another address of his own machine does it from 127.0.0.1: it takes the place of the new one.
TEST_F(Squads, HostsReadThatFriendsNoLongerFindTheirMachine) {
    const std::pair<const char*, testing::Matcher<std::vector<std::string>>> cases[] = {
        {"127.0.0.1", IsEmpty()}, {"127.0.0.5", ElementsAre(Say("rooms.newAddress", "127.0.0.1"))}};
    for (const auto& [invitesTo, said] : cases) {
        Options::Read({"--set", "LetsFriendsIn=1", "--set", std::string("InvitesTo=") + invitesTo});
        Make("Address")->Add<InvitedAddress>();
        Run(14);
        EXPECT_THAT(read, IsEmpty()) << "his network may only be back in a moment";
        Run(20);
        EXPECT_THAT(read, said) << invitesTo;
    }
}

// She comes in, and the leader passes on what she says of herself: if that were too long, the chat would turn him away.
TEST_F(Squads, PassOnNoTextsWithoutEnd) {
    for (const char* const id : {"7", "9"}) GroupInvitations::SendInviteToGroup(id, id);
    RunFrames(2);
    // 500 characters below the limit, the text still gets through the chat when Anna sends it
    // about herself. The list that the leader passes on has to stay below 2000 characters all the
    // same, so overlong fields are cut or dropped and not the member.
    const std::string endless = std::string(ChatLimits::told - 500, 'x');
    for (const std::string& said :
        {"\"version\":\"" + endless + "\"", "\"armorSet\":{\"setHead\":\"" + endless + "\"}"}) {
        anna.Tell(me, Notice::ACCEPT_GROUP, "{\"level\":8," + said + "}");
        RunFrames(3);
        ASSERT_THAT(Names(), testing::SizeIs(2));
        EXPECT_LT(GroupController::GetSerializedGroup().size(), 2000u);
    }
}

TEST_F(Squads, SeeEachOtherInTheLongestSkins) {
    JoinAnna();
    std::string squad = Of({{"7", "Anna"}, {"9", "Ben"}, {me, "Juniper"}});
    const std::string plain = "skin1", painted(TextureTexts::LongestSkin, 'x');
    // The search goes on from the place of the last replacement. The new text consists of x only
    // and can't contain "skin1", so the loop ends.
    for (size_t at = squad.find(plain); at != squad.npos; at = squad.find(plain, at))
        squad.replace(at, plain.size(), painted);
    anna.Tell(me, Notice::UPDATE_GROUP, squad);
    RunFrames(3);
    EXPECT_THAT(Names(), testing::UnorderedElementsAre("Anna", "Ben", "Juniper"));
    for (const GroupMember& member : GroupController::GetMembersList())
        if (member.userId != me) EXPECT_EQ(member.Look().skin.size(), painted.size()) << member.nickName;
}

TEST_F(Squads, EndWhenNobodyAnswers) {
    GroupInvitations::SendInviteToGroup("7", "Anna");
    Run(5);
    GroupInvitations::SendInviteToGroup("9", "Ben");
    // Anna's invitation is now 10.6 s old and Ben's 5.6 s: hers has lapsed, and his alone keeps
    // the squad alive. Five seconds later his has lapsed too, and the player is on his own again.
    Run(5.6);
    EXPECT_TRUE(GroupController::IsLeader()) << "Ben may still come";
    Run(5);
    EXPECT_EQ(GroupController::GetMyState(), GroupMember::State::SOLO);
    EXPECT_THAT(
        TakeRead(), ElementsAre(Say("1175"), Say("1175"), Say("squad.silent", "Anna"), Say("squad.silent", "Ben")));
    Kinds(ben);
    // A late yes is still good if there was an invitation: Ben gets in and the squad begins again,
    // while Eve, who was never invited, doesn't.
    Accepts(eve);
    Accepts(ben);
    RunFrames(2);
    EXPECT_THAT(Names(), ElementsAre("Juniper", "Ben")) << "he was busy, and has answered now";
    EXPECT_TRUE(GroupController::IsLeader());
}

TEST_F(Squads, TellTheirLeaderAlsoOfANoThatComesLate) {
    GroupInvitations::SendInviteToGroup("9", "Ben");
    Run(12);
    TakeRead();
    // The invitation has lapsed after 12 s, yet the first no is still reported. The second has
    // nothing left to answer and is passed over.
    for (int i = 0; i < 2; i++) {
        ben.Tell(me, Notice::DECLINE_GROUP);
        RunFrames(2);
    }
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.declined", "Ben")));
}

TEST_F(Squads, ListenToTheirLeaderOnly) {
    JoinAnna();
    EXPECT_FALSE(GroupInvitations::CanSendInvite("9"));
    // The leader's list adds Ben with a colour tag in his name. The tag is taken off, so a name
    // can't change how texts are drawn.
    anna.Tell(me, Notice::UPDATE_GROUP, Of({{"7", "Anna"}, {me, "Juniper"}, {"9", "[ff0000]Ben"}}));
    RunFrames(2);
    EXPECT_THAT(Names(), ElementsAre("Juniper", "Anna", "Ben"));

    // Ben is a member and Eve a stranger, but neither leads. Whatever they send to remove others,
    // replace the list, start a match or invite has to leave the squad as it is.
    for (ChatGame::Player* const stranger : {&ben, &eve}) {
        stranger->Tell(me, Notice::DELETE_GROUP_MEMBER, me);
        stranger->Tell(me, Notice::DELETE_GROUP_MEMBER, "7");
        stranger->Tell(me, Notice::UPDATE_GROUP, Of({{"13", "Eve"}, {me, "Juniper"}}));
        stranger->Tell(me, Notice::UPDATE_GROUP);
        stranger->Tell(me, Notice::START_GROUP_GAME, "7");
        stranger->Tell(me, Notice::INVITE_TO_GROUP, "{\"13\":null}");
    }
    // Even from the leader a list has to make sense: broken JSON, an array, a number in place of a
    // member and four empty entries are all passed over without changing anything.
    for (const char* const nonsense : {"{", "[]", R"({"7":7})", R"({"7":null,"8":null,"1":null,"2":null})"})
        anna.Tell(me, Notice::UPDATE_GROUP, nonsense);
    RunFrames(3);
    EXPECT_THAT(Names(), ElementsAre("Juniper", "Anna", "Ben"));
    EXPECT_FALSE(Relay::IsConnected());

    // What a member may do is remove himself. The leader may remove anybody, and when she removes
    // this player, he is left without a squad.
    ben.Tell(me, Notice::DELETE_GROUP_MEMBER, "9");
    RunFrames(2);
    EXPECT_THAT(Names(), ElementsAre("Juniper", "Anna"));
    anna.Tell(me, Notice::DELETE_GROUP_MEMBER, me);
    RunFrames(2);
    EXPECT_THAT(Names(), IsEmpty());
    EXPECT_EQ(TakeRead().back(), Say("squad.removed", "Anna"));
}

TEST_F(Squads, AskNobodyWhoWouldAnswerWithAPressThatWasMeantForSomethingElse) {
    InputFeed::Press(Key::Mouse0);
    Invites(anna);
    Run(2);
    // Letting go of the button isn't enough: half a second later the question is still held back,
    // and a second after that it is shown. A player who clicks quickly thus doesn't answer it by
    // accident.
    InputFeed::Release(Key::Mouse0);
    Run(0.5);
    EXPECT_FALSE(MenuController::IsAnyOpened()) << "he paints";
    Run(1);
    EXPECT_TRUE(MenuController::IsAnyOpened());
}

TEST_F(Squads, LetStrangersAskOneAfterTheOtherUntilHeRefusesAll) {
    const auto asks = [&](ChatGame::Player& leader) {
        Invites(leader);
        RunFrames(3);
        return MenuController::IsAnyOpened();
    };
    EXPECT_TRUE(asks(eve));
    asks(anna);
    EXPECT_THAT(Scenes::Find("question")->Get<Label>()->Text(), HasSubstr("Eve"))
        << "her question isn't taken away by another one";
    Click("no");
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::DECLINE_GROUP));
    EXPECT_FALSE(asks(eve)) << "he has just said no";

    // The answer to Eve opens a pause before the next stranger may ask. Anna's invitation came in
    // meanwhile, outlasts the 61 s and is put without being sent again.
    Run(61);
    EXPECT_THAT(Scenes::Find("question")->Get<Label>()->Text(), HasSubstr("Anna")) << "she has waited for her turn";
    Click("special");
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::DECLINE_GROUP));
    Run(61);
    EXPECT_FALSE(asks(ben)) << "he refuses all strangers for today";
    // The refusal of strangers holds only for strangers, so Ben may ask as soon as he is a friend.
    Befriend(9);
    EXPECT_TRUE(asks(ben));
    Click("no");
    // The hours add up on the server's clock. After 11 the refusal is still in force; with 2 more,
    // 13 in all, it has ended and Anna may ask.
    for (const auto& [hours, isAsked] : {std::pair(11, false), {2, true}}) {
        Run(61);
        GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(hours * 3600);
        EXPECT_EQ(asks(anna), isAsked) << hours;
    }
}

TEST_F(Squads, HearANoByTheBackKeyAlsoInTheLastMoment) {
    Befriend(7);
    Invites(anna);
    // The question is about to lapse by itself in 0.8 s. The back key has to count as a no that is
    // sent, and not as a window that merely went away, since the latter would be asked again at
    // the next key press.
    Run(SquadWaits::question - 0.8f);
    ASSERT_TRUE(MenuController::IsAnyOpened());
    InputFeed::Press(Key::Escape);
    RunFrames(1);
    InputFeed::Release(Key::Escape);
    RunFrames(3);
    EXPECT_FALSE(MenuController::IsAnyOpened());
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::DECLINE_GROUP));
    InputFeed::Press(Key::W);
    Run(2);
    InputFeed::Release(Key::W);
    EXPECT_FALSE(MenuController::IsAnyOpened()) << "he isn't asked again what he has answered";
}

TEST_F(Squads, AskWhenAnotherQuestionIsAnsweredHoweverLateThatIs) {
    QuestionPanel::Show({.text = "Leave?"});
    RunFrames(2);
    Invites(anna);
    // Anna's invitation waits behind a question about something else. The 30 s don't use up its
    // time, because nobody could have answered it yet.
    Run(30);
    EXPECT_EQ(Scenes::Find("question")->Get<Label>()->Text(), "Leave?");
    Click("no");
    Run(0.5);
    Click("yes");
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::ACCEPT_GROUP));
    // The yes came too late for her squad. The refusal undoes the joining, and the player has no
    // squad instead of following a leader who doesn't know him.
    anna.Tell(me, Notice::ALREADY_IN_GROUP);
    RunFrames(2);
    EXPECT_EQ(TakeRead().back(), Say("squad.noPlace", "Anna"));
    EXPECT_THAT(Names(), IsEmpty());
}

TEST_F(Squads, SayThatWhoeverHasInvitedTheirPlayerIsLedByAnother) {
    JoinAnna();
    // Here the player is a member already when the notice comes. His leader follows somebody else,
    // so the squad that she led is over for him.
    anna.Tell(me, Notice::ALREADY_IN_GROUP, "Ben");
    RunFrames(2);
    EXPECT_EQ(TakeRead().back(), Say("1179", "Anna"));
    EXPECT_THAT(Names(), IsEmpty());
}

TEST_F(Squads, AskAgainWhatHasGoneWithItsScene) {
    Befriend(9);
    Invites(ben);
    Run(1);
    ASSERT_TRUE(MenuController::IsAnyOpened());
    Write("Scenes/Arena1.xml", "<scene/>");
    // The question belongs to the scene and ends with it, unanswered. The invitation outlives both
    // changes, and once a key shows that somebody is there, it is asked again in the garage.
    for (const char* const scene : {"Arena1", "GaragePlayer"}) {
        Scenes::Load(scene);
        Run(1);
    }
    Make("Chat")->Add<GlobalChat::ChatController>();
    InputFeed::Press(Key::W);
    Run(2);
    InputFeed::Release(Key::W);
    ASSERT_TRUE(MenuController::IsAnyOpened());
    EXPECT_THAT(Scenes::Find("question")->Get<Label>()->Text(), HasSubstr("Ben"));
    Click("no");
    Invites(anna);
    Run(1);
    EXPECT_TRUE(MenuController::IsAnyOpened()) << "others may ask him, too";
}

TEST_F(Squads, ListenAgainToWhomThePlayerInvitesThoughHeRefusedHimToday) {
    Befriend(7);
    Invites(anna);
    Run(1);
    // This answer refuses even the friend Anna for the day. When the player invites her himself,
    // that refusal is lifted and stays lifted after they part.
    Click("special");
    Invites(anna);
    Run(2);
    EXPECT_FALSE(MenuController::IsAnyOpened()) << "not today";
    GroupInvitations::SendInviteToGroup("7", "Anna");
    Accepts(anna);
    RunFrames(2);
    ASSERT_THAT(Names(), ElementsAre("Juniper", "Anna"));
    GroupController::RemoveGroupMemberForAllClients(me);
    Run(2);
    Invites(anna);
    Run(2);
    EXPECT_TRUE(MenuController::IsAnyOpened()) << "they have played together since";
}

TEST_F(Squads, TellWhoeverHasInvitedHimTooThatHeHasJoinedAnother) {
    Invites(anna);
    Run(1);
    Invites(ben);
    Run(1);
    // Ben's invitation is neither shown nor refused while the question about Anna is open. The yes
    // to her settles it, and he is told at once that there is a squad already.
    EXPECT_THAT(Kinds(ben), IsEmpty()) << "he may still say no to Anna";
    Click("yes");
    Run(2);
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::ALREADY_IN_GROUP));
}

TEST_F(Squads, AreOneWhenThreeInviteEachOtherInARing) {
    // Puts the player between the two: he has invited Anna and is asked by Ben. The messages are
    // cleared, so each ending below is judged by what it sends itself.
    const auto isInvitedByBothSides = [&] {
        GroupInvitations::SendInviteToGroup("7", "Anna");
        Invites(ben);
        Run(2);
        ASSERT_TRUE(MenuController::IsAnyOpened());
        Kinds(anna);
        Kinds(ben);
    };
    isInvitedByBothSides();
    Accepts(anna);
    Run(1);
    // Anna's yes came before his own, so he leads a squad now. Saying yes to Ben can't make him a
    // follower any more and turns into an invitation to Ben.
    Click("yes");
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::INVITE_TO_GROUP)) << "Anna was quicker, and he comes too";
    EXPECT_THAT(Names(), ElementsAre("Juniper", "Anna"));
    GroupController::RemoveGroupMemberForAllClients(me);
    Run(1);

    isInvitedByBothSides();
    // The other order: his yes to Ben comes first and he follows him. Anna's yes is then refused,
    // as he can't take her in.
    Click("yes");
    EXPECT_EQ(GroupController::GetLeaderID(), "9");
    Accepts(anna);
    Run(1);
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::ALREADY_IN_GROUP)) << "she reads that it is too late";
}

TEST_F(Squads, TellNobodyWhomTheirLeaderInvitesThatItIsTooLate) {
    GroupInvitations::SendInviteToGroup("9", "Ben");
    InputFeed::Press(Key::Mouse0);
    Invites(eve);  // her question waits
    RunFrames(2);
    Accepts(ben);
    RunFrames(2);
    Kinds(eve);
    // Eve's waiting invitation is settled by inviting her. When the button is released, her game
    // must get this invitation only, and no notice that she has come too late.
    GroupInvitations::SendInviteToGroup("13", "Eve");
    InputFeed::Release(Key::Mouse0);
    Run(3);
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::INVITE_TO_GROUP));
}

TEST_F(Squads, SayWhySomebodyCantBeInvited) {
    Befriend(13);
    eve.client.SetPresence(ChatClient::Presence::Playing);
    Run(1);
    // In order: Anna is invited, is invited already, Eve is in a match, Ben is invited, and for
    // the fifth player there is no place left beside the two open invitations.
    for (const char* const player : {"7", "7", "13", "9", "20"}) GroupInvitations::SendInviteToGroup(player, "");
    EXPECT_THAT(
        TakeRead(), ElementsAre(Say("1175"), Say("squad.invited"), Say("squad.away"), Say("1175"), Say("squad.full")));
    ben.Tell(me, Notice::ALREADY_IN_GROUP);
    RunFrames(2);
    EXPECT_THAT(TakeRead(), ElementsAre(Say("1179", "Ben"))) << "Anna still thinks";
}

TEST_F(Squads, EndAtOnceWhenTheirLeaderHasBegunAnew) {
    JoinAnna();
    Run(3);
    anna.client.SetPresence(ChatClient::Presence::Offline);
    // A second offline is far below the time for which a place is kept. The short gap is still
    // noticed, and as a restarted game may have lost the squad, hers is asked for it at once.
    Run(1);
    Kinds(anna);
    anna.client.SetPresence(ChatClient::Presence::Online);
    Run(3);
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::UPDATE_GROUP));
}

TEST_F(Squads, EndWhenTheGameOfTheirLeaderStoodStill) {
    // The same farewell is read differently depending on whose game stood still. Without a pause
    // Anna has left; after a long sleep, reported by the system or seen as one overlong frame, the
    // player reads that the squad ended because of his own.
    const std::pair<std::string, std::function<void()>> cases[] = {
        {Say("squad.left", "Anna"), [] {}},
        {Say("squad.slept"), [] { MachineSleep::onWake(SquadWaits::comeback + 10); }},  // which no frame notices
        {Say("squad.slept"), [] { Frame::Run(SquadWaits::comeback + 10); }},
    };
    for (const auto& [reads, happens] : cases) {
        GroupInvitations::SendInviteToGroup("7", "Anna");
        RunFrames(2);
        Accepts(anna);
        Run(2);
        TakeRead();
        happens();
        Run(2);
        anna.Tell(me, Notice::DELETE_GROUP_MEMBER, "7");
        RunFrames(2);
        EXPECT_THAT(TakeRead(), ElementsAre(reads));
        EXPECT_THAT(Names(), IsEmpty());
    }
}

TEST_F(Squads, FindEachOtherAgainAfterAGameWasKilled) {
    // Her list names a player whose game knows of no squad. He answers with his own id, so that
    // she strikes him out and doesn't wait for somebody who isn't coming.
    anna.Tell(me, Notice::UPDATE_GROUP, Of({{"7", "Anna"}, {me, "Juniper"}}));  // she hasn't seen that he began anew
    RunFrames(2);
    const auto heard = anna.TakeHeard();
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_EQ(heard[0].data.type, Notice::DELETE_GROUP_MEMBER);
    EXPECT_EQ(heard[0].data.message, me);

    JoinAnna();
    // After a minute of silence the player asks his leader for the squad. Her reply names him as
    // one to be removed, and that ends it on his side too.
    Run(60);  // and now she says nothing any more
    EXPECT_THAT(Kinds(anna), testing::Contains(Notice::UPDATE_GROUP));
    anna.Tell(me, Notice::DELETE_GROUP_MEMBER, me);  // as a game does that knows of no squad
    RunFrames(2);
    EXPECT_THAT(Names(), IsEmpty());
}

TEST_F(Squads, LetTheOthersGoWhileNothingIsHeardOfTheirLeader) {
    JoinAnna();
    RunWithAnna(20);
    EXPECT_TRUE(GroupController::IsLed());
    // Seven signs 2.1 s apart cover 14.7 s, but they come from Ben and don't count for Anna.
    // Unheard, she leads nobody, though she remains the leader for whom the squad is kept.
    for (int i = 0; i < 7; i++) {
        ben.Tell(me, Notice::LEADER_IS_THERE);
        Run(2.1);
    }
    EXPECT_FALSE(GroupController::IsLed());
    EXPECT_EQ(GroupController::GetLeaderID(), "7") << "the squad waits for her";
    RunWithAnna(2);
    EXPECT_TRUE(GroupController::IsLed());
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.unheard", "Anna"), Say("squad.heard", "Anna")));
}

TEST_F(Squads, ReadNothingMoreOfTheirLeaderWhileTheGameOfTheHostBeginsAnew) {
    JoinAnna();
    const auto hostBeginsAnew = [] {
        HearOfHost(true);
        RunFrames(1);
        HearOfHost(false);
    };
    // The end and return of the host's game explain the silence, so 15 s without Anna bring no
    // line. Hearing her again ends that excuse: in the second round she is heard first, and her
    // next silence is reported as usual.
    hostBeginsAnew();
    Run(15);
    EXPECT_THAT(TakeRead(), IsEmpty()) << "he has read that it had ended, and she is on her way";
    RunWithAnna(2);
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.heard", "Anna")));
    hostBeginsAnew();
    RunWithAnna(2);
    Run(15);
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.unheard", "Anna"))) << "she was back, and is gone again";
}

TEST_F(Squads, TakeBackWhoseGameWasKilled) {
    const auto beginAnew = [&] {
        // Leaving the squad also clears what is stored about it, so both values are read first and
        // written back afterwards. Then the controller is destroyed and copied anew, as if the
        // game had been killed while the squad still stood.
        StoredSettings& stored = StoredSettings::Account();
        const std::string squad = stored.Get("Squad", ""), leader = stored.Get("SquadLeader", "");
        GroupController::RemoveGroupMemberForAllClients(me);
        stored.Change({{"Squad", squad}, {"SquadLeader", leader}});
        GroupController::Instance()->Object()->Destroy();
        RunFrames(2);
        Copy(Template("Squad"));
        RunFrames(2);
        Kinds(anna);
        Kinds(ben);
    };
    JoinAnna();
    beginAnew();
    // The stored leader is Anna. A list from somebody else is refused after the restart, while
    // hers brings the squad back.
    ben.Tell(me, Notice::UPDATE_GROUP, Of({{"9", "Ben"}, {me, "Juniper"}}));
    RunFrames(2);
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::DELETE_GROUP_MEMBER));
    anna.Tell(me, Notice::UPDATE_GROUP, Of({{"7", "Anna"}, {me, "Juniper"}}));
    RunFrames(2);
    EXPECT_EQ(GroupController::GetLeaderID(), "7");

    GroupController::RemoveGroupMemberForAllClients(me);
    Run(1);
    Kinds(anna);
    // This time he left properly and nothing is stored. The same list from her is therefore
    // refused, which tells her what she missed.
    anna.Tell(me, Notice::UPDATE_GROUP, Of({{"7", "Anna"}, {me, "Juniper"}}));
    RunFrames(2);
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::DELETE_GROUP_MEMBER)) << "his farewell got lost, but he has left";
    GroupInvitations::SendInviteToGroup("7", "Anna");
    RunFrames(2);
    Accepts(anna);
    RunFrames(2);
    beginAnew();
    // The player led this squad himself. Her state may arrive before her request for the squad and
    // has to restore it as well, without treating her as an uninvited guest.
    Accepts(anna);  // she has come home, and tells it before she asks for the squad
    RunFrames(2);
    EXPECT_THAT(Names(), ElementsAre("Juniper", "Anna"));
    EXPECT_THAT(Kinds(anna), ElementsAre(Notice::ACCEPT_GROUP)) << "she isn't sent away";
    // A stored squad is good for the comeback time. A request within it restores the squad; after
    // that time the same request finds nothing.
    for (const bool isSoon : {true, false}) {
        beginAnew();
        if (!isSoon) Pass(SquadWaits::comeback);
        anna.Tell(me, Notice::UPDATE_GROUP);  // as soon as she sees that he is there again
        RunFrames(2);
        EXPECT_EQ(GroupController::IsLeader(), isSoon);
        if (isSoon) EXPECT_THAT(Names(), ElementsAre("Juniper", "Anna"));
        else EXPECT_THAT(Names(), IsEmpty());
    }
}

// --- Into battle and home

struct SquadsInBattle : Squads {
    Lobby lobby{[] { return Time::Real() + 1000; }};
    RoomGame annasGame{lobby, "7"};
    std::unique_ptr<RoomGame> mine;

    // The map and the settings have to be loaded before the lists of maps are read, and the line
    // to the rooms before anything is joined. Anna leads from the start, so most tests begin with
    // a player who follows her.
    SquadsInBattle() {
        GameData::Load(R"({"Maps":{"Shore":{"Modes":"4,7","MaxPlayers":"4"}}})");
        ConfigLoader::ConfigData = {{"RoomLevelSpreadRange_", "3"}, {"RespawnTimeTutorial_", "5"}};
        Maps::GetMaps();
        Write("Scenes/Shore.xml",
            "<scene><object name=\"Network\"><NetworkView id=\"1\" calls=\"BRDisconected\"/><BattleController/></object></scene>");
        Connect();
        RunFrames(2);
        JoinAnna();
    }
    // Relay is reached through static calls and isn't owned by the fixture. It is taken offline
    // here because the body of a destructor runs before the clients and the lobby are destroyed.
    ~SquadsInBattle() override { Relay::SetOffline(true); }
    void Connect() {
        // The old client has to be gone first: make_unique would otherwise build the new one, with
        // the same id in the same lobby, while the old one is still there.
        mine.reset();
        mine = std::make_unique<RoomGame>(lobby, me, RoomGame::OfThisMachine);
    }
    void AnnaOpens(const std::string& room, RoomOptions options = {.maxPlayers = 4}) {
        // A client is in one room at a time, so she leaves the last one before she opens the next.
        // The name and the properties are overwritten; a password, limit or closed door given by
        // the test is kept.
        if (annasGame.client->Room()) annasGame.client->LeaveRoom();
        options.name = room;
        options.properties = {{"Invis", false}, {"Mode", 7}, {"Level", 6}, {"Map", std::string("Shore")}};
        annasGame.client->CreateRoom(options);
    }
    void AnnaBegins(const std::string& room, const RoomOptions& options = {.maxPlayers = 4}) {
        AnnaOpens(room, options);
        anna.Tell(me, Notice::START_GROUP_GAME, "7");
    }
    // For the player.
    static void End() {
        BattleController::GetController()->ForceCompleteMatch();
        RunFrames(3);
    }
    static bool Arrives(const std::string& scene) {
        return RunUntil([&] { return Scenes::Active().Name() == scene; });
    }
};

TEST_F(SquadsInBattle, StayWhereTheyAreWhenTheirLeaderGoesHome) {
    AnnaBegins("shore");
    ASSERT_TRUE(Arrives("Shore"));
    Run(1);
    std::string announced;
    // In a battle the news is announced through this callback, whereas at the result it becomes a
    // line to read. In neither case is the player taken home.
    GroupFollower::onLeftBehind.Add([&](const std::string& text) { announced = text; });
    anna.Tell(me, Notice::LEADER_GOES_GARAGE);
    Run(1);
    EXPECT_EQ(announced, Say("squad.playOn", "Anna"));
    End();
    anna.Tell(me, Notice::LEADER_GOES_GARAGE);
    RunWithAnna(30);
    EXPECT_EQ(Scenes::Active().Name(), "Shore") << "he looks at his result as long as he likes";
    EXPECT_EQ(TakeRead().back(), Say("squad.back", "Anna"));
}

TEST_F(SquadsInBattle, FollowTheirLeaderAlsoFromAResultThatHasItsOwnScene) {
    Write("Scenes/FinishBattle.xml", "<scene/>");
    Battle::Enter(GameMode::Arena, "Shore");
    ASSERT_TRUE(Arrives("Shore"));
    Run(1);
    // Anna calls while he is in an arena of his own. The call is remembered over the end of that
    // battle and the change to the separate scene of its result, and is followed from there.
    AnnaBegins("shore");
    Run(1);
    End();
    ASSERT_TRUE(Arrives("FinishBattle"));
    Run(10);
    EXPECT_EQ(Scenes::Active().Name(), "Shore");
}

TEST_F(SquadsInBattle, FollowTheirLeaderAlsoFromAWalkThroughTheirOwnMap) {
    Scenes::Load("Builder");
    RunFrames(3);
    BuilderController::Instance->StartTest();
    Run(1);
    Connect();  // one walks without a line to the rooms
    AnnaBegins("shore");
    Run(10);
    EXPECT_EQ(Scenes::Active().Name(), "Shore");
}

TEST_F(SquadsInBattle, ReadThatTheirLeaderIsHomeOnceTheirMapIsThere) {
    bool isHeard = false, wasComing = false;
    // The state is noted at the moment of the call. Anna's farewell arrives while the map still
    // loads, so the announcement has to be held back until the scene is there.
    GroupFollower::onLeftBehind.Add([&](const std::string&) {
        isHeard = true;
        wasComing = Battle::IsComing();
    });
    AnnaBegins("shore");
    ASSERT_TRUE(RunUntil([] { return Battle::IsComing(); }));
    anna.Tell(me, Notice::LEADER_GOES_GARAGE);
    EXPECT_TRUE(RunUntil([&] { return isHeard; }));
    EXPECT_FALSE(wasComing) << "nothing there could show it";
}

TEST_F(SquadsInBattle, ReadNothingOfAMatchThatTheyHaveReachedAtTheSecondCall) {
    // The first attempt finds no room of hers and is still running when she calls. Reaching her at
    // the second call has to end it, or it would report later that he came too late.
    GroupFollower::GoToLeader();  // who is still on her way
    Run(2);
    AnnaBegins("shore");
    ASSERT_TRUE(Arrives("Shore"));
    RunWithAnna(20);
    EXPECT_THAT(TakeRead(), testing::Not(testing::Contains(Say("squad.late", "Anna"))));
}

TEST_F(SquadsInBattle, ReadThatTheyFollowWhenTheirLeaderWasTooLateAsWell) {
    AnnaBegins("shore");
    ASSERT_TRUE(Arrives("Shore"));
    RoomGame other{lobby, "50"};  // or he would have won as soon as she goes
    other.client->JoinRoom("shore");
    Run(1);
    AnnaBegins("bay");
    Run(1);
    TakeRead();
    // He leaves for the next match with a new line to the rooms. Where it leads is decided by
    // Anna's last call, to "bay", and he reads that he follows her.
    RelayController::JoinNextMatch();
    Connect();
    EXPECT_TRUE(RunUntil([] { return Relay::Room() && Relay::Room()->name == "bay"; }));
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.following", "Anna")));
}

TEST_F(SquadsInBattle, ComeToTheirLeaderFromTheGarageAtAnyTime) {
    // The room is opened without START_GROUP_GAME. That she plays is known only from the mode in
    // her data, and the button has to find her room from that.
    AnnaOpens("shore");  // he was there already, or didn't hear it
    std::string playing = Member("7", "Anna", 1);
    anna.Tell(me, Notice::ACCEPT_GROUP, playing.insert(playing.size() - 1, ",\"mode\":7"));
    RunFrames(2);
    Write("Test/led.xml", R"(<panel><LeadersButton _text="where"/><label name="where"/></panel>)");
    const Ref<LeadersButton> led = Copy("Test/led")->Get<LeadersButton>();
    // The text has to follow a change of language while the button is shown. English comes last,
    // so that the rest runs in it.
    for (const char* const language : {"Русский", "English"}) {
        Localization::SetLanguage(language);
        EXPECT_EQ(Scenes::Find("where")->Get<Label>()->Text(), Say("squad.leadsMap"));
    }
    led->Press();
    EXPECT_TRUE(Arrives("Shore"));
}

TEST_F(SquadsInBattle, PlayAgainWithTheirLeader) {
    RoomGame other{lobby, "50"};  // or he would have won as soon as she goes
    // Waits until the player is in Anna's current room and its battle runs, and then moves the
    // third player there. With him in it the match goes on when Anna leaves for her next room.
    const auto arrivesWithAnna = [&] {
        const std::string room = annasGame.client->Room()->name;
        const auto isThere = [&] { return Relay::Room() && Relay::Room()->name == room; };
        if (!RunUntil([&] { return isThere() && BattleController::IsBattleActive(); })) return false;
        if (other.client->Room()) other.client->LeaveRoom();
        other.client->JoinRoom(room);
        Run(1);
        return true;
    };
    AnnaBegins("shore");
    ASSERT_TRUE(arrivesWithAnna());
    std::string announced;
    GroupFollower::onLeftBehind.Add([&](const std::string& text) { announced = text; });
    AnnaBegins("bay");
    // A call during a battle only brings the announcement; it is followed once his own match is
    // over.
    RunWithAnna(10);
    EXPECT_EQ(Relay::Room()->name, "shore") << "he still fights";
    EXPECT_EQ(announced, Say("squad.goesOn", "Anna"));
    End();
    ASSERT_TRUE(arrivesWithAnna()) << "his place is kept";
    End();
    RunWithAnna(20);
    AnnaBegins("cliff");
    ASSERT_TRUE(arrivesWithAnna()) << "from his result";
    // She calls 40 s before his match ends, and by then hers has begun without him. He stays at
    // his result, but that missed match doesn't cut him off from the next call.
    AnnaBegins("quay");
    RunWithAnna(40);
    End();
    RunWithAnna(10);
    EXPECT_EQ(Relay::Room()->name, "cliff") << "he may look on: that match has begun without him";
    AnnaBegins("dune");
    ASSERT_TRUE(arrivesWithAnna()) << "and the next one takes him along";
    EXPECT_THAT(Kinds(anna), Not(Contains(Notice::DECLINE_GROUP))) << "he comes along each time";
}

TEST_F(SquadsInBattle, ComeInWithoutAPasswordAlsoWhenTheRoomHearsOfThemAMomentLater) {
    AnnaBegins("shore", {.password = "Anchor"});
    RunWithAnna(2);
    // The room learns from Anna's properties who needs no password, and here that comes 2 s after
    // the call. The first refusals mustn't be final, so the way in is tried again.
    annasGame.client->SetMyProperties({{"Squad", me}});
    EXPECT_TRUE(Arrives("Shore"));
}

TEST_F(SquadsInBattle, TellTheRoomsWhoNeedsNoPassword) {
    GroupController::RemoveGroupMemberForAllClients(me);
    RelayController::CreateRoom(7, "Shore", 4, "mine", "Gull");
    ASSERT_TRUE(Arrives("Shore"));
    RoomGame bensGame{lobby, "9"};
    // Tries to enter as Ben a second later and returns the last answer of the room. The second
    // gives the leader's game time to tell the rooms whom it expects.
    const auto bensLuck = [&] {
        Run(1);
        bensGame.client->JoinRoom("mine");
        return bensGame.TakeTold().back();
    };
    // An open invitation doesn't spare the password, and neither does a membership that has ended.
    // Only an accepted member who still belongs to the squad gets in.
    GroupInvitations::SendInviteToGroup("9", "Ben");
    EXPECT_EQ(bensLuck(), "refused 3") << "he hasn't answered yet";
    Accepts(ben);
    Run(1);
    GroupController::RemoveGroupMemberForAllClients("9");
    EXPECT_EQ(bensLuck(), "refused 3") << "he was sent away before he came";
    GroupInvitations::SendInviteToGroup("9", "Ben");
    Accepts(ben);
    EXPECT_EQ(bensLuck(), "in");
}

TEST_F(SquadsInBattle, StayAtHomeAndReadWhyWhenTheirLeadersRoomDoesntTakeThem) {
    // A closed room and a locked one give different texts. In both cases he gives up the way and
    // sends his leader a refusal, so that she doesn't wait for him.
    const std::pair<const char*, RoomOptions> rooms[] = {
        {"squad.late", {.isOpen = false}},
        {"squad.roomLocked", {.password = "Anchor"}},
    };
    for (const auto& [why, options] : rooms) {
        AnnaBegins(why, options);
        RunWithAnna(10);
        EXPECT_THAT(TakeRead(), ElementsAre(Say(why, "Anna")));
        EXPECT_FALSE(RelayController::IsOnTheWay());
        EXPECT_THAT(Kinds(anna), Contains(Notice::DECLINE_GROUP)) << "she needn't look for him";
    }
}

TEST_F(SquadsInBattle, TellTheirLeaderWhoDoesntComeAlong) {
    anna.Tell(me, Notice::START_GROUP_GAME, "7");  // her room isn't found yet
    Run(2);
    ASSERT_TRUE(RelayController::IsOnTheWay());
    // He stops the search himself, and Anna has to be told. When she goes home during the next
    // search, the way ends as well, but a refusal would tell her nothing new.
    RelayController::Instance()->StopConnecting();
    Run(1);
    EXPECT_THAT(Kinds(anna), Contains(Notice::DECLINE_GROUP));
    Connect();
    anna.Tell(me, Notice::START_GROUP_GAME, "7");
    Run(2);
    anna.Tell(me, Notice::LEADER_GOES_GARAGE);
    Run(1);
    EXPECT_THAT(Kinds(anna), Not(Contains(Notice::DECLINE_GROUP))) << "she has given it up herself";
}

TEST_F(SquadsInBattle, KnockAtALockedRoomAsOftenHoweverOftenTheyAreCalled) {
    AnnaBegins("shore", {.password = "Anchor"});
    // Each repeated call comes while he still knocks. It mustn't begin the attempts anew or turn
    // the reason into another one: at the end there is one line, about the locked door.
    for (int i = 0; i < 3; i++) {
        Run(1.3);
        anna.Tell(me, Notice::START_GROUP_GAME, "7");
    }
    RunWithAnna(10);
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.roomLocked", "Anna"))) << "not that the match has begun";
}

TEST_F(SquadsInBattle, StayAtHomeWhenTheRoomIsFull) {
    AnnaBegins("shore", {.maxPlayers = 1});
    RoomGame other{lobby, "50"};
    // A second room with the same mode and map has free places. An ordinary search would take it,
    // so this shows that a follower looks for the room of his leader only.
    other.client->CreateRoom({.name = "other",
        .maxPlayers = 4,
        .properties = {{"Invis", false}, {"Mode", 7}, {"Level", 6}, {"Map", std::string("Shore")}}});
    RunWithAnna(10);
    EXPECT_EQ(Scenes::Active().Name(), "GaragePlayer") << "he isn't led into another match";
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.roomFull", "Anna")));
    RelayController::JoinMap(7, false);
    Run(5);
    EXPECT_EQ(Scenes::Active().Name(), "GaragePlayer") << "only she leads into battle";
    anna.Tell(me, Notice::LEADER_GOES_GARAGE);
    RunFrames(2);
    EXPECT_EQ(TakeRead().back(), Say("squad.back", "Anna"));
}

TEST_F(SquadsInBattle, WhoeverFollowsHisLeaderOnlyAfterHerMatchReadsWhetherSheIsHome) {
    const std::pair<ChatClient::Presence, const char*> places[] = {
        {ChatClient::Presence::Online, "squad.back"},        // her game was killed, and said no more
        {ChatClient::Presence::Playing, "squad.hostPlays"},  // she looks at her result
    };
    for (const auto& [presence, text] : places) {
        Connect();
        anna.client.SetPresence(presence);
        // There is no room to be found, as her match is over. After the search has failed, her
        // presence in the chat decides which of the two texts he reads.
        anna.Tell(me, Notice::START_GROUP_GAME, "7");
        Run(20);
        EXPECT_EQ(TakeRead().back(), Say(text, "Anna"));
    }
}

TEST_F(SquadsInBattle, CanGiveUpTheWayToALeaderWhoCallsWhileTheirGarageLoads) {
    RunFrames(2);
    anna.Tell(me, Notice::START_GROUP_GAME, "7");  // her room isn't found yet
    // The call comes just before the garage is loaded, and the search has to survive the load. It
    // must also be shown once the garage is there, or the player couldn't stop it.
    LevelLoader::LoadLevel("GaragePlayer");
    ASSERT_TRUE(LevelLoader::IsGarageComing());
    Run(1);
    ASSERT_FALSE(LevelLoader::IsGarageComing());
    EXPECT_TRUE(RelayController::IsOnTheWay());
    EXPECT_TRUE(LoadingMenuController::IsShown()) << "there he can press \"Cancel\"";
}

// All that comes while the scene is made is heard in the first frame after it.
TEST_F(SquadsInBattle, FollowALeaderWhoCallsInTheMomentInWhichTheirGarageIsThere) {
    RunFrames(2);
    LevelLoader::LoadLevel("GaragePlayer");
    ASSERT_TRUE(RunUntil([] { return !LevelLoader::IsLoading(); }));
    anna.Tell(me, Notice::START_GROUP_GAME, "7");
    Run(1);
    EXPECT_TRUE(RelayController::IsOnTheWay());
}

TEST_F(SquadsInBattle, CallWhoeverComesBackBeforeTheMatchBegins) {
    GroupController::RemoveGroupMemberForAllClients(me);
    GroupInvitations::SendInviteToGroup("9", "Ben");
    Accepts(ben);
    Run(2);
    // Lets Ben drop out and come back, and tells whether he is called again. It is tried without a
    // match, while the map loads, and after the start, when calling him would lead him to a match
    // that takes nobody in.
    const auto isCalled = [&] {
        ben.client.SetPresence(ChatClient::Presence::Offline);
        RunFrames(3);
        Kinds(ben);
        ben.client.SetPresence(ChatClient::Presence::Online);
        Run(1.2);
        return std::ranges::count(Kinds(ben), Notice::START_GROUP_GAME) > 0;
    };
    EXPECT_FALSE(isCalled());
    RelayController::CreateRoom(7, "Shore", 0, "", "");
    ASSERT_TRUE(RunUntil([] { return Battle::IsComing(); }));
    EXPECT_TRUE(isCalled()) << "what the leader had told is lost";
    ASSERT_TRUE(RunUntil([] { return BattleRoyaleController::instance && !Battle::IsComing(); }));
    BattleRoyaleController::instance->startPlayerState = BattleRoyaleController::StartPlayerState::IN_UFO;
    EXPECT_FALSE(isCalled()) << "nobody comes in any more";
}

TEST_F(SquadsInBattle, AskBeforeTheyOpenARoomThatIsTooSmallForThem) {
    GroupController::RemoveGroupMemberForAllClients(me);
    for (ChatGame::Player* const guest : {&anna, &ben}) {
        GroupInvitations::SendInviteToGroup(guest->id, guest->name);
        Accepts(*guest);
        RunFrames(3);
    }
    ASSERT_EQ(GroupController::Size(), 3);
    MenuEvents::OpenMenuEvent(MenuType::CreateRoom);
    RunFrames(2);
    // The lowest value of the slider gives a room with fewer places than the squad of three.
    // Pressing the button then puts a question, and the room is opened only after a yes.
    Scenes::Find("limit bar")->Get<Slider>()->SetValue(0);
    Click("open room");
    EXPECT_FALSE(Battle::IsComing());
    Click("yes");
    EXPECT_TRUE(RunUntil(&Battle::IsComing));
}

TEST_F(SquadsInBattle, AHostReadsOnHisResultWhoWaits) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    GroupController::RemoveGroupMemberForAllClients(me);
    Acquaintance::LetIn("9");
    RelayController::CreateRoom(7, "Shore", 0, "", "");
    ASSERT_TRUE(RunUntil([] { return BattleRoyaleController::instance && !Battle::IsComing(); }));
    TakeRead();
    for (ChatGame::Player* const guest : {&ben, &eve}) guest->Tell(me, Notice::GUEST_ARRIVED);
    Run(5);
    EXPECT_THAT(TakeRead(), IsEmpty()) << "he fights";
    // Eve leaves before the match is over and is therefore missing from the line. Ben's second
    // arrival adds no second line, and he isn't invited until the host is back in the garage.
    eve.client.SetPresence(ChatClient::Presence::Offline);
    BattleRoyaleController::instance->playerState = BattleRoyaleController::PlayerState::MATCH_OVER;
    Run(5);
    ben.Tell(me, Notice::GUEST_ARRIVED);
    Run(5);
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.waiting", "Ben"))) << "once, and of nobody who has left";
    EXPECT_THAT(Kinds(ben), IsEmpty());
    Scenes::Load("GaragePlayer");
    Run(1);
    ben.Tell(me, Notice::GUEST_ARRIVED);
    Run(1);
    EXPECT_THAT(Kinds(ben), ElementsAre(Notice::INVITE_TO_GROUP));
}

TEST_F(Squads, AHostReadsWhoWaitsOnceHoweverOftenHeTriesHisMap) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    Write("Scenes/Builder.xml", "<scene/>");
    Scenes::Load("Builder");
    Run(1);
    ben.Tell(me, Notice::GUEST_ARRIVED);
    Run(3);
    const auto readsAfter = [&](GameMode mode) {
        TakeRead();
        Battle::Begin(mode);
        Run(2);
        Battle::End();
        Run(2);
        return TakeRead();
    };
    // The line is due once and again after a match. Trying out a map in BuilderMode isn't one, so
    // it brings nothing new, whereas a TeamBattle does. A new guest also renews it, with all who
    // wait named together.
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.waiting", "Ben")));
    EXPECT_THAT(readsAfter(GameMode::BuilderMode), IsEmpty());
    EXPECT_THAT(readsAfter(GameMode::TeamBattle), ElementsAre(Say("squad.waiting", "Ben")));
    ChatGame::Player dora{chat, "11", "Dora", "home of 9"};
    dora.Tell(me, Notice::GUEST_ARRIVED);
    Run(1);
    EXPECT_THAT(TakeRead(), ElementsAre(Say("squad.waiting", "Ben, Dora")));
}

// What he reads meanwhile has to be so.
TEST_F(SquadsInBattle, AHostWhoFightsTellsWhoeverCantPlayWithHimAfterwards) {
    Options::Read({"--set", "LetsFriendsIn=1"});
    AnnaBegins("shore");
    ASSERT_TRUE(Arrives("Shore"));
    Run(1);
    // Three arrivals during a match, with three outcomes. Somebody led by another says so,
    // somebody who has parted with the guest only sends DELETE_GROUP_MEMBER, and a leader with a
    // full squad stays silent.
    eve.Tell(me, Notice::GUEST_ARRIVED);
    Run(1);
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::ALREADY_IN_GROUP)) << "Anna leads him";
    GroupController::RemoveGroupMemberForAllClients(me);
    Acquaintance::With("13").Become(Acquaintance::Standing::Parted);
    eve.Tell(me, Notice::GUEST_ARRIVED);
    Run(1);
    EXPECT_THAT(Kinds(eve), ElementsAre(Notice::DELETE_GROUP_MEMBER)) << "he has refused her, and she isn't told so";

    for (ChatGame::Player* const friendly : {&anna, &ben}) {
        GroupInvitations::SendInviteToGroup(friendly->id, "");
        Accepts(*friendly);
        RunFrames(2);
    }
    ASSERT_EQ(GroupController::Size(), GroupController::MAX_GROUP_COUNT);
    ChatGame::Player dora{chat, "11", "Dora"};
    dora.Tell(me, Notice::GUEST_ARRIVED);
    Run(1);
    EXPECT_THAT(Kinds(dora), IsEmpty()) << "once he is home they fly together, and read how";
}

TEST_F(SquadsInBattle, CallWhoeverSaysYesLateUntilTheirLeaderIsOut) {
    GroupController::RemoveGroupMemberForAllClients(me);
    for (const char* const guest : {"9", "13"}) GroupInvitations::SendInviteToGroup(guest, "");
    // After 12 s both invitations have lapsed, but a late yes still counts. Ben gives his while
    // the match can be joined and is called to it; Eve comes after the leader's match is over, so
    // she becomes a member without a call.
    Run(12);
    ASSERT_EQ(GroupController::GetMyState(), GroupMember::State::SOLO) << "nobody has answered";
    RelayController::CreateRoom(7, "Shore", 0, "", "");
    ASSERT_TRUE(RunUntil([] { return BattleRoyaleController::instance && !Battle::IsComing(); }));
    const auto isCalled = [&](ChatGame::Player& guest) {
        Kinds(guest);
        Accepts(guest);
        RunFrames(2);
        EXPECT_TRUE(GroupController::IsMember(guest.id));
        return std::ranges::count(Kinds(guest), Notice::START_GROUP_GAME) > 0;
    };
    EXPECT_TRUE(isCalled(ben));
    BattleRoyaleController::instance->playerState = BattleRoyaleController::PlayerState::MATCH_OVER;
    EXPECT_FALSE(isCalled(eve)) << "that match is over for him";
}

// On players' maps friends want to shoot at each other, whoever else is there.
TEST_F(Squads, AreSpreadOverBothSidesOnPlayersMaps) {
    JoinAnna();
    Lobby lobby{[] { return 100 + Time::Real(); }};
    RoomGame leader{lobby, "7"}, stranger{lobby, "20"}, mine{lobby, me, RoomGame::OfThisMachine};
    Battle::Begin(GameMode::TeamBattle);
    leader.client->CreateRoom({.name = "shed"});
    stranger.client->JoinRoom("shed");
    Relay::JoinRoom("shed");
    for (const int side : {1, 2}) {
        leader.client->SetMyProperties({{"Team", side}});
        // The stranger stands opposite the leader with a high rate. In a TeamBattle the player
        // still joins the stranger's side, 3 - side, so 1 gives 2 and 2 gives 1: neither numbers
        // nor rates outweigh being against his friend. In CapturePoint he is on her side.
        stranger.client->SetMyProperties({{"Team", 3 - side}, {"Rate", 5000}});
        EXPECT_EQ(RoomEntrance::GetMyTeam(), 3 - side);
        Battle::Begin(GameMode::CapturePoint);
        EXPECT_EQ(RoomEntrance::GetMyTeam(), side) << "there they want to win together";
        Battle::Begin(GameMode::TeamBattle);
    }
    Relay::SetOffline(true);
}
