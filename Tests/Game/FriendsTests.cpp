/*
 * Plays friendships through between our running game and other players, who log in to the same
 * services over HTTP and are present in the same chat. A change travels on two ways: the services
 * keep the link itself, and a notice in the chat tells the other game, which may show it at once
 * and then goes by what the services say. The tests send both, only one of them, or a notice that
 * isn't true, and run frames until the list in FriendsController has the expected state. As
 * everything arrives with some delay, they wait with RunUntil instead of reading the state right
 * after an act.
 */
#include "FriendsController.h"

#include <gmock/gmock.h>

#include "AccountController.h"
#include "Acquaintance.h"
#include "Battle.h"
#include "BattleContactWindow.h"
#include "Engine/Data/Json.h"
#include "FriendsPanel.h"
#include "GameMode.h"
#include "MainScreenController.h"
#include "MenuType.h"
#include "Messages.h"
#include "NewInviteIndicator.h"
#include "PartnerGames.h"
#include "QuestionPanel.h"
#include "StartedGame.h"
#include "Tests/ChatGame.h"

using namespace FriendsSystem;
using Marrow::Enums::FriendshipAct;
using Marrow::Enums::FriendshipStatus;
using Notice = GlobalChat::MessageData::Type;

// Juniper is in his garage. Others are at the same services and in the same chat.
struct FriendsTests : StartedGame {
    // As a member it exists before the body of the constructor enters the garage.
    ChatGame chat;
    FriendsTests() { EnterGarage(); }

    // Copies share one player in the chat, so the lists of others that the tests loop over don't
    // open new connections.
    struct Other {
        std::string id, token;
        std::shared_ptr<ChatGame::Player> inChat;
    };
    std::string Ask(const std::string& path, const HttpRequest::Fields& fields) const {
        const Http::Request request = Http::Post(services.root + path, fields);
        // Our game goes on running frames meanwhile, so it may handle notices and answers while
        // this one waits.
        EXPECT_TRUE(RunUntil([&] { return request->IsDone(); }));
        return request->Body();
    }
    Other Enter(const std::string& name) {
        Json answer;
        // The name serves as the account too, so different names are different players, though all
        // have the same device.
        const std::string login = R"({"AccountUid":")" + name + R"(","DeviceUid":"x"})";
        Json::Parse(Ask("api/Account/Authorization", {{"data", login}}), answer);
        Other one{answer["UserId"].Text(), answer["Token"].Text(), nullptr};
        // The login knows nothing of the name, so it is set on its own, with the token that the
        // login has given.
        Ask("api/UserData/Name/Set", {{"val", name}, {"token", one.token}});
        one.inChat = std::make_shared<ChatGame::Player>(chat, one.id, name);
        return one;
    }
    static std::string Me() { return std::to_string(DAL::Settings::UserId()); }
    // As another one's game does it: it asks the services, and tells ours.
    void Do(const Other& one, FriendshipAct act, Notice notice) {
        // The services come first and are waited for. The notice makes our game ask them, and
        // their answer must already contain the act.
        Ask("api/Friend/Act", {{"act", std::to_string(int(act))}, {"friendId", Me()}, {"token", one.token}});
        one.inChat->Tell(Me(), notice);
    }
    static FriendshipStatus StatusOf(const Other& one) {
        const auto found = std::ranges::find(FriendsController::friends, std::stoll(one.id), &FriendFat::Id);
        // Somebody who isn't in the list and somebody without a link are the same to the tests.
        return found == FriendsController::friends.end() ? FriendshipStatus::NoLink : found->State;
    }
    static bool Becomes(const Other& one, FriendshipStatus status) {
        return RunUntil([&] { return StatusOf(one) == status; });
    }
    // What our game has told him last.
    static bool Hears(const Other& one, Notice notice) {
        bool hasHeard = false;
        return RunUntil([&] {
            // What is taken is gone from the player's queue, so a notice can be found only once,
            // and those of other types that come before it are lost. Who waits for two notices has
            // to ask for them in the order in which they come.
            for (const auto& heard : one.inChat->TakeHeard()) hasHeard |= heard.data.type == notice;
            return hasHeard;
        });
    }
    static std::string InvitesInGarage() {
        const Ref<Label> count = NewInviteIndicator::instance->Object()->GetBelow<Label>();
        // The sign around the number is switched off when nobody is waiting, and that reads as
        // empty here.
        return count->Object()->Parent()->OwnActive() ? count->ShownText() : "";
    }
    static std::string TextOf(const std::string& name) { return Scenes::Find(name)->Get<Label>()->ShownText(); }
};

