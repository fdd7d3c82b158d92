/*
 * Keeps the player's friends and invitations in step with the backend and with the notices that
 * come by the chat. What the player does goes through Act, which sends it, lets callbacks change
 * the local list and asks for the whole list anew. CheckFriendList has one request under way at a
 * time; TakeOver replaces friends by its answer and lets LoadDetails fetch names. The sets
 * _invited, _agreed, _asked and _unnamed carry from one answer to the next what the player still
 * has to be told.
 */
#include "FriendsController.h"

#include <algorithm>

#include "ChatController.h"
#include "Dal/DAL/Api/FriendsAPI.h"
#include "DebugKD.h"
#include "Engine/Data/Localization.h"
#include "Extenders.h"
#include "LoadingMenuController.h"
#include "Messages.h"
#include "ModeController.h"
#include "Utils.h"

using namespace Marrow::Enums;
using DAL::Common::FriendsAPI;
using GlobalChat::ChatController;
using GlobalChat::MessageData;
using Marrow::Common::Friends::Friend;

static void Write(const std::string& text) { DebugKD::Log(DebugKD::Type::FRIENDS, "FRIENDS CONTROLLER: " + text); }

// Empty text and text that is no number give nothing instead of throwing, so callers have to test
// the result before they use it.
static std::optional<int64_t> ReadId(const std::string& text) {
    try {
        return text.empty() ? std::nullopt : std::optional(Value(text).As<int64_t>());
    } catch (const BadValue&) {
        return {};
    }
}

static bool IsMe(int64_t id) { return std::to_string(id) == ChatController::MyChatId(); }

// Without a connection the notice is dropped, and nothing here sends it later.
static void Tell(int64_t playerId, MessageData::Type notice) {
    const Ref<ChatController>& chat = ChatController::instance;
    if (chat && chat->IsConnected()) chat->SendNewPrivateMessage(std::to_string(playerId), "", notice);
}
static void ExpectOnline(int64_t friendId) {
    if (ChatController::instance) ChatController::instance->WeAcceptedFriend(std::to_string(friendId));
}

namespace FriendsSystem {
    // --- The list

    void FriendsController::GetFriendList() {
        // Forgotten, so that LoadDetails asks again for those whose details it has asked for
        // before.
        _known.clear();
        _isAwaited = true;
        CheckFriendList();
    }
    void FriendsController::CheckFriendList() {
        Listen();
        // The answer to a request under way may be older than this call. So that request is
        // marked, the exchange below sends no second one, and its answer leads to a new request
        // instead of being used.
        _isOutdated = _isAsking;
        if (std::exchange(_isAsking, true)) return;
        Write("Getting friends list...");
        FriendsAPI::GetFriendList()
            ->Subscribe([](const DAL::ListItemResponse<Friend>& answer) {
                // Has to come first: while it is true, the CheckFriendList below would only mark
                // the request and leave, and none would be sent.
                _isAsking = false;
                if (_isOutdated) return CheckFriendList();
                if (_acting > 0) return;  // it may lack what the player has just done, and is asked for anew after that
                // Cleared only here, so that after the two returns above the player still counts
                // as waiting, and an error of the later answer is shown to him.
                const bool isAwaited = std::exchange(_isAwaited, false);
                if (answer.NoError()) TakeOver(answer.Items.value_or(std::vector<Friend>()));
                else if (isAwaited) OnError(int(answer.Error), Value(answer.Error).Text());
            })
            ->Catch([](const std::string& exception) {
                _isAsking = false;
                if (std::exchange(_isAwaited, false)) OnError(exception);
            });
    }

