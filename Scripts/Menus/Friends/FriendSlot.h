#pragma once
#include "Dal/Marrow/Common/Friends.h"
#include "Engine/Chat/ChatClient.h"
#include "Engine/Interface/Interface.h"

namespace FriendsSystem {
    using Marrow::Common::Friends::FriendFat;

    // A friend, or somebody who wants to be one, as a row of the
    // friends' menu. One press is enough, unless it parts with him.
    class FriendSlot : public Component {
    public:
        void FillData(const FriendFat& player);
        void RefillData() { FillData(_player); }
        void Activate(bool isOnline);
        void CheckNewMessages();

        void AddToFriend();   // accepts his invitation
        void DeleteInvite();  // declines it, for good
        void StartPrivateChat();
        void RemoveFriend();
        void OnAddToGroupClick();

    private:
        FriendFat _player;
        Ref<Label> _nameLabel, _levelLabel, _whereLabel;
        Ref<SceneObject> _inviteButtons, _friendButtons, _onlineSprite, _newMessages, _buttonAddToGroup;
        Ref<Widget> _myWidget;

        void OnCreated() override;
        void OnFriendStatusChanged(const std::string& friendId, ChatClient::Presence status);
        std::string Id() const { return std::to_string(_player.Id); }
        std::string ColoredName() const { return "[53C2FFFF]" + _nameLabel->Text() + "[FFFFFFFF]"; }

        DESCRIBE(FriendSlot, (Component),
            (AddToFriend, DeleteInvite, StartPrivateChat, RemoveFriend, OnAddToGroupClick),
            (_nameLabel, _levelLabel, _whereLabel, _inviteButtons, _friendButtons, _onlineSprite, _newMessages,
                _buttonAddToGroup, _myWidget))
    };
}
