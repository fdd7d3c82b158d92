#pragma once
#include <map>
#include <set>

#include "Dal/Marrow/Common/Friends.h"
#include "Engine/Events/HandlerList.h"
#include "Engine/Time/RunState.h"
#include "MessageData.h"

namespace FriendsSystem {
    using Marrow::Common::Friends::FriendFat;

    // The player's friends, and who has invited whom. The backend keeps them; the
    // other one's game hears of each change at once, by the chat. Whatever anybody
    // says, the list is asked for anew: what the backend doesn't know of doesn't last.
    class FriendsController {
    public:
        static inline std::vector<FriendFat> friends;  // of every state
        static inline bool isLoaded = false;           // before that nobody knows whether he has any
        static inline HandlerList<> onFriendsUpdated;

        static void GetFriendList();    // with the name and level of each
        static void CheckFriendList();  // what has changed since; failures are only logged
        // Invites somebody, or accepts his invitation. False when there is nothing to ask.
        static bool AddFriend(const std::string& userId, const std::string& userNickname);
        // Whoever has asked that one himself reads that they are friends now; else he sees it in the list.
        static void AcceptInvite(int64_t playerId, bool hasAskedHimself = false);
        static void DeleteInvite(int64_t playerId);
        static void DeleteAllInvites();
        static void DeleteFriend(int64_t playerId);

        static bool IsOurFriend(const std::string& playerId);
        static bool CanSendInvite(const std::string& playerId);  // or accept his

        // The other one's game says so.
        static void AddNewInvite(const FriendFat& newFriend);  // he is shown once the backend knows of it, too
        static void PlayerAcceptedOurInvate(int64_t friendId);
        static void SomeoneRemoveUs(const std::string& playerId);

        static void OnError(int errorID, const std::string& errorMessage);
        static void OnError(const std::string& exception);  // there was no answer

    private:
        using Status = Marrow::Enums::FriendshipStatus;
        using FriendshipAct = Marrow::Enums::FriendshipAct;

        static void Listen();
        static void OnNotice(const std::string& sender, const GlobalChat::MessageData& notice);
        static void TakeOver(const std::vector<Marrow::Common::Friends::Friend>& list);
        static void LoadDetails(int64_t friendId);
        using Then = std::function<void()>;
        static void Act(
            int64_t playerId, FriendshipAct act, const Then& done, const Then& failed = [] {});
        static Status StatusOf(int64_t playerId);
        static void SetStatus(int64_t playerId, Status status);  // NoLink: he is none any more

        static inline std::set<int64_t> _known;  // whose details have come
        static inline std::set<int64_t> _asked;  // by the player, who reads what became of it with the next list
        static inline std::set<int64_t> _invited, _agreed;  // who may still say yes; who has, and has no name yet
        static inline std::set<int64_t> _unnamed;           // who have just asked him, until their names are there
        static inline std::map<int64_t, double> _heard;     // who has said last that he asked, and when
        // We wait for the list; what is on its way may be older than what we know; the player waits for it, too.
        static inline bool _isAsking = false, _isOutdated = false, _isAwaited = false;
        static inline int _acting = 0;  // what the player does that has no answer yet

        BEGINS_ANEW(friends, isLoaded, _known, _asked, _invited, _agreed, _unnamed, _heard, _isAsking, _isOutdated,
            _isAwaited, _acting)
    };
}
