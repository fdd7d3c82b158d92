#pragma once
#include "Engine/Interface/Label.h"

namespace FriendsSystem {
    // In the garage's way to the friends: how many want to be one, and whether
    // somebody has written. While it is there the player can be reached.
    class NewInviteIndicator : public Component {
    public:
        static inline Ref<NewInviteIndicator> instance;
        void Check();

    private:
        Ref<SceneObject> newInvitesWidget, newMessagesWidget;
        Ref<Label> newInvitesCount;

        void OnCreated() override;
        void OnActivated() override;  // also when he is back from the shop
        Routine StayConnected();

        DESCRIBE(NewInviteIndicator, (Component), (Check), (newInvitesWidget, newInvitesCount, newMessagesWidget))
    };
}
