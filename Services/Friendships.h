#pragma once
#include "Accounts.h"
#include "Dal/Marrow/Common/Friends.h"

// Who is whose friend, and who has asked whom. Each of the two has an entry for the
// other one, and both change together. Nobody becomes a friend without having asked or
// accepted, and whoever was declined doesn't ask again: the other one may, at any time.
class Friendships {
public:
    using Friend = Marrow::Common::Friends::Friend;
    using Status = Marrow::Enums::FriendshipStatus;

    explicit Friendships(Accounts& accounts) : _accounts(accounts) {}

    std::vector<Friend> Of(int64_t user);
    Status Between(int64_t user, int64_t other);  // as the first one sees it
    // Doing again what has been done already is no error: the answer may have been lost.
    Marrow::Enums::ErrorCode Act(int64_t user, int64_t other, Marrow::Enums::FriendshipAct act);
    void EndAll(int64_t user);

private:
    Marrow::Enums::ErrorCode Ask(int64_t user, int64_t other);
    Marrow::Enums::ErrorCode Befriend(int64_t user, int64_t other);
    void Decline(int64_t user, int64_t other);
    void End(int64_t user, int64_t other);
    void Set(int64_t user, int64_t other, Status status);
    bool MayAsk(int64_t user);
    bool MayBeAsked(int64_t user);
    std::vector<Friend> AllWith(int64_t user, Status status);

    Accounts& _accounts;
};
