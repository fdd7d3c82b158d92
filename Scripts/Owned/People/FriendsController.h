#pragma once
#include "Dal/Marrow/Common/Friends.h"
#include "Engine/Events/HandlerList.h"
#include "Engine/Time/RunState.h"

namespace FriendsSystem {
    using Marrow::Common::Friends::FriendFat;

    // The player's friends, and who has invited whom. The backend keeps them; the other one's game hears of each change at once, by the chat.
    class FriendsController {
    public:
        static inline std::vector<FriendFat> friends;  // of every state
        static inline HandlerList<> onFriendsUpdated;

        static void GetFriendList();
        static bool AddFriend(const std::string& userId, const std::string& userNickname);  // invites him; false when there is nothing to ask
        static void AcceptInvite(int64_t playerId);
        static void DeleteInvite(int64_t playerId);
        static void DeleteFriend(int64_t playerId);

        static bool IsOurFriend(const std::string& playerId);
        static bool CanSendInvite(const std::string& playerId);

        // The other one's game says so.
        static void AddNewInvite(const FriendFat& newFriend);
        static void PlayerAcceptedOurInvate(int64_t friendId);
        static void SomeoneRemoveUs(const std::string& playerId);

        BEGINS_ANEW(friends)
    };
}
