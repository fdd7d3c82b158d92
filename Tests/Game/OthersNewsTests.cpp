/*
 * Checks the lines in which the player reads of others' deaths, departures and chat messages. The
 * fixture starts a battle and puts the chat object and the battle interface into the scene. The
 * tests then send calls as the other player's game would, let frames pass and read the visible
 * lines back through Lines(). Lines disappear with time, so a long Run empties the lists before
 * the next step.
 */
#include <gmock/gmock.h>

#include "AppChatSendingController.h"
#include "Battle.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Events.h"
#include "GameMode.h"
#include "OtherPlayers.h"

// What the player reads of others.
struct OthersNews : OtherPlayersTests {
    OthersNews() {
        Battle::Begin(GameMode::BattleRoyale);
        // The view id 998 is how Calls reaches the chat: the tests send IncomingMessage to that
        // number.
        Write("Test/Chat.xml",
            R"(<object><NetworkView id="998" calls="IncomingMessage"/><AppChatSendingController/></object>)");
        Copy("Test/Chat");
        Copy("Interface/battle");
        RunFrames(2);
    }
    // News come before messages, so front() is a death or a departure if one is shown, and back()
    // is the last line of the chat if that has one. The shown labels of a line are joined with
    // single spaces: "Ben" and "Anna" give "Ben Anna".
    static std::vector<std::string> Lines() {
        std::vector<std::string> lines;
        for (const char* const list : {"news", "messages"})
            for (const Ref<SceneObject>& line : Scenes::Find(list)->Children()) {
                if (!line->IsActive()) continue;
                lines.emplace_back();
                for (const Ref<Label>& label : line->GetAllBelow<Label>())
                    if (label->IsActive()) lines.back() += (lines.back().empty() ? "" : " ") + label->ShownText();
            }
        return lines;
    }
};

TEST_F(OthersNews, TellWhoHasDiedOfWhat) {
    Relay::LocalPlayer()->nickname = "Ben";
    Calls(annas, "Death", {2, "Weapon_23", Vector3()});
    Calls(annas, "Rebirth", {false});
    Calls(annas, "Death", {0, "Storm", Vector3()});
    Calls(annas, "Rebirth", {false});
    Calls(annas, "Death", {2, "", Vector3()});
    RunFrames(1);
    const std::string byStorm = "Anna " + Localization::Text("StormKiller");
    EXPECT_THAT(Lines(), testing::ElementsAre("Ben Anna", byStorm, "Ben Anna")) << "armor that bursts has no name";
    Run(9);
    EXPECT_THAT(Lines(), testing::IsEmpty());
}

TEST_F(OthersNews, TellWhoHasLeftButNotThatTheWinnerGoesHome) {
    const Relay::Player leaves = Relay::FindPlayer(1);
    Events::OnPlayerDisonnected(leaves);
    RunFrames(1);
    EXPECT_THAT(Lines(), testing::ElementsAre("Anna " + Localization::Text("LeftKiller")));
    Run(9);
    Relay::LocalPlayer()->SetProperties({{"Defeated", true}});
    RunFrames(1);
    // The line of the first departure has run out by now, so an empty list means that this second
    // one was not told.
    Events::OnPlayerDisonnected(leaves);
    RunFrames(1);
    EXPECT_THAT(Lines(), testing::IsEmpty());
}

TEST_F(OthersNews, AreMessagesAsTheyWereWritten) {
    // The line break in the name becomes a space and the one after "hi" is dropped, while the
    // colour marks stay readable as text. A message of blanks alone adds no line.
    Relay::FindPlayer(1)->nickname = "[e2553b]\nA";
    RunFrames(1);
    Calls(998, "IncomingMessage", {"[4fddbb]hi\n"});
    Calls(998, "IncomingMessage", {" \n"});
    Run(3);
    RunFrames(1);
    EXPECT_THAT(Lines(), testing::ElementsAre("[e2553b] A: [4fddbb]hi"));
}

TEST_F(OthersNews, WhatThePlayerWritesTooFastWaitsForItsTurn) {
    std::vector<std::string> written;
    AppChatSendingController::onMessage.Add([&](const auto&, const std::string& text) { written.push_back(text); });
    // The blank message takes no turn: of these four calls three are written.
    for (const char* const message : {"one", " ", "two", "three"})
        AppChatSendingController::Instance->Broadcast(message);
    EXPECT_THAT(written, testing::ElementsAre("one"));
    Run(2.5);
    EXPECT_THAT(written, testing::ElementsAre("one", "two"));
    Run(2);
    EXPECT_EQ(written.size(), 3u);
}

TEST_F(OthersNews, NobodyCoversTheScreenWithMessages) {
    std::vector<std::string> written;
    AppChatSendingController::onMessage.Add([&](const auto&, const std::string& text) { written.push_back(text); });
    // 149 letters of one byte and one of two bytes make 150 characters in 151 bytes. The calls
    // below send one character more, so the cut has to count characters, not bytes.
    const std::string longest = std::string(149, 'w') + "\u0436";
    for (int i = 0; i < 12; i++) Calls(998, "IncomingMessage", {longest + "\u0436"});
    EXPECT_THAT(written, testing::Each(longest));
    EXPECT_LE(written.size(), 3u) << "the rest came too fast";
    Run(9);
    Calls(998, "IncomingMessage", {"one word"});
    for (int i = 0; i < 3; i++) {
        Run(2);
        Calls(998, "IncomingMessage", {longest});
    }
    RunFrames(1);
    ASSERT_FALSE(Lines().empty());
    std::string last = Lines().back();
    std::erase(last, '\n');
    EXPECT_EQ(last, "Anna:" + longest) << "it is read to its end";
    EXPECT_LE(Scenes::Find("messages")->Get<Widget>()->Height(), 228);

    Calls(annas, "Death", {0, "Storm", Vector3()});
    RunFrames(1);
    EXPECT_EQ(Lines().front(), "Anna " + Localization::Text("StormKiller")) << "deaths have a place of their own";
}
