/*
 * Declares a class of static calls for each kind of progress, to write it to the backend or to
 * read it back. Setters answer with a plain Response, getters with a value or a list in the
 * response type made for it. Some classes hold their addresses in a Routes constant, the get
 * address first.
 */
#pragma once
#include "Dal/Marrow/Legacy/Progress.h"
#include "Replies.h"

// Achievements, chests, offers, gifts, quests.
namespace DAL::Legacy {
    using OptionalText = std::optional<std::string>;

    class AchieveAPI {
    public:
        static constexpr Routes Achievements{"api/LegacyAchieve/Get", "api/Legacy/Achieve/Set"};
        // The achievements travel as a single text, whose form is up to the caller.
        static Reply<Response> Set(const std::string& achives);
        static Reply<AloneValueResponse<OptionalText>> Get();
    };

    class BattleChestAPI {
    public:
        using BattleChestData = Marrow::Legacy::BattleChests::BattleChestData;
        static Reply<Response> Set(const BattleChestData& info);
        static Reply<AloneValueResponse<BattleChestData>> Get();
    };

    class ChestAPI {
    public:
        using ChestHistoryRow = Marrow::Legacy::Chest::ChestHistoryRow;
        // Takes rows of the type that GetHistory gives, so what was read can be passed on without
        // a conversion.
        static Reply<Response> SetHistoryGroup(const std::vector<ChestHistoryRow>& items);
        static Reply<ListItemResponse<ChestHistoryRow>> GetHistory();
    };

    class OffersAPI {
    public:
        using UserOffer = Marrow::Legacy::Offers::UserOffer;
        static Reply<Response> SetGroup(const std::vector<UserOffer>& info);
        static Reply<ListItemResponse<UserOffer>> GetAll();
    };

    class PromoDailyGiftsAPI {
    public:
        using PromoGiftsInfo = Marrow::Legacy::PromoGifts::PromoGiftsInfo;
        static constexpr Routes Position{"api/Legacy/PromoDailyGifts/Get", "api/Legacy/PromoDailyGifts/Set"};
        static Reply<Response> Set(const PromoGiftsInfo& info);
        static Reply<AloneValueResponse<PromoGiftsInfo>> Get();
    };

    class SoftTaskAPI {
    public:
        using MarathonInfo = Marrow::Legacy::SoftTask::MarathonInfo;
        // The marathon has addresses apart from those of the count and its update time, so Set
        // doesn't send it and SetMarathon doesn't send them.
        static constexpr Routes Marathon{"api/Legacy/SoftTask/Marathon/Get", "api/Legacy/SoftTask/Marathon/Set"};
        static Reply<Response> SetMarathon(const MarathonInfo& info);
        static Reply<AloneValueResponse<std::optional<MarathonInfo>>> GetMarathon();  // none before the first prize
        // Count and time go in one request, so a new count doesn't arrive with the time of an
        // older one.
        static Reply<Response> Set(int count, const DateTime& lastUpdate);
        static Reply<AloneValueResponse<Marrow::Legacy::SoftTask::SoftTaskInfo>> Get();
    };

    class VipAPI {
    public:
        using VipInfo = Marrow::Legacy::Vip::VipInfo;
        static Reply<Response> Set(const VipInfo& info);
        static Reply<AloneValueResponse<VipInfo>> Get();
    };

    class QuestsAPI {
    public:
        // The set address is that of ending a quest: results are written by End, and GetStats
        // reads them from the other one.
        static constexpr Routes Results{"api/Legacy/Quests/Stat", "api/Legacy/Quests/End"};
        // The services keep the best result of each, so all may be told.
        static Reply<Response> End(uint8_t questId, int seconds, const std::vector<bool>& stars);
        static Reply<ListItemResponse<Marrow::Common::Quests::StatQuestInfo>> GetStats();
    };
}
