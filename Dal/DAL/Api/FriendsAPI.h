/*
 * Declares the calls about friends: the list, one friend in full, and the changes to them.
 */
#pragma once
#include "Dal/Marrow/Common/Friends.h"
#include "Replies.h"

namespace DAL::Common {
    class FriendsAPI {
    public:
        static Reply<ListItemResponse<Marrow::Common::Friends::Friend>> GetFriendList();
        static Reply<AloneValueResponse<Marrow::Common::Friends::FriendFat>> GetFriendFatAlone(int64_t friendId);
        // One call for every kind of act; the enumerator tells the backend which.
        static Reply<Response> FriendshipAct(int64_t friendId, Marrow::Enums::FriendshipAct act);
        static Reply<Response> LetIn(int64_t guestId);  // only the host's own game may say so
        static Reply<Response> ClearAll();
    };
}