TEST_F(FriendsTests, BothSeeEachChangeWithoutOpeningAnythingAnew) {
    const Other hazel = Enter("Hazel"), marlow = Enter("Marlow");
    MenuEvents::OpenMenuEvent(MenuType::Friends);
    // Until the list has come, it isn't known whether there is nobody.
    ASSERT_TRUE(RunUntil([] { return FriendsController::isLoaded; }));
    RunFrames(2);
    EXPECT_TRUE(IsShown("nobody"));

    Do(hazel, FriendshipAct::SendInvite, Notice::INVITE_FRIEND);
    hazel.inChat->Tell(Me(), Notice::INVITE_FRIEND);  // twice
    ASSERT_TRUE(RunUntil([] { return IsShown("friend name") && TextOf("friend name") == "Hazel"; }));
    EXPECT_FALSE(IsShown("nobody"));
    EXPECT_EQ(InvitesInGarage(), "1");
    // The second notice about the same invitation must not make a second row.
    EXPECT_EQ(Scenes::FindAll<FriendSlot>().size(), 1u);

    // From here on both sides are looked at: our list, and what Hazel's game is told.
    FriendsController::AcceptInvite(std::stoll(hazel.id));
    ASSERT_TRUE(Becomes(hazel, FriendshipStatus::Friendship));
    RunFrames(3);
    EXPECT_TRUE(Hears(hazel, Notice::ACCEPT_FRIEND));
    EXPECT_TRUE(IsShown("is there"));
    EXPECT_EQ(InvitesInGarage(), "");

    // The handler stays with Messages after this, so it holds the text by a shared pointer and not
    // by a reference to the stack.
    const auto read = std::make_shared<std::string>();
    Messages::onShow.Add([=](const std::string& text, float) { *read = text; });
    EXPECT_TRUE(FriendsController::AddFriend(marlow.id, "Marlow"));
    // The first call has put him into the list already, before the services answer, and that is
    // enough to refuse the second.
    EXPECT_FALSE(FriendsController::AddFriend(marlow.id, "Marlow")) << "once";
    ASSERT_TRUE(Hears(marlow, Notice::INVITE_FRIEND));
    ASSERT_TRUE(Becomes(marlow, FriendshipStatus::InviteSent));
    marlow.inChat->Tell(Me(), Notice::ACCEPT_FRIEND);  // but has not accepted
    ASSERT_TRUE(RunUntil([&] { return *read == Localization::Text("1164"); }));
    // Now the services know of it as well, so this time the friendship stays.
    Do(marlow, FriendshipAct::AcceptInvite, Notice::ACCEPT_FRIEND);
    EXPECT_TRUE(RunUntil([&] { return *read == Localization::Text("friends.agreed", "Marlow"); }));
    ASSERT_TRUE(Becomes(marlow, FriendshipStatus::Friendship));
    RunFrames(2);
    EXPECT_EQ(Scenes::FindAll<FriendSlot>().size(), 2u);

    // One link is ended by the other side and one by ours; both must vanish from the list.
    Do(hazel, FriendshipAct::DeleteLink, Notice::DELETE_FRIEND);
    EXPECT_TRUE(Becomes(hazel, FriendshipStatus::NoLink));
    FriendsController::DeleteFriend(std::stoll(marlow.id));
    ASSERT_TRUE(Becomes(marlow, FriendshipStatus::NoLink));
    RunFrames(3);
    EXPECT_TRUE(IsShown("nobody"));
    // Asks with Marlow's token, to see that the link is gone for him too and not just in our list.
    EXPECT_THAT(Ask("api/Friend/Get", {{"token", marlow.token}}), testing::HasSubstr("\"Items\":[]"));
}

TEST_F(FriendsTests, WhoIsNoFriendAnyMoreIsAskedForAgain) {
    const Other hazel = Enter("Hazel");
    MenuEvents::OpenMenuEvent(MenuType::Friends);
    Do(hazel, FriendshipAct::SendInvite, Notice::INVITE_FRIEND);
    ASSERT_TRUE(Becomes(hazel, FriendshipStatus::InviteReceived));
    FriendsController::AcceptInvite(std::stoll(hazel.id));
    ASSERT_TRUE(Becomes(hazel, FriendshipStatus::Friendship));
    // Lets her in without a further question, a right that has to end together with the
    // friendship.
    Acquaintance::LetIn(hazel.id);  // they have played together
    RunFrames(3);
    // This only opens a question. The link is ended by the click on "yes", once the question has
    // had its frames to appear.
    Scenes::FindFirst<FriendSlot>()->RemoveFriend();
    RunFrames(3);
    Scenes::Find("yes")->Get<Button>()->Click();
    ASSERT_TRUE(Becomes(hazel, FriendshipStatus::NoLink));
    EXPECT_FALSE(Acquaintance::IsLetIn(hazel.id));
}

