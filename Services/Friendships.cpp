/*
 * Carries friendships through asking, accepting, declining and ending, as entries that the
 * accounts keep for each user about the other one. Act checks the two users and sends each act to
 * the method that makes the change. The two sides may differ: after a decline only the one who
 * asked still has his entry, and Ask and MayAsk read both sides to notice that.
 */
#include "Friendships.h"

#include <algorithm>

#include "Engine/Data/Json.h"

using namespace Marrow::Enums;
namespace Friends = Marrow::Common::Friends;

static constexpr const char* kept = "friends";
static constexpr int mostFriends = 200;
static constexpr int mostQuestions = 50;  // that somebody has asked or was asked, and that wait for an answer

std::vector<Friendships::Friend> Friendships::Of(int64_t user) {
    std::vector<Friend> all;
    for (const std::string& text : _accounts.ReadAll(user, kept)) Json::Read(text, all.emplace_back());
    return all;
}
std::vector<Friendships::Friend> Friendships::AllWith(int64_t user, Status status) {
    std::vector<Friend> all = Of(user);
    std::erase_if(all, [&](const Friend& one) { return one.State != status; });
    return all;
}
// Without an entry the answer is the State that a new Friend begins with.
Friendships::Status Friendships::Between(int64_t user, int64_t other) {
    Friend known;
    if (const auto text = _accounts.Read(user, kept, other)) Json::Read(*text, known);
    return known.State;
}

ErrorCode Friendships::Act(int64_t user, int64_t other, FriendshipAct act) {
    if (user == other) return ErrorCode::NotCorrectParams;
    if (!_accounts.Exists(other)) return ErrorCode::UserNotExist;
    const Status status = Between(user, other);
    switch (act) {
        case FriendshipAct::SendInvite:
            return Ask(user, other);
        case FriendshipAct::AcceptInvite:
            // An accept that is repeated ends here as done, before it could count as one that
            // nobody asked for.
            if (status == Status::Friendship) return ErrorCode::NotError;
            return status == Status::InviteReceived ? Befriend(user, other) : Friends::NobodyAsked;
        case FriendshipAct::CancelInvite:
            if (status == Status::InviteReceived) Decline(user, other);
            return ErrorCode::NotError;
        case FriendshipAct::DeleteLink:
            if (status == Status::Friendship) End(user, other);
            return ErrorCode::NotError;
        default:
            return ErrorCode::NotCorrectParams;
    }
}

ErrorCode Friendships::Ask(int64_t user, int64_t other) {
    const Status status = Between(user, other);
    if (status == Status::Friendship || status == Status::InviteSent) return ErrorCode::NotError;
    // The other one's entry decides, not the user's own: whoever has declined has none left, while
    // the other still has InviteSent. So if he asks later, they are friends at once.
    if (Between(other, user) == Status::InviteSent) return Befriend(user, other);
    if (!MayAsk(user) || !MayBeAsked(other)) return Friends::TooManyWait;
    Set(user, other, Status::InviteSent);
    Set(other, user, Status::InviteReceived);
    return ErrorCode::NotError;
}
ErrorCode Friendships::Befriend(int64_t user, int64_t other) {
    const auto hasRoom = [this](int64_t one) { return int(AllWith(one, Status::Friendship).size()) < mostFriends; };
    // Both need room before either entry changes. With 199 friends there is room for one more,
    // with 200 there is none, and the question stays open.
    if (!hasRoom(user) || !hasRoom(other)) return Friends::TooMany;
    Set(user, other, Status::Friendship);
    Set(other, user, Status::Friendship);
    return ErrorCode::NotError;
}
// The other one keeps that he has asked.
void Friendships::Decline(int64_t user, int64_t other) { _accounts.Clear(user, kept, other); }
void Friendships::End(int64_t user, int64_t other) {
    _accounts.Clear(user, kept, other);
    _accounts.Clear(other, kept, user);
}
void Friendships::EndAll(int64_t user) {
    _accounts.Clear(user, kept);
    _accounts.ClearOfAll(kept, user);
}

void Friendships::Set(int64_t user, int64_t other, Status status) {
    Friend one;
    one.Id = other;
    one.State = status;
    _accounts.Write(user, kept, Json::Write(one), other);
}
// Whoever asked first stays. Those who have declined are only remembered as long as there is room.
bool Friendships::MayAsk(int64_t user) {
    const std::vector<Friend> asked = AllWith(user, Status::InviteSent);
    if (int(asked.size()) < mostQuestions) return true;
    // Declined means that he still has InviteSent, but the other one has no InviteReceived any
    // more.
    const auto hasDeclined = [&](const Friend& one) { return Between(one.Id, user) != Status::InviteReceived; };
    const auto declined = std::ranges::find_if(asked, hasDeclined);
    if (declined == asked.end()) return false;
    // Forgetting one brings 50 down to 49, so the new question fits the limit again.
    _accounts.Clear(user, kept, declined->Id);
    return true;
}
// Questions that were declined don't count here, since Decline clears the entry of the one who was
// asked.
bool Friendships::MayBeAsked(int64_t user) { return int(AllWith(user, Status::InviteReceived).size()) < mostQuestions; }
