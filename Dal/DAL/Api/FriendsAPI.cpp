/*
 * Reads and changes friendships, all of it at once and with short fields instead of a body of
 * data. The two reads name the user id, the changes the token.
 */
#include "FriendsAPI.h"

#include "Calls.h"

using namespace DAL::Common;

auto FriendsAPI::GetFriendList() -> Reply<ListItemResponse<Marrow::Common::Friends::Friend>> {
    return GetList<Marrow::Common::Friends::Friend>("api/Friend/Get");
}
auto FriendsAPI::GetFriendFatAlone(int64_t friendId) -> Reply<AloneValueResponse<Marrow::Common::Friends::FriendFat>> {
    return Get<AloneValueResponse<Marrow::Common::Friends::FriendFat>>(
        "api/Friend/Get/Alone", Param::UserId, {{"friendId", Number(friendId)}});
}
auto FriendsAPI::FriendshipAct(int64_t friendId, Marrow::Enums::FriendshipAct act) -> Reply<Response> {
    // Number turns the enumerator into digits, so an act of value 2 is sent as "2".
    return Get<Response>("api/Friend/Act", Param::Token, {{"act", Number(act)}, {"friendId", Number(friendId)}});
}
auto FriendsAPI::LetIn(int64_t guestId) -> Reply<Response> {
    // The guest's id goes under the name friendId, as in the calls above.
    return Get<Response>("api/Friend/LetIn", Param::Token, {{"friendId", Number(guestId)}});
}
auto FriendsAPI::ClearAll() -> Reply<Response> { return Get<Response>("api/Friend/Clear", Param::Token); }
