/*
 * Carries a player's progress between the game and the backend, with a small class for each kind
 * of it. Setters pass their data on as a whole value, a list, separate fields or a filled request,
 * and getters name the type that the answer is read as. Nothing is stored here, so a getter can't
 * show a change that the backend hasn't got yet.
 */
#include "ProgressAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto AchieveAPI::Set(const std::string& achives) -> Reply<Response> {
    return SendValueLater(Achievements.set, achives);
}
// The optional lets the caller tell a missing text from an empty one.
auto AchieveAPI::Get() -> Reply<AloneValueResponse<OptionalText>> { return GetValue<OptionalText>(Achievements.get); }

auto BattleChestAPI::Set(const BattleChestData& info) -> Reply<Response> {
    return SendValueLater("api/Legacy/BattleChests/Set", info);
}
auto BattleChestAPI::Get() -> Reply<AloneValueResponse<BattleChestData>> {
    return GetValue<BattleChestData>("api/Legacy/BattleChests/Get");
}

auto ChestAPI::SetHistoryGroup(const std::vector<ChestHistoryRow>& items) -> Reply<Response> {
    return SendListLater("api/Legacy/Chest/Items/Set/Group", items);
}
auto ChestAPI::GetHistory() -> Reply<ListItemResponse<ChestHistoryRow>> {
    return GetList<ChestHistoryRow>("api/Legacy/Chest/Items/Get/All");
}

auto OffersAPI::SetGroup(const std::vector<UserOffer>& info) -> Reply<Response> {
    return SendListLater("api/Legacy/Offers/Set", info);
}
auto OffersAPI::GetAll() -> Reply<ListItemResponse<UserOffer>> { return GetList<UserOffer>("api/Legacy/Offers/Get"); }

auto PromoDailyGiftsAPI::Set(const PromoGiftsInfo& info) -> Reply<Response> {
    // Goes as two separate fields and not as one value: an Index of 3 becomes the field index, and
    // the date becomes its count of ticks.
    return SendFieldsLater(
        Position.set, {{"index", Number(info.Index)}, {"date", Number(info.Date.Ticks())}}, Param::Data | Param::Token);
}
auto PromoDailyGiftsAPI::Get() -> Reply<AloneValueResponse<PromoGiftsInfo>> {
    // In MakeTask UserId brings the token as well, so Token needn't be named here.
    return GetValue<PromoGiftsInfo>(Position.get, Param::Data | Param::UserId);
}

auto SoftTaskAPI::SetMarathon(const MarathonInfo& info) -> Reply<Response> {
    return SendValueLater(Marathon.set, info);
}
auto SoftTaskAPI::GetMarathon() -> Reply<AloneValueResponse<std::optional<MarathonInfo>>> {
    return GetValue<std::optional<MarathonInfo>>(Marathon.get);
}
auto SoftTaskAPI::Set(int count, const DateTime& lastUpdate) -> Reply<Response> {
    // The DAL:: is needed: inside this class a bare Get means the member Get(), which hides the
    // helper of the same name.
    return DAL::Get<Response>("api/Legacy/SoftTask/Set/Alone", Param::Token,
        {{"count", Number(count)}, {"lastUpdate", Number(lastUpdate.Ticks())}});
}
auto SoftTaskAPI::Get() -> Reply<AloneValueResponse<Marrow::Legacy::SoftTask::SoftTaskInfo>> {
    return GetValue<Marrow::Legacy::SoftTask::SoftTaskInfo>("api/Legacy/SoftTask/Get/Alone", Param::Token);
}

auto VipAPI::Set(const VipInfo& info) -> Reply<Response> {
    // Only the end goes out, as ticks. Another field of VipInfo that must be kept has to be added
    // to this list.
    return SendFieldsLater("api/Legacy/Vip/Set", {{"End", Number(info.End.Ticks())}});
}
auto VipAPI::Get() -> Reply<AloneValueResponse<VipInfo>> { return GetValue<VipInfo>("api/Legacy/Vip/Get"); }

auto QuestsAPI::End(uint8_t questId, int seconds, const std::vector<bool>& stars) -> Reply<Response> {
    Marrow::Common::Quests::StatQuestEndRequest request(Results.set);
    request.QuestId = questId;
    // at() checks the index: with fewer than three stars it throws std::out_of_range before
    // anything is sent, and those after the third are ignored. {true, false, true} sets Star1 and
    // Star3.
    request.Star1 = stars.at(0);
    request.Star2 = stars.at(1);
    request.Star3 = stars.at(2);
    request.End = seconds;
    return SendLater(request);
}
auto QuestsAPI::GetStats() -> Reply<ListItemResponse<Marrow::Common::Quests::StatQuestInfo>> {
    return GetList<Marrow::Common::Quests::StatQuestInfo>(Results.get);
}