    // Whoever is known keeps his name until the new one is there.
    void FriendsController::TakeOver(const std::vector<Friend>& list) {
        const std::vector<FriendFat> before = std::exchange(friends, {});
        // Whom he had invited by the list before. Id 7 as InviteSent goes into _invited; if the
        // next list has him as Friendship, he goes into _agreed, and LoadDetails says so once his
        // name has come.
        const std::set<int64_t> invited = std::exchange(_invited, {});
        const bool isFirst = !std::exchange(isLoaded, true);
        bool isSomebodyNew = false;
        for (const Friend& one : list) {
            const auto known = std::ranges::find(before, one.Id, &FriendFat::Id);
            FriendFat& entry = friends.emplace_back(known == before.end() ? FriendFat() : *known);
            entry.Id = one.Id;
            entry.State = one.State;
            // The first list is left out, or invitations that have long been waiting would sound
            // as new ones.
            const bool isNew = !isFirst && known == before.end() && one.State == Status::InviteReceived;
            if (isNew) _unnamed.insert(one.Id);
            isSomebodyNew |= isNew;
            if (one.State == Status::InviteSent) _invited.insert(one.Id);
            if (one.State == Status::Friendship && invited.contains(one.Id)) _agreed.insert(one.Id);
            // Comes after _unnamed and _agreed are filled, as the answer looks into both. Those
            // whom the player has invited are left out until they agree.
            if (one.State == Status::Friendship || one.State == Status::InviteReceived) LoadDetails(one.Id);
            // Whoever has asked him at the same moment is his friend already
            if (_asked.erase(one.Id))
                Messages::Show(Localization::Text(one.State == Status::Friendship ? "friends.both" : "1164"), 3);
        }
        if (isSomebodyNew) Sounds::Play(Sound::Find("interface/friend"));  // higher than a line of the chat
        onFriendsUpdated();
    }
    void FriendsController::LoadDetails(int64_t friendId) {
        // Marked when asked, not when answered, so that lists that come in between don't ask
        // again. A failure takes the mark off, and the next list tries once more.
        if (!_known.insert(friendId).second) return;
        const auto forget = [friendId] { _known.erase(friendId); };
        FriendsAPI::GetFriendFatAlone(friendId)
            ->Subscribe([friendId, forget](const DAL::AloneValueResponse<FriendFat>& answer) {
                // Looked up when the answer is there, as friends may have been replaced meanwhile,
                // or he may be gone from it.
                const auto entry = std::ranges::find(friends, friendId, &FriendFat::Id);
                const bool isHis = !answer.IsError() && answer.Value && answer.Value->Id == friendId;
                if (!isHis || entry == friends.end()) return forget();
                entry->Name = answer.Value->Name;
                entry->Level = answer.Value->Level;
                entry->Wins = answer.Value->Wins;
                if (_agreed.erase(friendId))
                    Messages::Show(Localization::Text("friends.agreed", StringExtender::CleanName(entry->Name)), 4);
                const std::string state = Value(entry->State).Text();
                Write("Friend loaded " + entry->Name + " state: " + state + " rate " + std::to_string(entry->Wins));
                // The erase stands before the test for a battle, so he leaves _unnamed elsewhere,
                // too, and isn't announced late in a battle.
                if (_unnamed.erase(friendId) && ModeController::IsInBattle)  // elsewhere the garage counts him
                    Messages::Show(Localization::Text("friends.asks", StringExtender::CleanName(entry->Name)), 4);
                onFriendsUpdated();
            })
            ->Catch([forget](const std::string&) { forget(); });
    }

    FriendsController::Status FriendsController::StatusOf(int64_t playerId) {
        const auto entry = std::ranges::find(friends, playerId, &FriendFat::Id);
        return entry == friends.end() ? Status::NoLink : entry->State;
    }
    // NoLink takes him out and drops his mark in _known, so that his details are loaded again if
    // he returns. Another status changes an entry that is there, but adds none. The handlers are
    // called in either case.
    void FriendsController::SetStatus(int64_t playerId, Status status) {
        const auto entry = std::ranges::find(friends, playerId, &FriendFat::Id);
        if (status == Status::NoLink) {
            std::erase_if(friends, [&](const FriendFat& one) { return one.Id == playerId; });
            _known.erase(playerId);
        } else if (entry != friends.end()) entry->State = status;
        onFriendsUpdated();
    }

