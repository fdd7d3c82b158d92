/*
 * Runs the chat window, for the public channel or one friend, on top of the Conversation that
 * Talk() picks. OnShow chooses which by its parameters, and from then on OnFrame compares the
 * window with the talk on every frame, so sending, receiving and losing lines only change the talk
 * and never touch the rows. What the player writes passes the lock, the bad words, the connection
 * and the pace before it is put in the talk and handed to the ChatController. Private talks
 * outlive the window, as they are kept in a static map by friend id.
 */
#include "ChatPanel.h"

#include "BadWordsHandler.h"
#include "ChatController.h"
#include "ChatHistory.h"
#include "ChatManners.h"
#include "ChatText.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Stack.h"
#include "Engine/Interface/Style.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "GroupInvitations.h"
#include "MenuController.h"
#include "MenuType.h"
#include "Messages.h"
#include "QuestionPanel.h"
#include "UserData.h"

namespace GlobalChat {
    using Kind = MessageData::Type;

    static bool IsThere() { return ChatController::instance && ChatController::instance->IsConnected(); }
    static void Say(const char* text) {
        constexpr float stays = 3;
        Messages::Show(Localization::Text(text), stays);
    }
    // Only words stay in the field.
    static void SayUnheard(Kind type) { Say(type == Kind::MESSAGE ? "chat.unheard" : "rooms.unreachable"); }

    // ---------------------------------------------------------------- opening

    void ChatPanel::OnCreated() {
        // The handlers for private lines ignore who wrote: TakePrivateLines asks only for the
        // lines of the friend whose talk is open.
        ChatController::onComplaint.Add({this, &ChatPanel::HearComplaint});
        for (const Kind type : {Kind::MESSAGE, Kind::STICKER})
            ChatController::OnPrivate(type).Add(
                {this, [this](const std::string&, const MessageData&) { TakePrivateLines(); }});
        FriendsSystem::FriendsController::onFriendsUpdated.Add({this, [] { ShowDeeds(); }});
        GroupController::onGroupUpdated.Add({this, [] { ShowDeeds(); }});
        MenuController::onMenuClosed.Add({this, &ChatPanel::ComeBack});
    }
    // From the stickers, or from a question.
    void ChatPanel::ComeBack() {
        // Several menus may be open at once, so the field gets the focus back only when this one
        // is the last of the opened ones.
        if (MenuController::IsAnyOpened() && MenuController::Instance->GetOpenedMenus().back() == this) WriteOn();
    }
    void ChatPanel::OnShow() {
        instance = this;
        PrivateChat = Params().At<bool>(0);
        _friendId = Params().At<std::string>(1);
        // ShowLines recognises a row by its line's number alone, so rows of the talk shown before
        // must be gone before this one is drawn.
        for (const Ref<SceneObject>& row : _messagesTable->Children()) row->DestroyNow();
        if (ChatController::instance && !IsThere()) ChatController::instance->Initialize();
        if (PrivateChat) {
            _friendName = ChatText::Tidy(Params().At<std::string>(2));
            // The history is read only into a talk that has heard nothing yet, or a second opening
            // would add the same lines again. It comes before the waiting lines, so that the older
            // ones stand first.
            if (Talk().Heard().empty()) Talk().Add(ChatHistory::With(_friendId));
            TakePrivateLines();
        }
        ShowState();
        ShowLines();
        WriteOn();
    }
    void ChatPanel::OnHide() {
        // Another panel may have put itself here meanwhile, and its entry must stay.
        if (instance == this) instance = {};
    }

    void ChatPanel::OnFrame() {
        if (!IsOpened()) return;
        // The order matters: the lock and the rows are brought up to date first, and Scroll then
        // works on the list as it is now.
        TakeBackLost();
        ShowState();
        ShowLines();
        Scroll();
        if (!PrivateChat) PublicChat::SetRead();
    }

    // ---------------------------------------------------------------- what others write

    void ChatPanel::TakePrivateLines() {
        if (!PrivateChat || !ChatController::instance) return;
        std::vector<Conversation::Said> said;
        for (const CashedMessageData& one : ChatController::instance->TakeCashedMessages(_friendId))
            said.emplace_back(one.senderId, one.messageData);
        if (said.empty()) return;
        Talk().Add(said);
        // Kept as soon as something new has come, from the whole talk and not only from the new
        // lines.
        ChatHistory::Keep(_friendId, Talk());
    }
    // Who hasn't written anything can't have misbehaved.
    void ChatPanel::HearComplaint() {
        const std::vector<Conversation::Line>& heard = PublicChat::Lines().Heard();
        // Counts the player's own lines in the public talk, even while a private one is open.
        const auto written = std::ranges::count(heard, ChatController::MyChatId(), &Conversation::Line::sender);
        if (written > 0) ChatManners::AddComplaint();
    }

