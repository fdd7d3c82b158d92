/*
 * Plays the public and private chat as its user sees it. The player's texts enter through the
 * input field and the panel, Ann's through a player of the same ChatGame, and the results are read
 * from scene objects looked up by name. Lines and answers take frames to travel, so the helpers
 * run some before anything is checked, and the longer waits stand for time limits. The fixture has
 * the chat already open, so a test that needs another state must close, reopen or disconnect it
 * first. Friendship, complaints and the server's clock are set by hand, since they decide who may
 * write and whose lines are shown.
 */
#include <gmock/gmock.h>

#include "BadWordsHandler.h"
#include "ChatCustomization.h"
#include "ChatHistory.h"
#include "ChatManners.h"
#include "ChatPanel.h"
#include "Engine/Data/Localization.h"
#include "Engine/Routines/LastingWork.h"
#include "FriendsController.h"
#include "GameWorld.h"
#include "MenuController.h"
#include "MenuType.h"
#include "Messages.h"
#include "PanelInfo.h"
#include "QuestionPanel.h"
#include "StickerPanelUI.h"
#include "Tests/Answers.h"
#include "Tests/ChatGame.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"

using namespace GlobalChat;
using testing::ElementsAre;
using Kind = MessageData::Type;

// The player has the chat open.
struct ChatWindow : LoggedInWorld {
    ChatGame chat;
    ChatGame::Player ann{chat, "7", "Ann"};

    // The account must carry the name that a later test passes to AllOfAccount. The errors are
    // taken last, so they cover the opening of the menu too.
    ChatWindow() {
        LoadPanelTables();
        SignInNowhere(5);
        StoredSettings::OpenAccount("his");
        UserData::Name = "Juniper";
        Make("Menus")->Add<MenuController>();
        Make("Chat")->Add<ChatController>();
        Open();
        for (const std::string& error : TakeErrors()) ADD_FAILURE() << error;
    }
    // A destructor's body runs before the members are destroyed, so the controller goes while chat
    // and ann still exist.
    ~ChatWindow() override {
        if (ChatController::instance) ChatController::instance->Object()->DestroyNow();
    }
    // Without parameters the chat for all opens. With {true, id, name} it is the private talk with
    // that player.
    static void Open(std::vector<Value> parameters = {}) {
        MenuEvents::OpenMenuEvent(MenuType::Chat, std::move(parameters));
        RunFrames(3);
    }
    // Gives what is seen, name and text together as in "Ann: hello", in the order in which the
    // rows stand in the tree.
    static std::vector<std::string> Rows() {
        std::vector<std::string> rows;
        for (const Ref<MessageUI>& row : Scenes::Find("lines")->GetAllBelow<MessageUI>())
            rows.push_back(row->Object()->GetBelow<Label>()->ShownText());
        return rows;
    }
    static Ref<TextInput> Field() { return Scenes::Find("field")->GetBelow<TextInput>(); }
    // Replaces whatever stood in the field. A refused text can be found there afterwards.
    static void Send(const std::string& text) {
        Field()->SetValue(text);
        ChatPanel::instance->SendNewMessage();
        RunFrames(1);
    }
    // The channel is asked for at the moment of the call, so after a change of language Ann speaks
    // in the new one.
    void Say(const std::string& text, Kind kind = Kind::MESSAGE) {
        ann.Say(ChatController::CurrentChannel(), text, kind);
        RunFrames(3);
    }
    // Replaces the whole list of friends, then raises the event by hand, since setting the list
    // tells nobody. The number 7 here and the chat's "7" are the same Ann.
    void BefriendAnn() {
        FriendsSystem::FriendFat friendship;
        friendship.Id = 7;
        friendship.Name = "Ann";
        friendship.State = Marrow::Enums::FriendshipStatus::Friendship;
        FriendsSystem::FriendsController::friends = {friendship};
        FriendsSystem::FriendsController::onFriendsUpdated();
        RunFrames(3);
    }
    // An object that is missing and one that is switched off both count as not there.
    static bool IsThere(const std::string& name) {
        const Ref<SceneObject> object = Scenes::Find(name);
        return object && object->IsActive();
    }
    // Moves the server's clock by 24 * 3600 = 86400 seconds, which is the same hour of the
    // following day.
    static void NextDay() { GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(24 * 3600); }
};

