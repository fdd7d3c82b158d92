/*
 * Collects friends who have arrived and names them to the player once he is free to read it. Chat
 * messages fill the list, and each frame decides whether it is emptied, held back or read out. A
 * fight empties _told but not _guests, so those who still wait count as news afterwards.
 */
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
#include "ModeRules.h"
#include "UnlikeVersion.h"

using GlobalChat::ChatController;

void WaitingGuests::OnCreated() {
    ChatController::OnPrivate(GlobalChat::MessageData::Type::GUEST_ARRIVED).Add({this, &WaitingGuests::OnArrived});
}
void WaitingGuests::OnArrived(const std::string& id, const GlobalChat::MessageData& data) {
    if (!AccountController::LetsFriendsIn || id == ChatController::MyChatId() || Garage::IsHere()) return;
    if (data.userNickName.empty() || UnlikeVersion::Is(data.message)) return;
    ChatController::instance->WatchFriends({id});  // he may leave before he is read of
    // Whoever arrives twice moves to the end and takes no second place of his home's three.
    std::erase_if(_guests, [&](const Guest& one) { return one.id == id; });
    // This runs before each addition, so a home never has more than three entries. A fourth pushes
    // out the oldest, which stands first.
    if (std::ranges::count(_guests, data.home, &Guest::home) == most)
        _guests.erase(std::ranges::find(_guests, data.home, &Guest::home));
    _guests.push_back({id, StringExtender::CleanName(data.userNickName), data.home});
}

void WaitingGuests::OnFrame() {
    if (Garage::IsHere()) _guests.clear();
    const bool fights = Battle::IsStillOn() && !ModeController::Rules().isTrial;
    if (Garage::IsHere() || fights) return _told.clear();
    if (!LevelLoader::IsLoading()) Tell();
}
void WaitingGuests::Tell() {
    std::vector<std::string> names;
    bool isNew = false;
    for (const Guest& guest : _guests) {
        const bool isThere = ChatController::instance && ChatController::instance->FriendIsOnline(guest.id);
        if (!isThere || GroupController::IsMember(guest.id) || GroupInvitations::HasPartedFrom(guest.id)) continue;
        names.push_back(guest.name);
        // insert tells whether the id was new to _told. One new guest is enough to show the line
        // again, earlier names included.
        isNew |= _told.insert(guest.id).second;
    }
    if (std::ssize(names) > most) names.erase(names.begin(), names.end() - most);
    if (isNew) Messages::Show(Localization::Text("squad.waiting", Text::Join(names, ", ")), 8);
}