    // ---------------------------------------------------------------- what the player writes

    void ChatPanel::SendNewMessage() {
        constexpr std::string_view prompt = ">>";  // by itself it says nothing
        const std::string written = _inputField->Value();
        const std::string text = ChatText::Tidy(PrivateChat ? written : StringExtender::CleanBBCode(written));
        // The lock is asked here too, so nothing is sent while the field is hidden, however this
        // was called.
        if (!text.empty() && text != prompt && _entry->OwnActive()) {
            if (BadWordsHandler::CheckForBadWords(text)) AddBadWordsBan();
            else if (Send(Kind::MESSAGE, text)) _inputField->SetValue("");
        }
        WriteOn();
    }
    void ChatPanel::SendNewSticker(const std::string& stickerMessage) {
        if (_entry->OwnActive()) Send(Kind::STICKER, stickerMessage);
        WriteOn();
    }
    // On phones the keys would cover half of the screen.
    void ChatPanel::WriteOn() const {
        if (!Input::IsPhoneLike() && _entry->OwnActive()) _inputField->SetFocus(true);
    }
    bool ChatPanel::Send(Kind type, const std::string& text) {
        // The connection is checked before the pace, and both before the talk is touched, so a
        // refused line leaves no trace in it.
        if (!IsThere()) {
            SayUnheard(type);
            return false;
        }
        if (!_pace.MayWrite(Time::Real())) {
            Say("chat.slowly");
            return false;
        }
        ChatController& chat = *ChatController::instance;
        // The line enters the talk before it is sent and is therefore seen at once. True means
        // only that it was handed over; one that is lost later comes back through TakeBackLost.
        Talk().Write(ChatController::MyChatId(),
            {.userNickName = StringExtender::CleanBBCode(UserData::Name),
                .message = text,
                .type = type,
                .userColorID = ChatController::TextColorId});
        if (PrivateChat) chat.SendNewPrivateMessage(_friendId, text, type);
        else if (type == Kind::STICKER) chat.SendNewSticker(text);
        else chat.SendNewMessage(text);
        // Whoever had scrolled back to read is taken to his own new line.
        SwitchAutoscroll();
        return true;
    }
    void ChatPanel::TakeBackLost() {
        if (!_entry->OwnActive()) return;  // they would be gone with the window
        // Takes at most one lost line a frame; further ones wait for the next frames.
        const std::optional<Conversation::Line> lost = Talk().TakeLost();
        if (!lost) return;
        SayUnheard(lost->data.type);
        if (lost->data.type != Kind::MESSAGE) return;
        // The lost words go in front of what he has typed since: with "hello" lost and "you" in
        // the field, "hello you" is put together.
        _inputField->SetValue(ChatText::Tidy(lost->data.message + " " + _inputField->Value()));
    }

    // The first one of a day is forgiven. After the second one a lock stands in the field's place, and says so. With a
    // friend he may write on, and reads why his line is gone.
    void ChatPanel::AddBadWordsBan() {
        ChatManners::AddBadWord();
        _inputField->SetValue("");
        // In the public chat a ban needs no message here, because ShowState puts the lock with its
        // sentence in the field's place on the next frame.
        if (ChatManners::IsBanned()) {
            if (PrivateChat) Say("1049");
            return;
        }
        MenuEvents::OpenMenuEvent(
            MenuType::InfoPanel, {Localization::Text("chat.warning"), Localization::Text("chat.warning.title")});
    }

    // ---------------------------------------------------------------- with whom he talks

    // What was possible with the writer of the selected line may be so no longer.
    void ChatPanel::ShowDeeds() {
        // Selecting the selected line once more makes it ask again which buttons it may offer.
        if (MessageUI::Selected) MessageUI::Selected->SetSelected(true);
    }
    void ChatPanel::AddFriend() {
        const Ref<MessageUI> line = MessageUI::Selected;
        if (line) FriendsSystem::FriendsController::AddFriend(line->UserID(), line->Data().userNickName);
    }
    void ChatPanel::AddToGroup() {
        const Ref<MessageUI> line = MessageUI::Selected;
        if (line) GroupInvitations::SendInviteToGroup(line->UserID(), line->Data().userNickName);
    }
    void ChatPanel::ComplaintBadGuy() {
        if (!MessageUI::Selected) return;
        // The id is copied, since the selection may change or vanish while the question is open.
        // The connection is checked only when he says yes, as it may be lost by then.
        const auto complain = [id = MessageUI::Selected->UserID()] {
            if (!IsThere()) return Say("rooms.unreachable");
            ChatManners::ComplainAbout(id);
            Say("1157");
            ShowDeeds();
        };
        QuestionPanel::Show({.text = Localization::Text("1168", MessageUI::Selected->Name()), .onYes = complain});
    }

