/*
 * Puts the player, logged in as 42, into a garage with the chat and the group controller running,
 * and three others on the same chat who can send his game notices. A test lets one of them tell
 * something, runs frames until the game has dealt with it, then looks at the texts he was shown,
 * at what the others heard and at the list of members.
 */
#pragma once
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "FriendsController.h"
#include "GameWorld.h"
#include "GroupController.h"
#include "Messages.h"
#include "Tests/ChatGame.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"

using Notice = GlobalChat::MessageData::Type;

// The player among people who can say to his game whatever they like.
struct Squads : LoggedInWorld {
    ChatGame chat;
    ChatGame::Player anna{chat, "7", "Anna"}, ben{chat, "9", "Ben"}, eve{chat, "13", "Eve"};
    const std::string me = "42";
    std::vector<std::string> read;  // by the player

    Squads() {
        SignInNowhere(42);
        UserData::Name = "Juniper";
        UserData::Level = 6;
        // A garage of menus only; the file has to be there before Load asks for it.
        Write("Scenes/GaragePlayer.xml", "<scene><object name=\"Menus\"><MenuController/></object></scene>");
        Scenes::Load("GaragePlayer");
        RunFrames(2);
        Messages::onShow.Add([this](const std::string& text, float) { read.push_back(text); });
        Make("Chat")->Add<GlobalChat::ChatController>();
        GroupController::Instance();
        Run(1.5);
    }
    static std::string Member(const std::string& id, const std::string& name, int state,
        const std::string& version = GameSettings::Version().Print()) {
        return R"({"userId":")" + id + R"(","nickName":")" + name + R"(","skin":"skin1","state":)" +
            std::to_string(state) + R"(,"rating":900,"level":8,"version":")" + version + R"("})";
    }
    // As its leader tells it.
    static std::string Of(const std::vector<std::pair<std::string, std::string>>& members) {
        // The empty json marks the leader: he brings the opening brace and gets state 1, those
        // after him a comma and state 2. Anna and Ben give
        // {"7":{..."state":1...},"9":{..."state":2...}}. The list needs at least its leader.
        std::string json;
        for (const auto& [id, name] : members)
            json += (json.empty() ? "{\"" : ",\"") + id + "\":" + Member(id, name, json.empty() ? 1 : 2);
        return json + "}";
    }
    static void Befriend(int64_t player) {
        FriendsSystem::FriendsController::isLoaded = true;
        FriendsSystem::FriendFat& one = FriendsSystem::FriendsController::friends.emplace_back();
        one.Id = player;
        one.State = Marrow::Enums::FriendshipStatus::Friendship;
        FriendsSystem::FriendsController::onFriendsUpdated();
        Run(1.5);
    }
    static std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const GroupMember& member : GroupController::GetMembersList()) names.push_back(member.nickName);
        return names;
    }
    // LEADER_IS_THERE is left out, since how often it comes depends on how long the test ran.
    static std::vector<Notice> Kinds(ChatGame::Player& player) {
        std::vector<Notice> kinds;
        for (const auto& heard : player.TakeHeard())
            if (heard.data.type != Notice::LEADER_IS_THERE) kinds.push_back(heard.data.type);
        return kinds;
    }
    static void Click(const std::string& button) {
        // A missing button ends only this method; the test that called it goes on, marked as
        // failed.
        ASSERT_TRUE(Scenes::Find(button)) << button;
        Scenes::Find(button)->Get<Button>()->Click();
        RunFrames(3);
    }
    // Long times, in which nobody looks at each frame.
    static void Pass(double seconds) {
        // Whole steps only: 2.5 makes three of them (2.5, 1.5, 0.5).
        for (; seconds > 0; seconds--) Frame::Run(1);
    }
    std::vector<std::string> TakeRead() { return std::exchange(read, {}); }
    static std::string Say(const char* text, const std::string& name = "") { return Localization::Text(text, name); }

    // What their games say: a guest comes into his squad, or somebody who is alone asks him into hers.
    void Accepts(ChatGame::Player& guest) { guest.Tell(me, Notice::ACCEPT_GROUP, Member(guest.id, guest.name, 2)); }
    void Invites(ChatGame::Player& leader) { leader.Tell(me, Notice::INVITE_TO_GROUP, Of({{leader.id, leader.name}})); }
    // Meanwhile her game says that it is there.
    void RunWithAnna(int seconds) {
        // She speaks before each two seconds, not after, so the first stretch is covered too. An
        // odd number is rounded up: 5 runs 6 seconds.
        for (int i = 0; i < seconds; i += 2) {
            anna.Tell(me, Notice::LEADER_IS_THERE);
            Run(2);
        }
    }
    // Clears what both sides got on the way, so that a test sees only what comes after the
    // joining.
    void JoinAnna() {
        Invites(anna);
        RunFrames(3);
        Click("yes");
        ASSERT_EQ(GroupController::GetLeaderID(), "7");
        anna.TakeHeard();
        TakeRead();
    }
};
