#pragma once
#include "Calls.h"
#include "Dal/Marrow/Common/Friends.h"

namespace DAL::Common {
    class FriendsAPI {
    public:
        static auto GetFriendList() { return GetList<Marrow::Common::Friends::Friend>("api/Friend/Get"); }
        static auto GetFriendFatAlone(int64_t friendId) {
            return Get<AloneValueResponse<Marrow::Common::Friends::FriendFat>>("api/Friend/Get/Alone", Param::UserId, {{"friendId", Number(friendId)}});
        }
        static auto FriendshipAct(int64_t friendId, Marrow::Enums::FriendshipAct act) {
            return Get<Response>("api/Friend/Act", Param::Token, {{"act", Number(act)}, {"friendId", Number(friendId)}});
        }
        static auto ClearAll() { return Get<Response>("api/Friend/Clear", Param::Token); }
    };
}