TEST_F(ChatWindow, OwnLinesAreThereAtOnceAndOnce) {
    Say("hello");
    // The spaces, the tag and the line break all have to go: the row says just "hi".
    Field()->SetValue("  [b]hi\n");
    ChatPanel::instance->SendNewMessage();
    Frame::Run(0.001);  // too short for an answer
    EXPECT_THAT(Rows(), ElementsAre("Ann: hello", "Juniper: hi"));
    // The same words from the same player are a new line. Only lines told again after Initialize
    // may be left out, so a comparison by text alone would lose this one.
    Say("hello");
    EXPECT_EQ(Field()->Value(), "");
    // Leaves no row behind, as the last check shows.
    Send(" >>");
    ChatController::instance->Initialize();  // tells the last lines again
    RunFrames(5);
    EXPECT_THAT(Rows(), ElementsAre("Ann: hello", "Juniper: hi", "Ann: hello"));
}

TEST_F(ChatWindow, EachLanguageHasItsOwnLines) {
    Say("hello");
    // Channels bear the name of the language. This line goes to one that the player isn't looking
    // at, and it must be waiting for him when he changes over.
    ann.Say("Русский", "привет");
    ChatPanel::instance->Close();
    RunFrames(3);
    Localization::SetLanguage("Русский");
    Say("как дела?");
    Open();
    EXPECT_THAT(Rows(), ElementsAre("Ann: привет", "Ann: как дела?"));
    // This time the panel stays open, so the rows have to change under it without a new Open.
    Localization::SetLanguage("English");
    RunFrames(3);
    EXPECT_THAT(Rows(), ElementsAre("Ann: hello"));
}

TEST_F(ChatWindow, WhatCantBeSentStaysInTheField) {
    Send("one");
    Field()->SetValue("two");
    // No frame runs between this and the disconnection, so "two" is shown as a row but never gets
    // an answer.
    ChatPanel::instance->SendNewMessage();
    ChatController::instance->DisconnectChat(false);  // before it has left
    RunFrames(1);
    EXPECT_EQ(Rows().size(), 2u);
    Send("three");
    EXPECT_EQ(Field()->Value(), "three") << "nobody hears";
    std::string told;
    Messages::onShow.Add([&told](const std::string& text, float) { told = text; });
    ChatPanel::instance->SendNewSticker("1");
    EXPECT_EQ(told, Localization::Text("rooms.unreachable")) << "a sticker stays nowhere";
    // Within these 16 seconds the unanswered "two" is given up. Its row vanishes and its text
    // returns to the field ahead of "three", which was written later and must not be overwritten.
    Run(16);
    EXPECT_EQ(Field()->Value(), "two three");
    EXPECT_THAT(Rows(), ElementsAre("Juniper: one"));

    ChatController::instance->Initialize();
    RunFrames(5);
    // The lines follow each other a frame apart. The fourth is refused and waits in the field like
    // any other text that can't be sent.
    for (const char* const line : {"a", "b", "c", "d"}) Send(line);
    EXPECT_EQ(Field()->Value(), "d") << "nobody writes that fast";
}

TEST_F(ChatWindow, TheNewestLineIsSeenUnlessHeReadsOlderOnes) {
    // Corner 0 is a lower one and corner 1 an upper one, so a row counts as seen only when its
    // full height lies within the list, give or take one unit.
    const auto isSeen = [](const Ref<SceneObject>& row) {
        const auto list = Scenes::Find("list")->Get<Widget>()->WorldCorners();
        const auto corners = row->GetBelow<MessageUI>()->Object()->Get<Widget>()->WorldCorners();
        return corners[0].y > list[0].y - 1 && corners[1].y < list[1].y + 1;
    };
    const Ref<SceneObject> lines = Scenes::Find("lines");
    // The lengths vary so that the rows differ in height: i = 21 gives 1 + 147 = 148 letters, i =
    // 22 gives 1 + 154 % 150 = 5. Of the 55 lines the five oldest must go, which leaves the newest
    // as child 49.
    for (int i = 0; i < 55; i++) Say(std::string(size_t(1 + i * 7 % 150), 'w') + std::to_string(i));
    EXPECT_EQ(lines->ChildCount(), 50);
    EXPECT_TRUE(isSeen(lines->Child(49)));
    EXPECT_FALSE(IsThere("newest"));

    const Ref<ScrollView> view = Scenes::Find("list")->GetBelow<ScrollView>();
    // Scrolls to 600 units before the end, far enough that the newest line is out of sight.
    view->SetPosition(view->Range() - Vector2{0, 600});
    RunFrames(3);
    Ref<SceneObject> read;
    // The last match wins, so this is the lowest row that is wholly seen.
    for (const Ref<SceneObject>& row : lines->Children())
        if (isSeen(row)) read = row;
    ASSERT_TRUE(read);
    const float place = read->GetBelow<MessageUI>()->Object()->Get<Widget>()->WorldCorners()[0].y;
    // The list is already full, so new rows come in below while old ones drop out above. The row
    // he reads must still keep its place on the screen to within one unit.
    Say("while he reads");
    Say("and more");
    EXPECT_NEAR(read->GetBelow<MessageUI>()->Object()->Get<Widget>()->WorldCorners()[0].y, place, 1);
    ASSERT_TRUE(IsThere("newest"));
    Scenes::Find("newest")->Get<Button>()->Click();
    RunFrames(2);
    EXPECT_TRUE(isSeen(lines->Child(49)));
    EXPECT_FALSE(IsThere("newest"));
}

