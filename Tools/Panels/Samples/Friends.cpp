// Friends, and players whom one meets.
#include "BattleContactWindow.h"
#include "Engine/Interface/Interface.h"
#include "FriendsController.h"
#include "FriendsPanel.h"
#include "MenuController.h"
#include "ObjectTrees.h"
#include "Tools/Panels/PanelContents.h"

namespace {
    void ShowFriends(int count) {
        using namespace FriendsSystem;
        using enum Marrow::Enums::FriendshipStatus;
        const char* const names[] = {
            "Hazel", "Captain Longsplice", "Sandbar #417", "Никита Непромокаемый", "Rain or shine"};
        // This is set for a count of zero too, so that an empty list still counts as a loaded one.
        FriendsController::isLoaded = true;
        // The list is static and the loop only appends, so friends of an earlier call would stay
        // in front without this.
        FriendsController::friends.clear();
        for (int i = 0; i < count; i++) {
            FriendFat& one = FriendsController::friends.emplace_back();
            one.Id = i + 1;
            // Five names serve any count: the sixth friend is Hazel again.
            one.Name = names[i % 5];
            // Levels stay within 1 and 20 and jump about: 1, 8, 15, then 21 % 20 + 1 = 2.
            one.Level = uint8_t(i * 7 % 20 + 1);
            // Among twelve friends, those with i = 1 and i = 10 are still invitations.
            one.State = i % 9 == 1 ? InviteReceived : Friendship;
        }
        MenuEvents::OpenMenuEvent(MenuType::Friends);
        // The slots are looked for after the menu is opened, since they belong to it. Those at
        // places 0 and 1 under their parent are switched on, the others off.
        for (const Ref<FriendSlot>& slot : Scenes::FindAll<FriendSlot>()) {
            const bool isThere = slot->Object()->SiblingIndex() < 2;
            slot->Activate(isThere);
            ObjectTrees::FindTransform(slot->Object(), "to squad")->SetActive(isThere);
        }
    }

    void MeetInMatch(bool isReported) {
        const auto whom = std::make_shared<MenuBattleContactParams>("Captain Longsplice", 100007);
        MenuEvents::OpenMenuEvent(MenuType::BattleContact, whom);
        // The complaint is made in the window itself, so it has to be open by now.
        if (isReported) Scenes::FindFirst<BattleContactWindow>()->Complaint();
    }
}

static const PanelRows rows{
    {"UI/Menu/MenuBattleContact", {.call = [] { MeetInMatch(false); }}},
    {"UI/Menu/MenuBattleContact report", {.call = [] { MeetInMatch(true); }}},
    {"UI/Menu/Panel_Friends", {.call = [] { ShowFriends(12); }}},
    {"UI/Menu/Panel_Friends none", {.call = [] { ShowFriends(0); }}},
};
