/*
 * Plain records of a player's progress, grouped by feature into namespaces, and a few requests and
 * answers that carry them. They hold values only: no type here checks a range, adds up counters or
 * compares times, so whoever fills them has to keep related fields in step. Numbers start at 0.
 * Each type lists its own fields again in DESCRIBE, after the type that it extends.
 */
#pragma once
#include <optional>

#include "Dal/Marrow/Common/Request.h"
#include "Dal/Marrow/Common/Response.h"
#include "Engine/Text/DateTime.h"

// How far the player has come: chests, gifts, offers, counters and statistics.

namespace Marrow::Legacy::BattleChests {
    struct BattleChestData {
        int32_t NumWins = 0, Chests1 = 0, Chests2 = 0, Chests3 = 0;
        DateTime LastUse;
        uint8_t LastOpenChest = 0;

        DESCRIBE(BattleChestData, (), (NumWins, Chests1, Chests2, Chests3, LastUse, LastOpenChest))
    };
}
namespace Marrow::Legacy::Chest {
    struct ChestHistoryRow {
        uint8_t Id = 0, Weight = 0;

        DESCRIBE(ChestHistoryRow, (), (Id, Weight))
    };
    struct ChestInfo {
        std::vector<ChestHistoryRow> History;
        int32_t Keys = 0, Rolls = 0;
        DateTime LastKey;
        uint8_t LastPrize = 0;

        DESCRIBE(ChestInfo, (), (History, Keys, Rolls, LastKey, LastPrize))
    };
}
namespace Marrow::Legacy::Offers {
    struct UserOffer {
        uint8_t Id = 0, State = 0;
        DateTime Start, End;

        DESCRIBE(UserOffer, (), (Id, State, Start, End))
    };
}
namespace Marrow::Legacy::OfferWalls {
    struct UserOfferWall {
        Enums::OfferWallType OfferWallType = Enums::OfferWallType::None;
        Enums::ItemType ItemType = Enums::ItemType::Free;
        // Empty means that no item is named; a plain 0 could not be told from an item whose number
        // is 0.
        std::optional<int16_t> ItemId;
        int32_t Count = 0;
        Enums::OfferWallState State = Enums::OfferWallState::Created;

        DESCRIBE(UserOfferWall, (), (OfferWallType, ItemType, ItemId, Count, State))
    };
}
namespace Marrow::Legacy::PromoGifts {
    struct PromoGiftsInfo {
        uint8_t Index = 0;
        DateTime Date;

        DESCRIBE(PromoGiftsInfo, (), (Index, Date))
    };
}
namespace Marrow::Legacy::SoftTask {
    struct SoftTaskInfo {
        int32_t Count = 0;
        DateTime LastUpdate;

        DESCRIBE(SoftTaskInfo, (), (Count, LastUpdate))
    };
    // How far the player is in the marathon.
    struct MarathonInfo {
        int32_t Taken = 0;              // prizes of this round
        DateTime Last;                  // when he took the last one
        std::vector<int32_t> Replaced;  // the days that brought something else, as he had their prize

        DESCRIBE(MarathonInfo, (), (Taken, Last, Replaced))
    };
    struct PurchaseRequest : Common::Request {
        int32_t Value = 0;
        DateTime Date;

        DESCRIBE(PurchaseRequest, (Request), (Value, Date))
    };
}
namespace Marrow::Legacy::Vip {
    struct VipInfo {
        DateTime End;

        DESCRIBE(VipInfo, (), (End))
    };
}
namespace Marrow::Legacy::BattleRoyale {
    struct RessurectInfo {
        // One byte holds 0 to 255, so adding 1 to 255 gives 0 again.
        uint8_t Amount = 0;
        DateTime Last;

        DESCRIBE(RessurectInfo, (), (Amount, Last))
    };
}

namespace Marrow::Common::Quests {
    struct StatQuestInfo {
        uint8_t Id = 0, Stars = 0;

        DESCRIBE(StatQuestInfo, (), (Id, Stars))
    };
    // Plain Request is enough here because this namespace lies in Marrow::Common; the types in
    // Marrow::Legacy have to write Common::Request.
    struct StatQuestEndRequest : Request {
        uint8_t QuestId = 0;
        bool Star1 = false, Star2 = false, Star3 = false;
        int32_t End = 0;  // seconds that it took

        // The constructor with a route would otherwise take away the one without arguments.
        StatQuestEndRequest() = default;
        // Explicit, so that a mere string is not turned into a request unnoticed.
        explicit StatQuestEndRequest(std::string route) : Request(std::move(route)) {}
        DESCRIBE(StatQuestEndRequest, (Request), (QuestId, Star1, Star2, Star3, End))
    };
}

namespace Marrow::Legacy::Statistics {
    struct Streak {
        int32_t Current = 0, Result = 0, WinCount = 0, LoseCount = 0;

        DESCRIBE(Streak, (), (Current, Result, WinCount, LoseCount))
    };
    // Total and level counters are separate numbers; neither is worked out from the other.
    struct WinRate {
        int32_t WinTotal = 0, WinOnLevel = 0, LoseTotal = 0, LoseOnLevel = 0;

        DESCRIBE(WinRate, (), (WinTotal, WinOnLevel, LoseTotal, LoseOnLevel))
    };
    struct BattleRateRequest : Common::SimpleRequest {
        // Statistics:: is needed, as the member has the name of its type and hides it within this
        // class. Both members are optional, so a request can carry one without the other, and a
        // missing record differs from one full of zeros.
        std::optional<Statistics::WinRate> WinRate;
        std::optional<Statistics::Streak> Streak;

        using SimpleRequest::SimpleRequest;
        DESCRIBE(BattleRateRequest, (SimpleRequest), (WinRate, Streak))
    };
    struct BattleRateResponse : Common::Response {
        // Written with Statistics:: for the same reason as in BattleRateRequest.
        std::optional<Statistics::WinRate> WinRate;
        std::optional<Statistics::Streak> Streak;

        DESCRIBE(BattleRateResponse, (Response), (WinRate, Streak))
    };
    struct BattleStatisticInfo {
        int32_t DeathMatchWins = 0, TeamBattleWins = 0, KillCounter = 0, MaxScoreArena = 0, Wins = 0;

        DESCRIBE(BattleStatisticInfo, (), (DeathMatchWins, TeamBattleWins, KillCounter, MaxScoreArena, Wins))
    };
}