TEST_F(FriendsTests, AnInvitationWithoutANoticeIsFoundAlsoAfterTheWorkbench) {
    const Other hazel = Enter("Hazel");
    // The list has to be complete before she asks, or its first answer could bring the invitation
    // and prove nothing.
    ASSERT_TRUE(RunUntil([] { return FriendsController::isLoaded; }));
    MainScreenController::SwitchToCraft();
    Run(1);
    const std::string act = std::to_string(int(FriendshipAct::SendInvite));
    // No notice follows, so our game can learn of this only by asking the services again, which it
    // does on the way back to the garage.
    Ask("api/Friend/Act", {{"act", act}, {"friendId", Me()}, {"token", hazel.token}});  // her game ends in that moment
    MainScreenController::SwitchToGarage();
    EXPECT_TRUE(RunUntil([&] { return StatusOf(hazel) == FriendshipStatus::InviteReceived; }));
}

TEST_F(FriendsTests, WhatOnlyTheChatSaysDoesNotLast) {
    const Other mallory = Enter("Mallory");
    FriendsController::GetFriendList();
    ASSERT_TRUE(RunUntil([] { return FriendsController::isLoaded; }));
    // The services know nothing of any of these, so whatever the notices put into the list has to
    // be gone once the services have answered.
    for (const Notice notice : {Notice::INVITE_FRIEND, Notice::ACCEPT_FRIEND, Notice::DELETE_FRIEND})
        mallory.inChat->Tell(Me(), notice);
    Run(1);
    EXPECT_TRUE(FriendsController::friends.empty());
    EXPECT_TRUE(FriendsController::AddFriend(mallory.id, "Mallory"));
    ASSERT_TRUE(Hears(mallory, Notice::INVITE_FRIEND));
    const auto wasBelieved = std::make_shared<bool>();  // for less than a frame, when the services are quick
    // Looks at each update from within, because a state that comes and goes between two looks of
    // RunUntil would be missed.
    FriendsController::onFriendsUpdated.Add([=] { *wasBelieved |= StatusOf(mallory) == FriendshipStatus::Friendship; });
    mallory.inChat->Tell(Me(), Notice::ACCEPT_FRIEND);  // but has not accepted
    EXPECT_TRUE(RunUntil([&] { return *wasBelieved; }));
    // The services still have an invitation without an answer, and their state takes the place of
    // what was believed.
    EXPECT_TRUE(Becomes(mallory, FriendshipStatus::InviteSent));
}

TEST_F(FriendsTests, EachAnswerBelongsToItsOwnQuestion) {
    const Other hazel = Enter("Hazel");
    ASSERT_TRUE(RunUntil([] { return FriendsController::isLoaded; }));
    // This question leaves before the two invitations, so its answer contains neither. It must not
    // remove what was added after it was asked.
    FriendsController::CheckFriendList();  // its answer knows nothing of what follows
    // Nobody has this id. The entry is made at first and has to disappear when the services don't
    // confirm it, without taking Hazel's along.
    EXPECT_TRUE(FriendsController::AddFriend("99", "Nobody"));
    EXPECT_TRUE(FriendsController::AddFriend(hazel.id, "Hazel"));
    const auto wasForgotten = std::make_shared<bool>();
    // Collects over all updates, so that even one list without Hazel is noticed later.
    FriendsController::onFriendsUpdated.Add([=] { *wasForgotten |= StatusOf(hazel) == FriendshipStatus::NoLink; });
    EXPECT_TRUE(Hears(hazel, Notice::INVITE_FRIEND));
    EXPECT_FALSE(*wasForgotten);
    const auto isOnlyHazelAsked = [&] {
        return FriendsController::friends.size() == 1 && StatusOf(hazel) == FriendshipStatus::InviteSent;
    };
    EXPECT_TRUE(RunUntil(isOnlyHazelAsked)) << "there is no 99";
    // None of these is an id: nothing at all, letters, a number with letters behind it, and twenty
    // digits, which are too many for 64 bits. They have to be refused without an exception.
    for (const char* const id : {"", "abc", "12abc", "99999999999999999999"}) {
        EXPECT_FALSE(FriendsController::IsOurFriend(id)) << id;
        EXPECT_FALSE(FriendsController::CanSendInvite(id)) << id;
        EXPECT_FALSE(FriendsController::AddFriend(id, "")) << id;
    }
    // Neither oneself nor somebody who has been asked already can be invited.
    EXPECT_FALSE(FriendsController::CanSendInvite(Me()));
    EXPECT_FALSE(FriendsController::CanSendInvite(hazel.id));
}

