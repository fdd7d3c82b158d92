#pragma once
#include <map>

#include "FriendSlot.h"
#include "MenuBase.h"

namespace FriendsSystem {
    // Who wants to be a friend, and who is one: those who are there first. It follows each change while it is open, and
    // a row that stays is the same one, so that nobody is pressed in place of another.
    class FriendsPanel : public MenuBase {
    public:
        static inline HandlerList<> onClose;

        void FillTable();
        void SwitchInvites() { Switch(_invites, _spriteArrowInvites); }
        void SwitchFriends() { Switch(_friends, _spriteArrowFriends); }
        void DeclineAll();  // asks first: none of them can ask again
        void Close() override;

    private:
        Ref<SceneObject> _slotTemplate, _invites, _friends;  // what rows are copies of, and where they stand
        Ref<SceneObject> _spriteArrowInvites, _spriteArrowFriends, _nobody, _waiting, _declineAll;
        Ref<Label> _friendsCountLabel, _inviteCountLabel;
        std::map<int64_t, Ref<FriendSlot>> _slots;
        bool _isOld = false;

        void OnCreated() override;
        void OnShow() override;
        void OnFrame() override;
        void FillTableSoon() { _isOld = true; }
        void Show(std::vector<FriendFat> players, const Ref<SceneObject>& list);
        static void Switch(const Ref<SceneObject>& list, const Ref<SceneObject>& arrow);

        DESCRIBE(FriendsPanel, (MenuBase), (FillTable, SwitchInvites, SwitchFriends, DeclineAll),
            (_slotTemplate, _invites, _friends, _spriteArrowInvites, _spriteArrowFriends, _nobody, _waiting,
                _declineAll, _friendsCountLabel, _inviteCountLabel))
    };
}