TEST_F(ChatWindow, HostileLinesAreShownAsTheyStandOrNotAtAll) {
    std::string endless;
    for (int i = 0; i < 10000; i++) endless += "Ж";
    // Put straight among the public lines, without passing through Ann's client.
    PublicChat::Lines().Add({{"7", {.userNickName = "Ann", .message = endless}}});
    // Nothing visible is left of this one, so it gets no row. In the next the line break becomes a
    // space and the direction mark disappears.
    Say("\x01\x02 \u202e\u200b");
    Say("a\nb\u202ec");
    // Of the four stickers only "1" makes a row. A number too large for an integer, 15 and a word
    // are dropped without a trace.
    Say("99999999999999999999", Kind::STICKER);
    Say("15", Kind::STICKER);
    Say("sticker1", Kind::STICKER);
    Say("1", Kind::STICKER);
    const std::vector<std::string> rows = Rows();
    ASSERT_EQ(rows.size(), 3u);
    // The letter takes two bytes in UTF-8, so it is replaced by a single character before
    // counting. Of 10000 letters 150 remain.
    EXPECT_EQ(std::ranges::count(Text::Replace(rows[0], "Ж", "#"), '#'), 150);
    EXPECT_EQ(rows[1], "Ann: a bc");
    EXPECT_EQ(rows[2], "Ann: ");
}

TEST_F(ChatWindow, ComplaintsCountOnceForEachAddressAndDay) {
    Say("rude");
    Scenes::Find("lines")->GetBelow<MessageUI>()->OnClick();
    const auto complain = [] {
        Scenes::Find("report")->Get<Button>()->Click();
        RunFrames(3);
        // The second time there may be no question to answer, so its absence is no failure here.
        if (const Ref<QuestionPanel> question = Scenes::FindFirst<QuestionPanel>()) question->OnPressYes();
        RunFrames(5);
    };
    complain();
    complain();
    ann.TakeHeard();
    EXPECT_EQ(ann.complaints, 1);
    EXPECT_FALSE(ChatManners::MayComplainAbout("7"));
    // Ids are compared whole: "77" merely begins like the one already complained about.
    EXPECT_TRUE(ChatManners::MayComplainAbout("77"));

    const auto complains = [this](int user, const char* address = "") {
        ChatGame::Player(chat, std::to_string(user), "", address).client.ComplainAbout(ChatController::MyChatId());
    };
    for (int i = 100; i < 120; i++) complains(i);
    RunFrames(3);
    EXPECT_TRUE(IsThere("entry")) << "he hasn't written anything";
    Send("rude, too");
    // Twenty accounts at one address and fourteen users who each complain twice make 48
    // complaints, and still he may write. One more user closes the entry, so the shared address
    // and the repetitions can't have counted in full.
    for (int i = 200; i < 220; i++) complains(i, "of one who makes up accounts");
    for (int i = 10; i < 24; i++) complains(i);
    for (int i = 10; i < 24; i++) complains(i);
    RunFrames(3);
    EXPECT_TRUE(IsThere("entry"));
    complains(30);
    RunFrames(3);
    EXPECT_FALSE(IsThere("entry"));
    // The new day lifts both limits: he may write again, and he may complain about Ann again.
    NextDay();
    RunFrames(3);
    EXPECT_TRUE(IsThere("entry"));
    EXPECT_TRUE(ChatManners::MayComplainAbout("7"));
}

