#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Progress.h"

// Achievements, chests, offers, gifts, quests.
namespace DAL::Legacy {
    using OptionalText = std::optional<std::string>;

    class AchieveAPI {
    public:
        static auto Set(const std::string& achives) { return SendValueLater("api/Legacy/Achieve/Set", achives); }
        static auto Get() { return GetValue<OptionalText>("api/LegacyAchieve/Get"); }
    };

    class BattleChestAPI {
    public:
        using BattleChestData = Marrow::Legacy::BattleChests::BattleChestData;
        static auto Set(const BattleChestData& info) { return SendValueLater("api/Legacy/BattleChests/Set", info); }
        static auto Get() { return GetValue<BattleChestData>("api/Legacy/BattleChests/Get"); }
    };

    class ChestAPI {
    public:
        using ChestHistoryRow = Marrow::Legacy::Chest::ChestHistoryRow;
        static auto SetHistoryGroup(const std::vector<ChestHistoryRow>& items) { return SendListLater("api/Legacy/Chest/Items/Set/Group", items); }
        static auto GetHistory() { return GetList<ChestHistoryRow>("api/Legacy/Chest/Items/Get/All"); }
    };

    class OffersAPI {
    public:
        using UserOffer = Marrow::Legacy::Offers::UserOffer;
        static auto SetGroup(const std::vector<UserOffer>& info) { return SendListLater("api/Legacy/Offers/Set", info); }
        static auto GetAll() { return GetList<UserOffer>("api/Legacy/Offers/Get"); }
    };

    class PromoDailyGiftsAPI {
    public:
        using PromoGiftsInfo = Marrow::Legacy::PromoGifts::PromoGiftsInfo;
        static auto Set(const PromoGiftsInfo& info) {
            return SendFieldsLater("api/Legacy/PromoDailyGifts/Set", {{"index", Number(info.Index)}, {"date", Number(info.Date.Ticks())}}, Param::Data | Param::Token);
        }
        static auto Get() { return GetValue<PromoGiftsInfo>("api/Legacy/PromoDailyGifts/Get", Param::Data | Param::UserId); }
    };

    class SoftTaskAPI {
    public:
        static auto Set(int count, const DateTime& lastUpdate) {
            return DAL::Get<Response>("api/Legacy/SoftTask/Set/Alone", Param::Token, {{"count", Number(count)}, {"lastUpdate", Number(lastUpdate.Ticks())}});
        }
        static auto Get() { return GetValue<Marrow::Legacy::SoftTask::SoftTaskInfo>("api/Legacy/SoftTask/Get/Alone", Param::Token); }
    };

    class VipAPI {
    public:
        using VipInfo = Marrow::Legacy::Vip::VipInfo;
        static auto Set(const VipInfo& info) { return SendFieldsLater("api/Legacy/Vip/Set", {{"End", Number(info.End.Ticks())}}); }
        static auto Get() { return GetValue<VipInfo>("api/Legacy/Vip/Get"); }
    };

    class QuestsAPI {
    public:
        static auto End(uint8_t questId, int seconds, const std::vector<bool>& stars) {
            Marrow::Common::Quests::StatQuestEndRequest request("api/Legacy/Quests/End");
            request.QuestId = questId;
            request.Star1 = stars.at(0), request.Star2 = stars.at(1), request.Star3 = stars.at(2);
            request.End = seconds;
            return Send(request);
        }
        static auto GetStats() { return GetList<Marrow::Common::Quests::StatQuestInfo>("api/Legacy/Quests/Stat"); }
    };
}
