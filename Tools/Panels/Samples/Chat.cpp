// The chat, and how the garage tells of it.
#include "ChatController.h"
#include "ChatHistory.h"
#include "ChatManners.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Interface/Interface.h"
#include "MenuController.h"
#include "MessageUI.h"
#include "Tools/Panels/PanelContents.h"

namespace {
    // People of all kinds.
    void Chat() {
        using enum GlobalChat::MessageData::Type;
        // The lines are shared and outlive a panel, so without this each further showing would add
        // the same seven again.
        GlobalChat::PublicChat::Lines() = {};
        StoredSettings::Account().Delete("ChatLastRead");
        // Lines with this id are the player's own; the others come from strangers. A sticker
        // carries its number as the message.
        const std::string me = GlobalChat::ChatController::MyChatId();
        const struct {
            std::string id, name, text;
            int color = 0;
            GlobalChat::MessageData::Type type = MESSAGE;
        } all[] = {
            {"1", "Marlow", Localization::Text("tip.28")},
            {"2", "Captain Longsplice", "1", 0, STICKER},
            {"3", "Brine", LongText(), 20},
            {"4", "Wick", Localization::Text("tip.26"), 15},
            {me, "Juniper", Localization::Text("chat.empty")},
            {me, "Juniper", "9", 0, STICKER},
            {"2", "Captain Longsplice", Localization::Text("tip.28")},
        };
        std::vector<GlobalChat::Conversation::Said> lines;
        for (const auto& [id, name, text, color, type] : all)
            lines.push_back(
                {id, {.userNickName = name, .message = text, .type = type, .userColorID = color, .userGame = 2}});
        GlobalChat::PublicChat::Lines().Add(lines);
    }

    // The lines have to be in place before the menu opens.
    void OpenChat() {
        StoredSettings::Account().Delete("ChatCheckDate");  // another day
        Chat();
        MenuEvents::OpenMenuEvent(MenuType::Chat);
    }

    // Runs after OpenChat, which the panel's own row has called, so there are lines to keep. They
    // are stored under the id that the menu is then opened with.
    void WriteToFriend() {
        GlobalChat::ChatHistory::Keep("1", GlobalChat::PublicChat::Lines());
        MenuEvents::OpenMenuEvent(MenuType::Chat, {true, "1", "Captain Longsplice"});
    }

    // The two bad words are counted before the chat opens a second time, so that the new menu
    // takes them into account.
    void CloseChat() {
        GlobalChat::ChatManners::AddBadWord();
        GlobalChat::ChatManners::AddBadWord();
        MenuEvents::OpenMenuEvent(MenuType::Chat);
    }

    // Picks the line by its place, so changing the order or number of lines in Chat can change
    // which one is clicked.
    void SelectLine() { Scenes::Find("lines")->Child(3)->GetBelow<GlobalChat::MessageUI>()->OnClick(); }
}

// Show opens the panel by the row "UI/Menu/Panel_Chat" before it calls the row of a window, so
// "line", "lock" and "friend" all start from a chat that is open and filled. "befriend" and
// "invite" are switched on only after the click.
static const PanelRows rows{
    {"Interface/garage new line", {.call = &Chat}},
    {"UI/Menu/Panel_Chat", {.call = &OpenChat}},
    {"UI/Menu/Panel_Chat line", {.shown = {"befriend", "invite"}, .call = &SelectLine}},
    {"UI/Menu/Panel_Chat lock", {.call = &CloseChat}},
    {"UI/Menu/Panel_Chat friend", {.call = &WriteToFriend}},
    {"UI/Menu/StickerPanel colors", {.call = [] { Scenes::Find("sets")->Child(2)->Get<Button>()->Click(); }}},
};