    // ---------------------------------------------------------------- what the player sees

    // With a friend he may always write, as long as that one's game is there to take it: who plays reads it afterwards.
    const char* ChatPanel::WhyLocked() const {
        using FriendsSystem::FriendsController;
        // The order of the checks counts. Until the list of friends is loaded nobody could be
        // found in it, so friendship isn't judged before. The controller is used only after
        // IsThere has shown that it exists.
        if (!PrivateChat) return ChatManners::IsBanned() ? "0207" : nullptr;
        if (FriendsController::isLoaded && !FriendsController::IsOurFriend(_friendId)) return "chat.noFriend";
        if (!IsThere() || !ChatController::instance->KnowsOf(_friendId)) return "chat.silent";
        return ChatController::instance->StatusOf(_friendId) == ChatClient::Presence::Offline ? "1165" : nullptr;
    }
    std::string ChatPanel::Title() const {
        if (!PrivateChat) return Localization::Text("chat.title") + ": " + ChatController::CurrentChannel();
        const bool isInGarage = IsThere() && ChatController::instance->FriendIsOnline(_friendId);
        const Color color = Style::ColorOf(isInGarage ? "accent" : "second");
        const std::string title = Localization::Text("0108") + ": " + ChatText::InColor(color, _friendName);
        // The addition about playing appears only when the friend isn't in the garage and yet
        // nothing forbids writing to him; otherwise the lock already tells the reason.
        return isInGarage || WhyLocked() ? title : title + " · " + Localization::Text("friends.playing");
    }
    void ChatPanel::ShowState() {
        const char* const why = WhyLocked();
        const bool isEmpty = Talk().Lines().empty();
        // Both signs are for a talk without lines: one while there is no connection, the other
        // once there is. With lines neither is shown.
        _loading->SetActive(isEmpty && !IsThere());
        _empty->SetActive(isEmpty && IsThere());
        _title->SetText(Title());
        if (why) _lockText->SetText(Localization::Text(why));
        _lock->SetActive(why);
        _entry->SetActive(!why);
    }

    void ChatPanel::ShowLines() {
        const std::vector<Conversation::Line> lines = Talk().Lines();
        std::vector<Ref<SceneObject>> rows = _messagesTable->Children();
        const auto isRowOf = [](const Ref<SceneObject>& row, const Conversation::Line& line) {
            return row->GetBelow<MessageUI>()->Number() == line.number;
        };
        float gone = 0;
        const auto remove = [&](size_t row) {
            // The height has to be read before the row is destroyed.
            gone += float(rows[row]->Get<Widget>()->Height()) + _messagesTable->Get<Stack>()->gap;
            rows[row]->DestroyNow();
            rows.erase(rows.begin() + long(row));
        };
        while (!rows.empty() && (lines.empty() || !isRowOf(rows[0], lines[0]))) remove(0);
        // Moves the view up by what vanished above, so that a reader keeps the same lines before
        // his eyes: two rows of 40 with a gap of 4 make 88. It must happen before the loop below,
        // whose removals at the end add to the same sum.
        if (gone > 0 && !_autoscroll) View()->SetPosition(View()->Position() - Vector2{0, gone});
        size_t same = 0;
        while (same < rows.size() && same < lines.size() && isRowOf(rows[same], lines[same])) same++;
        while (rows.size() > same) remove(same);
        for (; same < lines.size(); same++) SpawnMessage(lines[same]);
    }
    void ChatPanel::SpawnMessage(const Conversation::Line& line) {
        const Ref<SceneObject> row = Copy(_messageTemplate, _messagesTable);
        row->SetActive(true);
        // Lines can be selected only in the public chat.
        row->GetBelow<MessageUI>()->Setup(line, !PrivateChat);
    }

    // Where nothing has grown since the last frame, the list has moved because he has moved it.
    void ChatPanel::Scroll() {
        constexpr float near = 8;
        const Vector2 range = View()->Range();
        // The end has a tolerance: with a range of 500, a position of 493 still counts as the end
        // and 490 doesn't. When the range has changed, the earlier choice holds, or each new line
        // would look like scrolling back.
        if (range == _range) _autoscroll = View()->Position().y > range.y - near;
        _range = range;
        if (_autoscroll) View()->SetPosition(range);
        _newest->SetActive(!_autoscroll);
    }
    void ChatPanel::SwitchAutoscroll() {
        // Set by hand, because Scroll doesn't judge the position anew in a frame in which the list
        // has grown.
        _autoscroll = true;
        View()->SetPosition(View()->Range());
    }
}