TEST_F(ChatWindow, TheSecondBadWordOfADayClosesTheChat) {
    const Answers server({Answers::With("<Settings><a>heck</a></Settings>")});
    // The link has to be set before the routine starts. The test then waits for the list, because
    // without it "heck" would pass as an ordinary word.
    ConfigLoader::ConfigData["LinkToBadWordsFile"] = server.url;
    LastingWork::Start(BadWordsHandler::BadWordsLoaderRoutine());
    ASSERT_TRUE(RunUntil([] { return !BadWordsHandler::Words().empty(); }));
    Send("what the heck");
    EXPECT_TRUE(IsThere("entry"));
    EXPECT_TRUE(Scenes::FindFirst<PanelInfo>());
    // The mark after the word doesn't hide it. The first offence brought a panel and left the
    // entry; this one takes the entry away, and neither line is shown.
    Send("heck!");
    RunFrames(1);
    EXPECT_FALSE(IsThere("entry"));
    EXPECT_THAT(Rows(), ElementsAre());
    Open({true, "7", "Ann"});
    // Ann becomes a friend after the talk has opened, so the open panel has to follow the change.
    BefriendAnn();
    std::vector<std::string> told;
    Messages::onShow.Add([&](const std::string& text, float) { told.push_back(text); });
    Send("heck");
    EXPECT_TRUE(IsThere("entry")) << "friends forgive";
    EXPECT_THAT(told, ElementsAre(Localization::Text("1049"))) << "why his line is gone";
}

TEST_F(ChatWindow, PrivateLinesAreKeptForEachFriend) {
    BefriendAnn();
    const std::string me = ChatController::MyChatId();
    ann.Tell(me, Kind::MESSAGE, "psst");
    RunFrames(3);
    EXPECT_THAT(Rows(), ElementsAre()) << "not for all to see";
    EXPECT_TRUE(ChatController::instance->HaveCashedMessages("7"));

    Open({true, "7", "Ann"});
    EXPECT_FALSE(ChatController::instance->HaveCashedMessages("7"));
    Send("yes?");
    RunFrames(3);
    // In a private talk too, equal texts stay separate lines: three times "psst" makes three rows.
    ann.Tell(me, Kind::MESSAGE, "psst");
    ann.Tell(me, Kind::MESSAGE, "psst");
    RunFrames(3);
    EXPECT_THAT(Rows(), ElementsAre("Ann: psst", "Juniper: yes?", "Ann: psst", "Ann: psst"));
    Open();
    EXPECT_THAT(Rows(), ElementsAre());
    Open({true, "7", "Ann"});
    EXPECT_EQ(Rows().size(), 4u);
    EXPECT_EQ(ChatHistory::With("7").size(), 4u) << "for the next start";
    // Ben isn't in the list of friends. His talk opens, but without an entry, and a text explains
    // why.
    Open({true, "8", "Ben"});
    EXPECT_EQ(Rows().size(), 0u);
    EXPECT_FALSE(IsThere("entry")) << "he is no friend";
    EXPECT_EQ(Scenes::Find("lock text")->Get<Label>()->Text(), Localization::Text("chat.silent")) << "he may be there";
}

// Until the chat has answered, nobody knows where a friend is, so the label stays blank instead of
// naming a place.
TEST_F(ChatWindow, NoFriendIsCalledAwayBeforeTheChatHasAnswered) {
    ChatController::instance->DisconnectChat(true);
    BefriendAnn();
    MenuEvents::OpenMenuEvent(MenuType::Friends);
    const Ref<Label> where = Scenes::Find("where")->Get<Label>();
    EXPECT_EQ(where->Text(), "");
    Make("Chat")->Add<ChatController>();
    Run(2);
    EXPECT_EQ(where->Text(), Localization::Text("friends.garage"));
}

