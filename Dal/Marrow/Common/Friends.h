#pragma once
#include "Dal/Marrow/Enums.h"
#include "Dal/Marrow/Legacy/Inventory.h"

namespace Marrow::Common::Friends {
    // Why the backend refuses something: the player reads "Error_241" and so on.
    inline constexpr Enums::ErrorCode NobodyAsked{241}, TooMany{242}, TooManyWait{243};

    struct Friend {
        int64_t Id = 0;
        Enums::FriendshipStatus State = Enums::FriendshipStatus::NoLink;

        DESCRIBE(Friend, (), (Id, State))
    };
    // With all that is shown of him.
    struct FriendFat : Friend {
        std::optional<Legacy::Weapons::UserWeaponUsed> WeaponUsed;
        std::optional<Legacy::Armors::UserArmorUsed> ArmorUsed;
        std::string Name;
        uint8_t Level = 0;
        int32_t Score = 0, Wins = 0;
        int16_t SkinId = 0, SkinType = 0;

        DESCRIBE(FriendFat, (Friend), (WeaponUsed, ArmorUsed, Name, Level, Score, Wins, SkinId, SkinType))
    };
    struct FriendWeapon : Item {
        uint8_t Level = 0;

        DESCRIBE(FriendWeapon, (Item), (Level))
    };
}
