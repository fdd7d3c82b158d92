#pragma once
#include <string>

#include "Dal/DAL/Handler/ResponseHandler.h"
#include "Dal/Marrow/Common/Account.h"
#include "Engine/Program/Setting.h"

// Knows as whom this machine signs in. The player has an id that never leaves it. From that and the public key of a
// server comes a secret by which he is known there, and only there. What this machine keeps for the account has its
// place by the same secret: StoredSettings::Account().
class AccountController {
public:
    struct Login {
        // Empty when they are lost, or can't be kept: new ones would make him somebody else.
        std::string OuterID, DeviceID;
        Marrow::Enums::Platform Platform = Marrow::Enums::Platform::Native;
    };
    static Login GetLogin();
    static bool IsLost();  // there is an id, but none that can be read

    // As the DAL's settings say. Where his account has ended since, as he has deleted it or the server has begun anew,
    // the player gets another one, and what was kept here for the former goes. A game that is still playing with that
    // would only write it down again: it has to end first, and the next start clears up.
    static DAL::Reply<Marrow::Common::Account::AuthorizationResponse> SignIn(bool isPlaying = false);
    static inline bool HasEnded = false;  // the account with which this game is playing, as the last sign-in said
    static bool IsOpenedAgain();          // this account, by another game that shares our folder
    static bool IsAtHome();               // the services are this machine's own
    static bool IsHomeGone();             // and their folder is there no more, as when its disk was pulled out

    // The player by whose invitation this one came, as the last sign-in said; 0: none.
    static inline int64_t HostId = 0;
    static inline std::string HostName;
    // This player has invited others to his machine.
    static inline const Setting<bool> LetsFriendsIn{"LetsFriendsIn", false};
    static inline const Setting<std::string> InvitesTo{"InvitesTo", ""};  // the address at which they find it

    static void BeginAnew();  // as somebody whom no server knows
    // This game is a copy of somebody else's, who has the id, too. He begins with one of his own, and only at this
    // machine's own services he stays who he is. The mark stays in StoredSettings::Protected() until he has been told.
    static void LeaveIdToOthers();
    static constexpr const char* IsCopy = "IsCopy";

private:
    BEGINS_ANEW(HostId, HostName, HasEnded)

    static void Keep(const Marrow::Common::Account::AuthorizationResponse& reply, bool isHome, bool isPlaying);
};
