#include "FriendsController.h"

namespace FriendsSystem {
    void FriendsController::GetFriendList() {}
    bool FriendsController::AddFriend(const std::string&, const std::string&) { return false; }
    void FriendsController::AcceptInvite(int64_t) {}
    void FriendsController::DeleteInvite(int64_t) {}
    void FriendsController::DeleteFriend(int64_t) {}
    bool FriendsController::IsOurFriend(const std::string&) { return false; }
    bool FriendsController::CanSendInvite(const std::string&) { return false; }
    void FriendsController::AddNewInvite(const FriendFat&) {}
    void FriendsController::PlayerAcceptedOurInvate(int64_t) {}
    void FriendsController::SomeoneRemoveUs(const std::string&) {}
}
