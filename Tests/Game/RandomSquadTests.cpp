/*
 * Has the player and two friends do random things with squads, then asks whether invitations still
 * work. An Evening holds the deeds as a list of names, functions and pauses, and the runner from
 * RandomDeeds.h gets a fresh one from the function handed to it. WhatIsWrong first brings
 * everybody back to a quiet garage, then lets Eve invite the player and has Dora come into his
 * squad. Both kinds of player go through it: one who lets friends in, and a guest of Anna's.
 */
#include "AccountController.h"
#include "Engine/Program/Options.h"
#include "GroupInvitations.h"
#include "MenuController.h"
#include "Squads.h"
#include "Tests/RandomDeeds.h"

// An evening in the garage and away from it, with two friends who do what they like. Eve and Dora come afterwards.
struct Evening : Squads {
    std::vector<RandomDeed> deeds;
    const bool isHost;

    // The deeds keep this and pointers to anna and ben, so an Evening has to stay where it was
    // built. A copy would still act on the old one.
    explicit Evening(bool hosts) : isHost(hosts) {
        if (isHost) Options::Read({"--set", "LetsFriendsIn=1"});
        else AccountController::HostId = std::stoll(anna.id);
        Write("Scenes/Arena1.xml", "<scene/>");
        constexpr int pause = 150;
        deeds = {
            {"he says yes", [] { Answer("yes"); }, pause},
            {"he says no", [] { Answer("no"); }, pause},
            {"he goes away", [] { Scenes::Load("Arena1"); }, pause},
            {"he comes home", &ComeHome, pause},
            {"he leaves his squad", [this] { GroupController::RemoveGroupMemberForAllClients(me); }, pause},
            {"he waits", [] {}, 600},
        };
        for (ChatGame::Player* const other : {&anna, &ben}) {
            // Used only inside this turn of the loop, so it may refer to its surroundings. The
            // deeds themselves run much later and therefore capture by value.
            const auto add = [&](const char* does, const std::function<void()>& deed) {
                deeds.push_back({other->name + does, deed, pause});
            };
            const auto is = [=](ChatClient::Presence where) { return [=] { other->client.SetPresence(where); }; };
            add(" is asked by him", [=] { GroupInvitations::SendInviteToGroup(other->id, other->name); });
            add(" says yes", [=, this] { Accepts(*other); });
            add(" says no", [=, this] { other->Tell(me, Notice::DECLINE_GROUP); });
            add(" asks him", [=, this] { Invites(*other); });
            add(" leaves the squad", [=, this] { other->Tell(me, Notice::DELETE_GROUP_MEMBER, other->id); });
            add(" comes as a guest", [=, this] { other->Tell(me, Notice::GUEST_ARRIVED); });
            add(" is gone", is(ChatClient::Presence::Offline));
            add(" plays", is(ChatClient::Presence::Playing));
            add(" is back", is(ChatClient::Presence::Online));
        }
    }
    // A gtest fixture can't be constructed without a body. This one is built by hand and its body
    // has nothing to do.
    void TestBody() override {}

    static void Answer(const char* button) {
        // A random answer often comes when nobody has asked, or when the open menu has no such
        // button; it then does nothing.
        if (MenuController::IsAnyOpened() && Scenes::Find(button)) Scenes::Find(button)->Get<Button>()->Click();
    }
    static void ComeHome() {
        if (Scenes::Active().Name() == "GaragePlayer") return;
        Scenes::Load("GaragePlayer");
        RunFrames(2);
        // Made only if none is left, as coming home a second time must not give him two chats.
        if (!GlobalChat::ChatController::instance) Make("Chat")->Add<GlobalChat::ChatController>();
    }
    // Ends what the random deeds have left behind: both friends leave, he leaves, and waiting
    // questions are refused. One refusal can bring up the next question, hence three rounds.
    void LeaveAll() {
        ComeHome();
        for (ChatGame::Player* const other : {&anna, &ben}) other->Tell(me, Notice::DELETE_GROUP_MEMBER, other->id);
        GroupController::RemoveGroupMemberForAllClients(me);
        for (int i = 0; i < 3; i++) {
            Run(2);
            Answer("no");
            Pass(61);  // strangers ask once a minute
        }
    }
    // Gives an empty text if all is well, otherwise the first thing that failed. The order counts:
    // Eve has to be out of the squad again, and time has to pass, before Dora's turn.
    std::string WhatIsWrong() {
        LeaveAll();
        if (MenuController::IsAnyOpened()) return "A question stays open";
        Invites(eve);
        Run(2);
        if (!MenuController::IsAnyOpened()) return "Nobody shows him that Eve asks him";
        Answer("yes");
        Run(1);
        if (GroupController::GetLeaderID() != eve.id) return "He says yes to Eve and isn't in her squad";
        eve.Tell(me, Notice::DELETE_GROUP_MEMBER, eve.id);
        Pass(75);
        // Comes into the chat only now, so nothing that happened during the random deeds can
        // concern her.
        ChatGame::Player dora{chat, "11", "Dora"};
        Run(1);
        // A host waits for her to arrive and agrees to her, anybody else invites her himself. Both
        // ways must end with the same notice to her.
        if (isHost) {
            dora.Tell(me, Notice::GUEST_ARRIVED);
            Run(3);
            Answer("yes");
        } else GroupInvitations::SendInviteToGroup(dora.id, dora.name);
        Run(2);
        return std::ranges::count(Kinds(dora), Notice::INVITE_TO_GROUP) ? "" : "Dora isn't asked into his squad";
    }
};

TEST(StillAnswers, AHostAmongHisFriends) {
    AskAfterRandomDeeds(100, [] { return Evening(true); });
}
TEST(StillAnswers, AGuestAmongHisFriends) {
    AskAfterRandomDeeds(100, [] { return Evening(false); });
}
