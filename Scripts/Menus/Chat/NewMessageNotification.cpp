/*
 * Polls the public chat once a frame and redraws the badge only when the number of the newest
 * heard line has changed since the last look. _known remembers that number for this object, while
 * the static _told outlives it, so a line already shown in one visit isn't popped up again in the
 * next. An unread line newer than _told goes on to ShowNotification, whose preview OnFrame hides
 * again after six seconds.
 */
#include "NewMessageNotification.h"

#include "ChatCustomization.h"
#include "ChatPanel.h"
#include "ChatText.h"
#include "Engine/Interface/Style.h"

namespace GlobalChat {
    void NewMessageNotification::OnFrame() {
        constexpr double stays = 6;  // seconds
        if (Time::Real() - _since > stays) _message->SetActive(false);
        const std::vector<Conversation::Line>& lines = PublicChat::Lines().Heard();
        // An open chat counts as -1 and an empty one as 0, so closing the chat is itself a change
        // and the count is taken afresh.
        const int newest = ChatPanel::instance ? -1 : lines.empty() ? 0 : lines.back().number;
        if (std::exchange(_known, newest) == newest) return;
        const int unread = newest > 0 ? PublicChat::Unread() : 0;
        _count->SetText(std::to_string(unread));
        _badge->SetActive(unread > 0);
        _message->SetActive(false);
        // exchange hands back the old mark while raising it: with _told 7 and newest 9 it compares
        // 9 > 7 and leaves 9. With nothing unread the mark isn't touched.
        if (unread > 0 && newest > std::exchange(_told, std::max(_told, newest))) ShowNotification();
    }

    void NewMessageNotification::ShowNotification() {
        constexpr size_t longest = 15;
        const MessageData& data = PublicChat::Lines().Heard().back().data;
        // For a sticker the message is its id, not words to read, so the label gives way to the
        // picture.
        const bool isSticker = data.type == MessageData::Type::STICKER, isLong = Text::Length(data.message) > longest;
        _name->SetText(ChatText::InColor(Style::ColorOf("accent"), ChatText::Tidy(data.userNickName)));
        const std::string text = isLong ? Text::Cut(data.message, 0, longest) + "..." : data.message;
        _label->SetText(ChatText::InColor(Style::ColorOf("text"), text));
        _label->Object()->SetActive(!isSticker);
        _sticker->Object()->SetActive(isSticker);
        if (isSticker) _sticker->SetTexture(ChatCustomization::GetStickerById(data.message));
        _message->SetActive(true);  // anew, so that it comes again
        _since = Time::Real();
    }
}
