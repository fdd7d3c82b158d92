#pragma once
#include <cstdint>
#include <string>

#include "Engine/Events/HandlerList.h"
#include "Engine/Routines/Routine.h"
#include "Engine/Text/DateTime.h"
#include "Engine/Time/RunState.h"

class ServerCopy;

// The player who is signed in. Feature code reads it; balances are changed through their currencies only.
class UserData {
public:
    static inline int Coins = 0, Energy = 0, Keys = 0;  // Energy: gems
    static inline int Score = 0;                        // experience
    static inline uint8_t Level = 0;
    static inline int Rate = 0;  // for finding equal opponents
    static inline std::string Name;
    static inline uint8_t NameChanged = 0;
    static inline int TrainingState = 0;
    static inline uint8_t Gender = 0;  // 1 male, 2 female

    // Of the account, as the login told.
    static inline bool IsMigratedNow = false, IsNewUser = false, Rogue = false;
    static inline std::string AchievementsProgress;
    static inline DateTime LastNewGame;  // the first one

    static Routine LoadData();
    static ServerCopy Profile;  // of all the above

    // Money that had to wait until it was known how much he has.
    static inline HandlerList<const std::string&> onGift;
    static void TellOfGift(const std::string& gift) { onGift(gift); }
    BEGINS_ANEW(Coins, Energy, Keys, Score, Level, Rate, Name, NameChanged, TrainingState, Gender, IsMigratedNow,
        IsNewUser, Rogue, AchievementsProgress, LastNewGame)
};

// Dates that stand for none.
namespace Content {
    inline const DateTime minDate = *DateTime::Of(2000, 1, 1, 1, 1, 1), maxDate = *DateTime::Of(2100, 1, 1, 1, 1, 1);
}
