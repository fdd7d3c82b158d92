/*
 * Marks the way to the friends with the number of open invitations and a sign for waiting
 * messages. Check counts both anew on each event, so no state has to be kept in step. A routine
 * started on activation brings back a lost chat connection and asks for the list from time to
 * time.
 */
#include "NewInviteIndicator.h"

#include "ChatController.h"
#include "Dal/DAL/Settings.h"
#include "FriendsController.h"
#include "FriendsPanel.h"

using GlobalChat::ChatController;

namespace FriendsSystem {
    void NewInviteIndicator::OnCreated() {
        instance = this;
        // The handlers tell only of later changes, so what is there already is counted at once.
        Check();
        ChatController::onCashedMessagesUpdated.Add({this, &NewInviteIndicator::Check});
        FriendsController::onFriendsUpdated.Add({this, &NewInviteIndicator::Check});
        FriendsPanel::onClose.Add({this, &NewInviteIndicator::Check});
    }
    void NewInviteIndicator::OnActivated() {
        if (DAL::Settings::HasWebHost()) Start(StayConnected());  // else the garage is only looked at
    }

    // A notice gets lost when a game ends in that moment, or a line: so now and then the list is asked for, too.
    Routine NewInviteIndicator::StayConnected() {
        constexpr float pause = 3;  // seconds
        constexpr int rounds = 20;
        for (int round = 0;; round++) {
            const Ref<ChatController> chat = ChatController::instance;
            if (chat && !chat->IsConnected()) chat->Initialize();
            // The list is asked for in round 0 and then each 20 * 3 = 60 seconds, while the
            // connection is looked at in every round.
            if (round % rounds == 0) FriendsController::CheckFriendList();
            co_await RealSeconds(pause);
        }
    }

    void NewInviteIndicator::Check() {
        using Marrow::Enums::FriendshipStatus;
        const auto invites =
            std::ranges::count(FriendsController::friends, FriendshipStatus::InviteReceived, &FriendFat::State);
        newInvitesWidget->SetActive(invites > 0);
        newInvitesCount->SetText(std::to_string(invites));
        const Ref<ChatController> chat = ChatController::instance;
        // A message counts when its channel bears the number of its sender; others don't light the
        // sign.
        const auto isOfFriend = [](const auto& one) { return one.senderId == one.channel; };
        newMessagesWidget->SetActive(chat && std::ranges::any_of(chat->cashedPrivateMessages, isOfFriend));
    }
}
