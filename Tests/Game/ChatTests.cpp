/*
 * Tests the game's ChatController against a chat service that lives within the test. Ann is played
 * by a bare client, while the player's side runs through the controller and moves on with the
 * frames. What reaches him shows in the public lines that the fixture gathers, in the private ones
 * that the controller keeps, and in its events. Some tests stop the service's clock or break the
 * line, to see its limits and how a connection is found again.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "Engine/Data/Localization.h"
#include "GameMode.h"
#include "Tests/ChatGame.h"
#include "Tests/Game/GameWorld.h"

using namespace GlobalChat;
using Kind = MessageData::Type;
using testing::ElementsAre;

// The player and Ann meet in the chat.
struct Chat : LoggedInWorld {
    // The listener is added before the controller is made, so that not even the first lines are
    // missed. The frames after it let the controller connect.
    Chat() {
        StoredSettings::OpenAccount("his");
        ChatController::onPublicMessages.Add([this](const std::string&, const auto& messages) {
            for (const auto& [sender, data] : messages) lines.push_back(data.userNickName + ": " + data.message);
        });
        controller = Make("Chat")->Add<ChatController>();
        RunFrames(3);
    }
    // Of everybody's lines, those that reach the player.
    std::vector<std::string> Lines() { return std::exchange(lines, {}); }
    // Before Ann, who is made with it and must go before it does.
    ChatGame chat;
    ChatGame::Player ann{chat, "7", "Ann"};
    Ref<ChatController> controller;
    std::vector<std::string> lines;
};

TEST_F(Chat, BringsWhatPeopleWriteInTheirLanguages) {
    ann.Say(Localization::Language(), "hello");
    ann.Say("Global", "not for him");
    // Sent past Ann's own wrapping, as bare text that is not a message. It must be dropped without
    // harm to the lines after it.
    ann.client.Publish(Localization::Language(), "nonsense");
    // The color tag is taken out, and his own line comes back to him with no name in front: ":
    // hi".
    controller->SendNewMessage("[ff0000]hi");
    RunFrames(2);
    EXPECT_THAT(Lines(), ElementsAre("Ann: hello", ": hi"));

    // Entering again brings the earlier lines once more, each a single time and in the old order.
    controller->Initialize();  // as the window does when it opens
    RunFrames(3);
    EXPECT_THAT(Lines(), ElementsAre("Ann: hello", ": hi"));
}

TEST_F(Chat, KeepsPrivateLinesUntilTheyAreRead) {
    ann.Tell(ChatController::MyChatId(), Kind::MESSAGE, "psst");
    RunFrames(2);
    EXPECT_TRUE(controller->HaveCashedMessages("7"));
    // What he answers is kept beside what he got, so that the talk can be shown whole: two lines
    // below, hers first.
    controller->SendNewPrivateMessage("7", "yes?", Kind::MESSAGE);
    ASSERT_EQ(ann.TakeHeard().size(), 1u);

    controller->Object()->Destroy();  // the game is left before he has read it
    RunFrames(2);
    // A new controller with nothing in memory: the lines must have been stored outside the old
    // one.
    controller = Make("Chat")->Add<ChatController>();
    // Taking them also removes them, so there are none afterwards.
    const auto taken = controller->TakeCashedMessages("7");
    ASSERT_EQ(taken.size(), 2u);
    EXPECT_EQ(taken[0].messageData.message, "psst");
    EXPECT_EQ(taken[1].senderId, ChatController::MyChatId());
    EXPECT_FALSE(controller->HaveCashedMessages("7"));
}

TEST_F(Chat, TellsNoticesByTheirKind) {
    std::vector<std::string> invited;
    // Each kind has its own event, so this hears friend invitations and nothing else.
    ChatController::OnPrivate(Kind::INVITE_FRIEND).Add([&](const std::string& sender, const MessageData& data) {
        invited.push_back(sender + data.userNickName);
    });
    ann.Tell(ChatController::MyChatId(), Kind::INVITE_FRIEND);
    // Two numbers that are cast to a kind. They must neither reach the listener above nor upset
    // the controller.
    ann.Tell(ChatController::MyChatId(), Kind(14));
    ann.Tell(ChatController::MyChatId(), Kind(-1));
    RunFrames(2);
    EXPECT_THAT(invited, ElementsAre("7Ann"));
}

TEST_F(Chat, KnowsWhoIsThere) {
    controller->WatchFriends({"7"});
    RunFrames(2);
    EXPECT_TRUE(controller->FriendIsOnline("7"));
    ann.client.Disconnect();
    RunFrames(2);
    EXPECT_FALSE(controller->FriendIsOnline("7"));
}

TEST_F(Chat, SaysThatHePlaysAndEndsWhereHeDoesNeither) {
    Write("Scenes/Elsewhere.xml", "<scene/>");
    ann.client.Watch({ChatController::MyChatId()});
    // Loads a scene that has no chat of its own and lets Ann take in what she is told about him.
    const auto goElsewhere = [&] {
        Scenes::Load("Scenes/Elsewhere");
        RunFrames(3);
        ann.client.Pump();
    };
    // In a battle the controller outlives the change of scene, shows him as Playing and goes on
    // gathering private lines.
    Battle::Begin(GameMode::Arena);
    goElsewhere();
    EXPECT_EQ(ann.seen, ChatClient::Presence::Playing);
    ann.Tell(ChatController::MyChatId(), Kind::MESSAGE, "when you are back");
    RunFrames(2);
    EXPECT_TRUE(ChatController::instance->HaveCashedMessages("7")) << "he reads it afterwards";
    // With no battle and no chat in the scene nothing needs the controller, so it ends and he is
    // shown as Offline.
    Battle::End();
    goElsewhere();
    EXPECT_EQ(ann.seen, ChatClient::Presence::Offline);
    EXPECT_FALSE(ChatController::instance);
}

TEST_F(Chat, ABrokenLineIsFoundAgainAndNobodyNotices) {
    int away = 0;
    ChatController::onDisconnected.Add([&] { away++; });
    chat.StopClock();
    chat.Break();
    // Both write while the line is broken. Each message must arrive once the line is back, and
    // only once.
    ann.Tell(ChatController::MyChatId(), Kind::MESSAGE, "still there?");
    controller->SendNewPrivateMessage("7", "", Kind::INVITE_TO_GROUP);
    EXPECT_TRUE(controller->IsConnected());
    for (int i = 0; i < 3; i++) {
        ann.client.Pump();
        RunFrames(1);
    }
    // Only Ann's line: the invitation he sent is no part of the talk to be read.
    EXPECT_EQ(controller->TakeCashedMessages("7").size(), 1u);
    EXPECT_EQ(ann.TakeHeard().size(), 1u);
    EXPECT_EQ(away, 0);
}

TEST_F(Chat, FriendsSeeWhoIsReallyAway) {
    std::vector<int> seen;
    ChatController::onFriendStatusChanged.Add(
        [&](const std::string&, ChatClient::Presence presence) { seen.push_back(int(presence)); });
    controller->WatchFriends({"7"});
    RunFrames(2);
    chat.StopClock();
    chat.Break();
    ann.TakeHeard();
    // Time for both to find the line again. The friend's state was 2 and must not flicker for
    // that.
    RunFrames(3);
    EXPECT_THAT(seen, ElementsAre(2));
    // A new client under the same number is no continued connection: friends are told 0 and then
    // 2.
    ChatGame::Player restarted(chat, "7", "Ann");  // her game was killed
    RunFrames(2);
    EXPECT_THAT(seen, ElementsAre(2, 0, 2));
}

TEST_F(Chat, WhoFloodsIsOnlyUnheard) {
    // With the clock still, no time passes that could allow her more lines: 5 of the 30 get
    // through and 25 are refused.
    chat.StopClock();
    for (int i = 0; i < 30; i++) ann.Say(Localization::Language(), std::to_string(i));
    RunFrames(2);
    EXPECT_THAT(Lines(), ElementsAre("Ann: 0", "Ann: 1", "Ann: 2", "Ann: 3", "Ann: 4"));
    EXPECT_EQ(chat.TakeRefused().size(), 25u);
    // A channel that is not offered and a private line of 200 KiB are both refused.
    ann.client.Publish("a channel of her own", "");
    ann.client.SendPrivate(ChatController::MyChatId(), std::string(200 << 10, 'x'));
    EXPECT_EQ(chat.TakeRefused().size(), 2u);
    ChatGame::Player eve(chat, "66", "Eve");
    // Ten lines of 140 KiB, about 1.4 MiB together. They must not crowd out Ann's short one.
    for (int i = 0; i < 10; i++) eve.client.SendPrivate(ChatController::MyChatId(), std::string(140 << 10, 'x'));
    ann.Tell(ChatController::MyChatId(), Kind::MESSAGE, "sorry");
    RunFrames(2);
    EXPECT_TRUE(controller->HaveCashedMessages("7"));
}

TEST_F(Chat, NobodySpeaksInTheNameOfAnother) {
    // "ann " counts as the same name as "Ann", whatever the case and the space at its end, so it
    // gets a number. The last "Juniper" is marked as a host and keeps the plain name, though the
    // stranger came first.
    ChatGame::Player second(chat, "8", "ann "), stranger(chat, "9", "Juniper"), host(chat, "10", "Juniper", "", true);
    for (ChatGame::Player* const one : {&second, &stranger, &ann, &host}) one->Say(Localization::Language(), "it's me");
    RunFrames(3);
    EXPECT_THAT(Lines(), ElementsAre("ann [1]: it's me", "Juniper[1]: it's me", "Ann: it's me", "Juniper: it's me"));
}

TEST_F(Chat, OneAddressNeitherFillsItNorBesiegesAnybody) {
    for (int i = 0; i < 50; i++) ann.Say(Localization::Language(), "hello " + std::to_string(i));
    // Thirty accounts with numbers of their own that share one address, "hers". The limits must
    // count them together.
    std::vector<std::unique_ptr<ChatGame::Player>> eves;  // an account costs nothing
    for (int i = 100; i < 130; i++)
        eves.push_back(std::make_unique<ChatGame::Player>(chat, std::to_string(i), "Eve " + std::to_string(i), "hers"));
    int invitations = 0;
    ChatController::OnPrivate(Kind::INVITE_TO_GROUP).Add([&](const std::string&, const MessageData&) {
        invitations++;
    });
    for (const auto& eve : eves) {
        for (int i = 0; i < 3; i++) eve->Say(Localization::Language(), "buy gems");
        for (int i = 0; i < 2; i++) eve->Tell(ChatController::MyChatId(), Kind::INVITE_TO_GROUP);
    }
    RunFrames(2);
    // 30 times 2 were sent, but only 32 arrive. Ann, from elsewhere, still gets hers through
    // afterwards.
    EXPECT_EQ(invitations, 2 * 16);
    ann.Tell(ChatController::MyChatId(), Kind::INVITE_TO_GROUP);
    RunFrames(2);
    EXPECT_EQ(invitations, 2 * 16 + 1);
    // Thrown away, so that `kept` holds only what entering again brings.
    Lines();
    controller->Initialize();
    RunFrames(3);
    const std::vector<std::string> kept = Lines();
    EXPECT_EQ(kept.size(), 50u);
    // They wrote 90 lines, but only half of the 50 kept may be theirs, so 25 of Ann's remain.
    EXPECT_EQ(std::ranges::count_if(kept, [](const std::string& line) { return line.ends_with(": buy gems"); }), 25);

    chat.StopClock();
    for (const auto& eve : eves) eve->Say(Localization::Language(), "buy more");
    RunFrames(2);
    // Thirty more at one moment, and no more than ten are passed on.
    EXPECT_LE(Lines().size(), 10u);
}

struct ImpatientChat : LoggedInWorld {
    ChatGame chat{0};
};
TEST_F(ImpatientChat, IsLeftWhenNobodyAnswersAndEnteredAgainWhenSomebodyDoes) {
    const Ref<ChatController> controller = Make("Chat")->Add<ChatController>();
    int away = 0;
    ChatController::onDisconnected.Add([&] { away++; });
    RunFrames(2);
    ASSERT_TRUE(controller->IsConnected());
    // Stays broken until Break(false), so here the controller has to give up and say so.
    chat.Break(true);
    RunUntil([&] { return away > 0; });
    EXPECT_FALSE(controller->IsConnected());
    chat.Break(false);
    EXPECT_TRUE(RunUntil([&] { return controller->IsConnected(); }));
    // Told once, however often it tried in vain meanwhile.
    EXPECT_EQ(away, 1);
}