    bool FriendsController::IsOurFriend(const std::string& playerId) {
        const std::optional<int64_t> id = ReadId(playerId);
        return id && StatusOf(*id) == Status::Friendship;
    }
    bool FriendsController::CanSendInvite(const std::string& playerId) {
        const std::optional<int64_t> id = ReadId(playerId);
        const bool isAlone = !ModeController::isOnline && ModeController::IsInBattle;
        if (isAlone || !id || *id <= 0 || IsMe(*id)) return false;
        // InviteReceived passes as well, as AddFriend then accepts his invitation instead of
        // sending one.
        return StatusOf(*id) == Status::NoLink || StatusOf(*id) == Status::InviteReceived;
    }

    // --- What the player does

    void FriendsController::Act(int64_t playerId, FriendshipAct act, const Then& done, const Then& failed) {
        // Answers with the list are passed over while this is above 0, so both ways out below have
        // to lower it once. With three acts under way, a list is taken over only after the third
        // has ended.
        _acting++;
        constexpr float patience = 4;  // a line that is dead takes half a minute to say so
        // Whoever asks somebody goes on meanwhile, and so does who fights
        const bool goesOn = act == FriendshipAct::SendInvite || ModeController::IsInBattle;
        const Then uncover = goesOn ? [] {} : LoadingMenuController::Cover();
        // Uncovers the screen when the answer is slow. The answer calls uncover as well, so it has
        // to bear a second call.
        Utils::DelayedCall(patience, uncover);
        FriendsAPI::FriendshipAct(playerId, act)
            ->Subscribe([=](const DAL::Response& answer) {
                _acting--;
                uncover();
                // The callback changes the local list first, so the player sees the result at
                // once; CheckFriendList then brings what the backend has.
                answer.NoError() ? done() : failed();
                if (!answer.NoError()) OnError(int(answer.Error), Value(answer.Error).Text());
                CheckFriendList();
            })
            ->Catch([=](const std::string& exception) {
                _acting--;
                uncover();
                failed();
                OnError(exception);
                CheckFriendList();
            });
    }

    bool FriendsController::AddFriend(const std::string& userId, const std::string& userNickname) {
        const std::optional<int64_t> id = ReadId(userId);
        if (!id || IsMe(*id)) return false;
        const Status status = StatusOf(*id);
        if (status == Status::InviteSent || status == Status::Friendship) {
            Messages::Show(Localization::Text("Error_240"), 3);
            return false;
        }
        if (status == Status::InviteReceived) {
            AcceptInvite(*id, true);
            return true;
        }
        // He stands in the list before the backend has answered, with the name that the caller
        // knows. If the act fails, NoLink takes him out again.
        FriendFat& invited = friends.emplace_back();
        invited.Id = *id;
        invited.Name = userNickname;
        invited.State = Status::InviteSent;
        const auto succeed = [id = *id] {
            // Act calls this before it asks for the list, so TakeOver finds the id there and tells
            // the player what became of it.
            _asked.insert(id);
            Tell(id, MessageData::Type::INVITE_FRIEND);
        };
        Act(*id, FriendshipAct::SendInvite, succeed, [id = *id] { SetStatus(id, Status::NoLink); });
        onFriendsUpdated();
        return true;
    }
    void FriendsController::AcceptInvite(int64_t playerId, bool hasAskedHimself) {
        Act(playerId, FriendshipAct::AcceptInvite, [=] {
            if (hasAskedHimself) _asked.insert(playerId);
            ExpectOnline(playerId);
            Tell(playerId, MessageData::Type::ACCEPT_FRIEND);
            SetStatus(playerId, Status::Friendship);
        });
    }
    void FriendsController::DeleteInvite(int64_t playerId) {
        Act(playerId, FriendshipAct::CancelInvite, [playerId] { SetStatus(playerId, Status::NoLink); });
    }
    void FriendsController::DeleteAllInvites() {
        // Goes through a copy, as DeleteInvite leads to SetStatus, which erases from friends and
        // would break a loop over it.
        for (const FriendFat& one : std::vector(friends))
            if (one.State == Status::InviteReceived) DeleteInvite(one.Id);
    }
    void FriendsController::DeleteFriend(int64_t playerId) {
        Act(playerId, FriendshipAct::DeleteLink, [playerId] {
            Tell(playerId, MessageData::Type::DELETE_FRIEND);
            SetStatus(playerId, Status::NoLink);
        });
    }