TEST_F(FriendsTests, TwoWhoAskEachOtherAtOnceReadThatTheyAreFriends) {
    const Other hazel = Enter("Hazel"), marlow = Enter("Marlow");
    ASSERT_TRUE(RunUntil([] { return FriendsController::isLoaded; }));
    // Only the services hear of it, and Hazel sends no notice, so our game asks her without
    // knowing that she has asked as well.
    Ask("api/Friend/Act",
        {{"act", std::to_string(int(FriendshipAct::SendInvite))}, {"friendId", Me()}, {"token", hazel.token}});
    const auto read = std::make_shared<std::string>();
    Messages::onShow.Add([=](const std::string& text, float) { *read = text; });
    for (const Other& one : {hazel, marlow}) {
        FriendsController::AddFriend(one.id, "");  // of whose invitation nothing is heard yet
        EXPECT_TRUE(RunUntil([&] { return !read->empty(); }));
        // The text is taken out, so that the next round waits for a new message instead of finding
        // the old one. Hazel's invitation meets ours and makes a friendship at once, while Marlow
        // has only been asked.
        EXPECT_EQ(std::exchange(*read, ""), Localization::Text(one.id == hazel.id ? "friends.both" : "1164"));
    }
}

TEST_F(FriendsTests, WhoAsksSomebodyWhoHasAskedHimReadsThatTheyAreFriends) {
    const Other hazel = Enter("Hazel");
    ASSERT_TRUE(RunUntil([] { return FriendsController::isLoaded; }));
    // Unlike in the test before, our game knows of the invitation when it asks her in turn.
    Do(hazel, FriendshipAct::SendInvite, Notice::INVITE_FRIEND);
    ASSERT_TRUE(Becomes(hazel, FriendshipStatus::InviteReceived));
    const auto read = std::make_shared<std::string>();
    Messages::onShow.Add([=](const std::string& text, float) { *read = text; });
    FriendsController::AddFriend(hazel.id, "Hazel");  // in a match nothing else would tell him
    EXPECT_TRUE(RunUntil([&] { return *read == Localization::Text("friends.both"); }));
}

TEST_F(FriendsTests, WhoFightsReadsWhoWantsToBeHisFriend) {
    const Other hazel = Enter("Hazel"), marlow = Enter("Marlow");
    ASSERT_TRUE(RunUntil([] { return FriendsController::isLoaded; }));
    const auto read = std::make_shared<std::string>();
    // Adds the texts up, so that an empty one proves that no message came at all, and a single one
    // that it came once.
    Messages::onShow.Add([=](const std::string& text, float) { *read += text; });
    const auto loads = [](const Other& one) {
        return RunUntil([&] {
            const auto found = std::ranges::find(FriendsController::friends, std::stoll(one.id), &FriendFat::Id);
            // The entry may be there before its name is, and the message needs the name, so this
            // waits for both.
            return found != FriendsController::friends.end() && !found->Name.empty();
        });
    };
    Do(hazel, FriendshipAct::SendInvite, Notice::INVITE_FRIEND);
    EXPECT_TRUE(loads(hazel));
    EXPECT_EQ(*read, "") << "the garage counts her";
    // In a match the number in the garage can't be seen, so a message has to tell him.
    Battle::Begin(GameMode::Arena);
    Do(marlow, FriendshipAct::SendInvite, Notice::INVITE_FRIEND);
    EXPECT_TRUE(loads(marlow));
    EXPECT_EQ(*read, Localization::Text("friends.asks", "Marlow"));
}