TEST_F(ChatWindow, APrivateLineIsOnTheDiskAlsoWhileItIsOpened) {
    BefriendAnn();
    // Counts the stored entries of the account that contain the line. Values that aren't text are
    // passed over.
    const auto places = [] {
        const auto kept = StoredSettings::AllOfAccount("his");
        return std::ranges::count_if(kept, [](const auto& entry) {
            const auto* const text = std::get_if<std::string>(&entry.second);
            return text && text->find("psst") != text->npos;
        });
    };
    // The event comes once when the line arrives and once when the talk is opened. Each time
    // exactly one entry must hold it: 0 would mean that it was deleted before it was written
    // elsewhere, 2 that it would turn up twice.
    std::vector<long> found;  // the game may be killed each time
    ChatController::onCashedMessagesUpdated.Add([&] { found.push_back(places()); });
    ann.Tell(ChatController::MyChatId(), Kind::MESSAGE, "psst");
    RunFrames(3);
    Open({true, "7", "Ann"});
    EXPECT_THAT(found, ElementsAre(1, 1));
    EXPECT_EQ(places(), 1);
}

TEST_F(ChatWindow, StickersAndColorsAreBoughtInSets) {
    UserData::Energy = 60;
    MenuEvents::OpenMenuEvent(MenuType::StickerPanel);
    RunFrames(3);
    // With an entry given, the button is the child of that name; otherwise it is the object
    // itself.
    const auto press = [](const char* name, const char* entry = "") {
        const Ref<SceneObject> object = Scenes::Find(name);
        (*entry ? object->Child(entry) : object)->Get<Button>()->Click();
        RunFrames(3);
    };
    press("all stickers", "1");
    EXPECT_THAT(Rows(), ElementsAre()) << "it isn't his";
    press("buy");
    // The first set costs 30 of his 60, which leaves enough to buy another below.
    EXPECT_EQ(UserData::Energy, 30);
    EXPECT_FALSE(IsThere("buy"));
    press("sets", "3");
    press("buy");
    EXPECT_EQ(ChatCustomization::TextId(), 15);
    // The color works as a switch: the first press chooses 16, the second goes back to 0.
    press("all colors", "16");
    EXPECT_EQ(ChatController::TextColorId, 16);
    press("all colors", "16");
    EXPECT_EQ(ChatController::TextColorId, 0);
    press("sets", "1");
    // An owned sticker is sent by the press itself, which also closes the panel. The line carries
    // the sticker's number as its text.
    press("all stickers", "2");
    EXPECT_FALSE(Scenes::FindFirst<StickerPanelUI>());
    EXPECT_EQ(Rows().size(), 1u);
    EXPECT_EQ(PublicChat::Lines().Heard().back().data.message, "2");

    MenuEvents::OpenMenuEvent(MenuType::StickerPanel);
    Field()->SetFocus(false);  // he has pressed something else
    RunFrames(3);
    Scenes::FindFirst<StickerPanelUI>()->Close();
    RunFrames(3);
    EXPECT_TRUE(Field()->HasFocus()) << "he writes on";
}

TEST_F(ChatWindow, TheGarageCountsWhatHeHasNotRead) {
    Say("read");
    ChatPanel::instance->Close();
    RunFrames(5);
    StoredSettings::Account().Set("IsNameEntered", true);
    const Ref<SceneObject> garage = Copy("Interface/garage");
    const auto text = [](const char* name) { return Scenes::Find(name)->Get<Label>()->ShownText(); };
    RunFrames(2);
    EXPECT_FALSE(IsThere("unread"));
    // Fifteen characters are shown whole. The next line has sixteen and is cut to fifteen with
    // three dots after them.
    Say("123456789012345");
    EXPECT_EQ(text("new line text"), "123456789012345");
    Say("1234567890123456");
    EXPECT_EQ(text("new line text"), "123456789012345...");
    EXPECT_EQ(text("unread count"), "2");
    // The preview goes after a while, but the count remains, since he hasn't opened the chat.
    Run(7);
    EXPECT_FALSE(IsThere("new line"));
    // Destroyed at once, so that the names looked up next belong to the new copy. The count must
    // outlive the garage that showed it.
    garage->DestroyNow();
    Copy("Interface/garage");
    RunFrames(3);
    EXPECT_EQ(text("unread count"), "2");
    EXPECT_FALSE(IsThere("new line")) << "he has seen it before the battle";
    Open();
    RunFrames(2);
    EXPECT_FALSE(IsThere("unread"));
    ChatPanel::instance->Close();
    RunFrames(5);
    // The same text was already read earlier. Comparing texts would take it for an old line and
    // leave the count at none.
    Say("1234567890123456");
    EXPECT_EQ(text("unread count"), "1") << "also who says the same again";
}
