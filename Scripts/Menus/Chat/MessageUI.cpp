/*
 * Draws a line of the chat and handles its selection. Setup must come first, since the drawing,
 * the buttons and the clicks all work from the line it stores. Selected is shared by all lines:
 * OnClick moves it from one to another, and SetSelected also brings the buttons and the background
 * in step with it.
 */
#include "MessageUI.h"

#include "ChatController.h"
#include "ChatCustomization.h"
#include "ChatManners.h"
#include "ChatText.h"
#include "Defines.h"
#include "Engine/Interface/Stack.h"
#include "Engine/Interface/Style.h"
#include "FriendsController.h"
#include "GroupInvitations.h"

namespace GlobalChat {
    using TextPlace = ChatCustomization::TextPlace;

    // "[9FF1FFFF]" as tables have it.
    static Color ColorOf(const MessageData& data, TextPlace place) {
        constexpr int vip = 3;
        // Only levels above 3 count: 3 gives false, 4 gives true.
        const std::string text = ChatCustomization::GetColorText(data.userColorID, place, data.vipLevel > vip);
        Color color;
        // Cuts off the first and the last character, so "[9FF1FFFF]" is read as "#9FF1FFFF". The
        // text must not be empty, as substr would throw.
        ReadText("#" + text.substr(1, text.size() - 2), color);
        return color;
    }

    void MessageUI::Setup(const Conversation::Line& newData, bool canBeSelected) {
        _line = newData;
        _myMessage = _line.sender == ChatController::MyChatId();
        _canBeSelected = canBeSelected && !_myMessage;
        Object()->Parent()->Get<Stack>()->align.x = _myMessage ? 1 : 0;
        _actions->SetActive(false);
        ShowText();
        ShowBack(false);
    }

    void MessageUI::ShowText() {
        const MessageData& data = _line.data;
        const bool isSticker = data.type == MessageData::Type::STICKER;
        _stickerTexture->Object()->SetActive(isSticker);
        if (isSticker) _stickerTexture->SetTexture(ChatCustomization::GetStickerById(data.message));
        // A sticker of somebody else keeps the label for his name, with no text after it; the
        // player's own sticker goes without.
        _labelText->Object()->SetActive(!isSticker || !_myMessage);
        const Color nameColor = ColorOf(data, TextPlace::NickName), textColor = ColorOf(data, TextPlace::TextMessage);
        const std::string text = isSticker ? "" : data.message;
        _labelText->SetText(ChatText::Compose(data.userNickName, nameColor, text, textColor));
    }
    void MessageUI::ShowBack(bool isSelected) {
        const std::string own = ChatCustomization::GetColorText(_line.data.userColorID, TextPlace::SpriteBack, false);
        // A sticker needs nothing behind it.
        const bool isCutOut = _line.data.type == MessageData::Type::STICKER && !isSelected;
        Color color = Color::White;
        if (!own.empty()) ReadText("#" + own, color);
        // The first match wins: nothing behind an unselected sticker, then the writer's own colour
        // on a plain block, then the highlighted row for selected or own lines. Without an own
        // colour the tint stays white.
        _back->SetPicture(isCutOut ? "" : !own.empty() ? "block" : isSelected || _myMessage ? "row chosen" : "row");
        _back->SetColor(color);
    }

    void MessageUI::OnClick() {
        if (!_canBeSelected) return;
        // Remembered first, because SetSelected(false) clears Selected. A second click on the same
        // line therefore only deselects it.
        const Ref<MessageUI> before = Selected;
        if (before) before->SetSelected(false);
        if (before != this) SetSelected(true);
    }

    void MessageUI::SetSelected(bool state) {
        // Doesn't deselect another line; OnClick does that beforehand.
        Selected = state ? this : nullptr;
        _actions->SetActive(state);
        ShowBack(state);
        if (!state) return;
        // Invitations need a writer who plays the same game. These two buttons disappear when they
        // can't be used, while the complaint stays visible but disabled.
        const bool playsThis = _line.data.userGame == int(Defines::Game);
        _buttonSendInvite->SetActive(playsThis && FriendsSystem::FriendsController::CanSendInvite(UserID()));
        _buttonGroup->SetActive(GroupInvitations::CanSendInvite(UserID()));
        const bool mayComplain = ChatManners::MayComplainAbout(UserID());
        _buttonComplaint->SetState(mayComplain ? ButtonState::Normal : ButtonState::Disabled);
    }

    std::string MessageUI::Name() const {
        // The code at the end sets the colour for the words that follow the name in the question.
        return ChatText::InColor(Style::ColorOf("accent"), ChatText::Tidy(_line.data.userNickName)) + "[f7f0e4]";
    }
}
