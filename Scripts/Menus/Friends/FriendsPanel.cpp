/*
 * Keeps two lists, invitations and friends, in step with what the friends' controller holds. News
 * from the controller and the chat only marks the panel as old, and the next frame fills it once.
 * Filling splits the players by state, destroys the rows of those who are gone, then makes, fills
 * and orders the rest. The map from a player's number to his row is what lets a row outlive each
 * filling.
 */
#include "FriendsPanel.h"

#include "ChatController.h"
#include "Engine/Data/Localization.h"
#include "FriendsController.h"
#include "QuestionPanel.h"

using GlobalChat::ChatController;
using Marrow::Enums::FriendshipStatus;

namespace FriendsSystem {
    static bool IsOnline(const FriendFat& player) {
        return ChatController::instance && ChatController::instance->FriendIsOnline(std::to_string(player.Id));
    }

    void FriendsPanel::OnCreated() {
        FriendsController::onFriendsUpdated.Add({this, &FriendsPanel::FillTableSoon});
        ChatController::onDisconnected.Add({this, &FriendsPanel::FillTableSoon});
        ChatController::onFriendStatusChanged.Add(
            {this, [this](const std::string&, ChatClient::Presence) { FillTableSoon(); }});
    }
    void FriendsPanel::OnShow() {
        // The list is asked for, and what is known already is shown below; a later update comes in
        // by the handler.
        FriendsController::GetFriendList();
        const Ref<ChatController> chat = ChatController::instance;
        if (chat && !chat->IsConnected()) chat->Initialize();
        FillTable();
    }
    void FriendsPanel::DeclineAll() {
        const std::string question = Localization::Text("friends.declineAll.sure");
        QuestionPanel::Show({.text = question, .onYes = &FriendsController::DeleteAllInvites});
    }
    void FriendsPanel::Close() {
        // Listeners hear of it before the menu itself closes.
        onClose();
        MenuBase::Close();
    }

    // Many changes can come in one frame.
    void FriendsPanel::OnFrame() {
        // The mark is cleared before the filling, so a change that sets it meanwhile is kept for
        // the next frame.
        if (std::exchange(_isOld, false)) FillTable();
    }
    void FriendsPanel::FillTable() {
        const bool isLoaded = FriendsController::isLoaded;
        const auto all = [](FriendshipStatus status) {
            std::vector<FriendFat> players = FriendsController::friends;
            std::erase_if(players, [&](const FriendFat& one) { return one.State != status; });
            return players;
        };
        const std::vector<FriendFat> invites = all(FriendshipStatus::InviteReceived);
        const std::vector<FriendFat> friends = all(FriendshipStatus::Friendship);
        const auto count = [isLoaded](const char* title, size_t number) {
            // Until the list is loaded a dash stands for the number, so that nobody takes it for
            // zero.
            return Localization::Text(title) + " (" + (isLoaded ? std::to_string(number) : " - ") + ")";
        };
        _friendsCountLabel->SetText(count("0201", friends.size()));
        _inviteCountLabel->SetText(count("0202", invites.size()));
        // A single invitation is declined in its own row.
        _declineAll->SetActive(invites.size() > 1);
        _waiting->SetActive(!isLoaded);
        _nobody->SetActive(isLoaded && invites.empty() && friends.empty());

        // Somebody in neither list loses his row and his entry in the map together, else the map
        // would keep a destroyed row.
        std::erase_if(_slots, [&](const auto& slot) {
            const auto isIn = [&](const std::vector<FriendFat>& players) {
                return std::ranges::count(players, slot.first, &FriendFat::Id) > 0;
            };
            const bool isGone = !isIn(invites) && !isIn(friends);
            if (isGone) slot.second->Object()->Destroy();
            return isGone;
        });
        Show(invites, _invites);
        Show(friends, _friends);
    }
    void FriendsPanel::Show(std::vector<FriendFat> players, const Ref<SceneObject>& list) {
        // False sorts before true, so those online lead: "Zoe" online stands before "adam"
        // offline. Within each part small and capital letters count alike.
        const auto order = [](const FriendFat& one) { return std::pair(!IsOnline(one), Text::ToLower(one.Name)); };
        std::ranges::stable_sort(players, {}, order);
        for (size_t i = 0; i < players.size(); i++) {
            // A new number gets an empty entry here, which the next line fills with a copy of the
            // template.
            Ref<FriendSlot>& slot = _slots[players[i].Id];
            if (!slot) slot = Copy(_slotTemplate, At(list))->Get<FriendSlot>();
            slot->Object()->SetActive(true);
            slot->FillData(players[i]);
            // Somebody whose invitation was accepted moves to the other list with the same row.
            // The index is set after that, as it counts within the new parent.
            if (slot->Object()->Parent() != list) slot->Object()->SetParent(list, Keep::LocalPose);
            slot->Object()->SetSiblingIndex(int(i));
        }
    }

    void FriendsPanel::Switch(const Ref<SceneObject>& list, const Ref<SceneObject>& arrow) {
        const bool opens = !list->OwnActive();
        list->SetActive(opens);
        arrow->SetLocalEulerAngles({0, 0, opens ? 0.f : 180.f});
    }
}