TEST_F(FriendsTests, SomebodyFromAMatchIsBefriendedOrReported) {
    const Other hazel = Enter("Hazel");
    // Opens the window as a match does, with a name and an id, and gives back the one that is
    // open.
    const auto meet = [&] {
        MenuEvents::OpenMenuEvent(
            MenuType::BattleContact, std::make_shared<MenuBattleContactParams>("Hazel", std::stoll(hazel.id)));
        return Scenes::FindFirst<BattleContactWindow>();
    };
    meet()->AddToFriend();
    // The window closes by itself after the invitation.
    Run(1);
    EXPECT_FALSE(Scenes::FindFirst<BattleContactWindow>());
    EXPECT_TRUE(Hears(hazel, Notice::INVITE_FRIEND));

    meet()->Complaint();
    Scenes::FindFirst<BattleContactWindow>()->SendComplaint();
    Run(1);
    ASSERT_TRUE(Scenes::FindFirst<BattleContactWindow>()) << "he has to say why";
    // Without a reason the complaint was held back and the window stayed. The entry at 1 is the
    // one that arrives as "insults".
    Scenes::Find("reason")->Get<DropDown>()->Choose(1);
    Scenes::FindFirst<BattleContactWindow>()->SendComplaint();
    Run(1);
    EXPECT_FALSE(Scenes::FindFirst<BattleContactWindow>());
    const auto complaints = [&] {
        // The services write this file, so it is read anew at each look until the complaint has
        // got there.
        std::ifstream file(services.folder / "complaints.txt");
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    ASSERT_TRUE(RunUntil([&] { return !complaints().empty(); }));
    EXPECT_THAT(complaints(), testing::HasSubstr(" complains about " + hazel.id + " \"Hazel\": \"insults\" in "));
}

TEST_F(FriendsTests, WhoCantAskAgainIsOnlyDeclinedAfterAQuestion) {
    const Other hazel = Enter("Hazel");
    MenuEvents::OpenMenuEvent(MenuType::Friends);
    Do(hazel, FriendshipAct::SendInvite, Notice::INVITE_FRIEND);
    ASSERT_TRUE(Becomes(hazel, FriendshipStatus::InviteReceived));
    RunFrames(2);
    Scenes::FindFirst<FriendSlot>()->DeleteInvite();
    // Time enough for a decline to get through, had one been sent without waiting for the answer.
    Run(1);
    EXPECT_EQ(StatusOf(hazel), FriendshipStatus::InviteReceived);
    ASSERT_TRUE(IsShown("yes"));
    Scenes::Find("yes")->Get<Button>()->Click();
    EXPECT_TRUE(Becomes(hazel, FriendshipStatus::NoLink));
}

TEST_F(FriendsTests, AllInvitationsAreDeclinedAtOnce) {
    const Other hazel = Enter("Hazel"), marlow = Enter("Marlow"), juno = Enter("Juno");
    MenuEvents::OpenMenuEvent(MenuType::Friends);
    Do(hazel, FriendshipAct::SendInvite, Notice::INVITE_FRIEND);
    ASSERT_TRUE(Becomes(hazel, FriendshipStatus::InviteReceived));
    // Hazel becomes a friend first, to show that declining all leaves friends alone.
    FriendsController::AcceptInvite(std::stoll(hazel.id));
    ASSERT_TRUE(Becomes(hazel, FriendshipStatus::Friendship));
    for (const Other& one : {marlow, juno}) {
        Do(one, FriendshipAct::SendInvite, Notice::INVITE_FRIEND);
        // Each invitation is awaited before the next one is made, so both are in the list when all
        // are declined.
        ASSERT_TRUE(Becomes(one, FriendshipStatus::InviteReceived));
    }
    RunFrames(2);
    ASSERT_TRUE(IsShown("decline all"));
    Scenes::FindFirst<FriendsPanel>()->DeclineAll();
    RunFrames(2);
    Scenes::FindFirst<QuestionPanel>()->OnPressYes();
    EXPECT_TRUE(Becomes(marlow, FriendshipStatus::NoLink) && Becomes(juno, FriendshipStatus::NoLink));
    // Late answers get a second to arrive before it is checked that Hazel is still a friend. With
    // no invitation left, the button has to be gone too.
    Run(1);
    EXPECT_EQ(StatusOf(hazel), FriendshipStatus::Friendship);
    EXPECT_FALSE(IsShown("decline all"));
}

TEST_F(FriendsTests, AGuestKnowsHisHostWhateverPartnersThatOneHas) {
    // Starts with a new account in the same process and gives its id.
    const auto enterAsAnother = [] {
        AccountController::BeginAnew();
        EnterGarage();
        return Me();
    };
    Options::Read({"--set", "LetsFriendsIn=1"});
    const std::string host = enterAsAnother();
    // From here on the game starts with the options of a partner game, so the next account enters
    // as a guest.
    Options::Read(PartnerGames::OptionsIn("island"));
    Options::Read({"--set", "PartnerIn="});  // here he stays
    // If it were the same account, he would be his own host and the check below would say nothing.
    ASSERT_NE(enterAsAnother(), host);
    EXPECT_THAT(Ask("api/Account/Authorization", {{"data", R"({"AccountUid":"guest","DeviceUid":"x"})"}}),
        testing::HasSubstr("\"HostId\":" + host));
}
