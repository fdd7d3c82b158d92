#include "WaitingGuests.h"

#include "AccountController.h"
#include "Battle.h"
#include "ChatController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "Extenders.h"
#include "Garage.h"
#include "GroupInvitations.h"
#include "LevelLoader.h"
#include "Messages.h"
#include "ModeController.h"
#include "UnlikeVersion.h"

using GlobalChat::ChatController;

void WaitingGuests::OnCreated() {
    ChatController::OnPrivate(GlobalChat::MessageData::Type::GUEST_ARRIVED).Add({this, &WaitingGuests::OnArrived});
}
void WaitingGuests::OnArrived(const std::string& id, const GlobalChat::MessageData& data) {
    if (!AccountController::LetsFriendsIn || id == ChatController::MyChatId() || Garage::IsHere()) return;
    if (data.userNickName.empty() || UnlikeVersion::Is(data.message)) return;
    ChatController::instance->WatchFriends({id});  // he may leave before he is read of
    _guests[data.home] = {id, StringExtender::CleanName(data.userNickName)};
}

void WaitingGuests::OnFrame() {
    if (Garage::IsHere()) _guests.clear();
    if (ModeController::isBuilderMode) return;  // he only tries his map, and builds on
    if (Garage::IsHere() || Battle::IsStillOn()) return _told.clear();
    if (!LevelLoader::IsLoading()) Tell();
}
void WaitingGuests::Tell() {
    constexpr size_t most = 3;
    std::vector<std::string> names;
    bool isNew = false;
    for (const auto& [home, guest] : _guests) {
        const bool isThere = ChatController::instance && ChatController::instance->FriendIsOnline(guest.id);
        if (!isThere || GroupController::IsMember(guest.id) || GroupInvitations::HasPartedFrom(guest.id)) continue;
        if (names.size() < most) names.push_back(guest.name);
        isNew |= _told.insert(guest.id).second;
    }
    if (isNew) Messages::Show(Localization::Text("squad.waiting", Text::Join(names, ", ")), 8);
}