    // The number picks the text: 240 shows "Error_240", the same that AddFriend shows for somebody
    // who is invited or a friend already.
    void FriendsController::OnError(int errorID, const std::string& errorMessage) {
        Write("Error = " + errorMessage);
        Messages::Show(Localization::Text("Error_" + std::to_string(errorID)), 3);
    }
    void FriendsController::OnError(const std::string& exception) {
        Write("Exception: " + exception);
        // An exception brings no number, so the text of EmptyResponse is shown for whatever went
        // wrong.
        Messages::Show(Localization::Text("Error_" + std::to_string(int(ErrorCode::EmptyResponse))), 3);
    }

    // --- What the games of others say

    void FriendsController::OnNotice(const std::string& sender, const MessageData& notice) {
        const std::optional<int64_t> id = ReadId(sender);
        if (!id || IsMe(*id)) return;
        if (notice.type == MessageData::Type::ACCEPT_FRIEND) return PlayerAcceptedOurInvate(*id);
        if (notice.type == MessageData::Type::DELETE_FRIEND) return SomeoneRemoveUs(sender);
        FriendFat invites;
        invites.Id = *id;
        invites.Name = notice.userNickName;
        // Listen subscribes to three kinds and two have returned above, so this is INVITE_FRIEND.
        AddNewInvite(invites);
    }
    // Runs with each CheckFriendList, so the handler is taken off before it is added. Else one
    // notice would be handled as often as the list has been asked for.
    void FriendsController::Listen() {
        using enum MessageData::Type;
        for (const MessageData::Type notice : {INVITE_FRIEND, ACCEPT_FRIEND, DELETE_FRIEND}) {
            ChatController::OnPrivate(notice).Remove(&OnNotice);  // that of before
            ChatController::OnPrivate(notice).Add(&OnNotice);
        }
    }

    void FriendsController::AddNewInvite(const FriendFat& newFriend) {
        constexpr double pause = 60;  // somebody may only pretend to have asked, again and again
        const Status status = StatusOf(newFriend.Id);
        if (status == Status::InviteReceived || status == Status::Friendship) return;
        // The first notice passes at once. After one at 100, another at 130 is dropped and one at
        // 160 passes. Dropped ones don't move the time, so they can't make the pause longer.
        const auto [heard, isFirst] = _heard.try_emplace(newFriend.Id, Time::Real());
        if (!isFirst && Time::Real() < heard->second + pause) return;
        heard->second = Time::Real();
        CheckFriendList();
    }
    void FriendsController::PlayerAcceptedOurInvate(int64_t friendId) {
        // Counts only from somebody whom the player has invited; from others the notice changes
        // nothing. _invited keeps the id until the next list, so TakeOver still notes that he has
        // agreed.
        if (StatusOf(friendId) != Status::InviteSent) return;
        ExpectOnline(friendId);
        SetStatus(friendId, Status::Friendship);
        CheckFriendList();
    }
    void FriendsController::SomeoneRemoveUs(const std::string& playerId) {
        const std::optional<int64_t> id = ReadId(playerId);
        if (!id || StatusOf(*id) == Status::NoLink) return;
        // He goes at once, but the list asked for next decides: if the backend still has him,
        // TakeOver puts him back and his details are loaded again.
        SetStatus(*id, Status::NoLink);
        CheckFriendList();
    }
}
