/*
 * Shows one player as a row, either with the buttons for an invitation or with those for a friend.
 * FillData keeps a copy of him, and what the other methods show or send is taken from that copy.
 * News of the chat and the group refreshes the row in place, so it stays right between two
 * fillings by its panel.
 */
#include "FriendSlot.h"

#include "Acquaintance.h"
#include "ChatController.h"
#include "Engine/Data/Localization.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "GroupInvitations.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "QuestionPanel.h"

using GlobalChat::ChatController;
using Marrow::Enums::FriendshipStatus;

namespace FriendsSystem {
    void FriendSlot::OnCreated() {
        ChatController::onFriendStatusChanged.Add({this, &FriendSlot::OnFriendStatusChanged});
        ChatController::onCashedMessagesUpdated.Add({this, &FriendSlot::CheckNewMessages});
        // Whether he can be invited depends on the group, so a change there fills the row again
        // from the kept copy.
        GroupController::onGroupUpdated.Add({this, &FriendSlot::RefillData});
    }

    void FriendSlot::FillData(const FriendFat& player) {
        // This comes first: the calls at the end read his number, state and level from the copy.
        _player = player;
        _nameLabel->SetText(player.Name.empty() ? "…" : StringExtender::CleanName(player.Name));
        _levelLabel->SetText(player.Level > 0 ? Localization::Text("0400") + " " + std::to_string(player.Level) : "");
        _inviteButtons->SetActive(player.State == FriendshipStatus::InviteReceived);
        _friendButtons->SetActive(player.State == FriendshipStatus::Friendship);
        CheckNewMessages();
        Activate(ChatController::instance && ChatController::instance->FriendIsOnline(Id()));
    }
    void FriendSlot::CheckNewMessages() {
        _newMessages->SetActive(ChatController::instance && ChatController::instance->HaveCashedMessages(Id()));
    }

    void FriendSlot::Activate(bool isOnline) {
        const bool isFriend = _player.State == FriendshipStatus::Friendship;
        _onlineSprite->SetActive(isOnline);
        const Ref<ChatController> chat = ChatController::instance;
        const bool isPlaying = chat && chat->StatusOf(Id()) == ChatClient::Presence::Playing;
        // Being online outweighs playing: the second is looked at only when the first is false.
        const char* const where = isOnline ? "friends.garage" : isPlaying ? "friends.playing" : "friends.offline";
        const bool isKnown = chat && chat->KnowsOf(Id());  // else the chat doesn't answer yet
        _whereLabel->SetText(isFriend && isKnown ? Localization::Text(where) : "");
        const bool mayInvite = GroupInvitations::CanSendInvite(Id()) && !GroupInvitations::IsInvited(Id());
        // Without a level above zero there is no button, even if he is online and not yet invited.
        _buttonAddToGroup->SetActive(_player.Level > 0 && isOnline && mayInvite);
        // Only a friend who isn't online is paler; an invitation keeps its full strength.
        _myWidget->SetAlpha(isFriend && !isOnline ? 0.8f : 1);
    }
    void FriendSlot::OnFriendStatusChanged(const std::string& friendId, ChatClient::Presence status) {
        // One who is playing comes in as not online here; Activate then asks the chat for his
        // status to tell him from one who is away.
        if (friendId == Id()) Activate(status == ChatClient::Presence::Online);
    }

    void FriendSlot::AddToFriend() { FriendsController::AcceptInvite(_player.Id); }
    void FriendSlot::DeleteInvite() {
        // The number is copied into the handler, as the row may be destroyed before the question
        // is answered.
        const auto decline = [id = _player.Id] { FriendsController::DeleteInvite(id); };
        QuestionPanel::Show({.text = Localization::Text("friends.decline.sure", ColoredName()), .onYes = decline});
    }
    void FriendSlot::RemoveFriend() {
        // Else he would go on coming into the player's squad without a question.
        const auto remove = [id = _player.Id] {
            FriendsController::DeleteFriend(id);
            Acquaintance::SendOff(std::to_string(id));
        };
        QuestionPanel::Show({.text = Localization::Text("1161", ColoredName()), .onYes = remove});
    }
    void FriendSlot::OnAddToGroupClick() { GroupInvitations::SendInviteToGroup(Id(), _player.Name); }
    void FriendSlot::StartPrivateChat() { MenuEvents::OpenMenuEvent(MenuType::Chat, {true, Id(), _player.Name}); }
}
