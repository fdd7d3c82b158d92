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
    if (Between(other, user) == Status::InviteSent) return Befriend(user, other);
    MakeRoom(user, Status::InviteSent);
    MakeRoom(other, Status::InviteReceived);
    Set(user, other, Status::InviteSent);
    Set(other, user, Status::InviteReceived);
    return ErrorCode::NotError;
}
ErrorCode Friendships::Befriend(int64_t user, int64_t other) {
    const auto hasRoom = [this](int64_t one) { return std::ranges::count(Of(one), Status::Friendship, &Friend::State) < mostFriends; };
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
    one.Id = other, one.State = status;
    _accounts.Write(user, kept, Json::Write(one), other);
}
// The oldest question that waits is forgotten on both sides: then it can be asked again.
void Friendships::MakeRoom(int64_t user, Status status) {
    std::vector<Friend> waiting = Of(user);
    std::erase_if(waiting, [&](const Friend& one) { return one.State != status; });
    for (int i = 0; i <= int(waiting.size()) - mostQuestions; i++) End(user, waiting[size_t(i)].Id);
}
