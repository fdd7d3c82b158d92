/*
 * Gives the player one configured gift a day and keeps at the server which comes next. LoadData
 * fetches that position, and until it is known nothing is given. CatchUp then settles a changed
 * clock or a switched-off promotion, IsToday tells whether a gift is due, and Initialize calls
 * both before it moves the position on, applies the prizes and opens the panel.
 */
#include "PromoDailyGifts.h"

#include <algorithm>

#include "ConfigurationValues.h"
#include "Dal/DAL/Api/ProgressAPI.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "GetServerDateTime.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "OfferPackPanel.h"
#include "PostponeController.h"
#include "ServerCopy.h"

using DAL::Legacy::PromoDailyGiftsAPI;

// --- Where the player is
static ServerCopy position{PromoDailyGiftsAPI::Position.set, &PromoDailyGifts::LoadData};
static constexpr uint8_t ended = 255;  // -1, as the server keeps it

Routine PromoDailyGifts::LoadData() {
    const auto reply = position.Asked(PromoDailyGiftsAPI::Get());
    co_await reply->WaitUntilComplete();
    PromoDailyGiftsAPI::PromoGiftsInfo known;
    if (!position.Take(reply, known)) co_return;
    // Changes not yet sent are newer than the server's answer, so they are laid over it in turn
    // and the last one wins.
    for (const DAL::DataTransportTask& change : position.Unsent())
        known = {Value(change.Field("index")).As<uint8_t>(), DateTime(Value(change.Field("date")).As<int64_t>())};
    PromoDailyGiftsIndex = known.Index == ended ? -1 : known.Index;
    PromoDailyGiftsDate = known.Date;
}
// The cast turns -1 into 255, which LoadData turns back into -1.
void PromoDailyGifts::SaveData() { PromoDailyGiftsAPI::Set({uint8_t(PromoDailyGiftsIndex), PromoDailyGiftsDate}); }
bool PromoDailyGifts::IsKnown() { return position.MayWrite(); }

// --- What the days bring
static PromoDailyGifts::DailyPrize Read(const Json& text) {
    PromoDailyGifts::DailyPrize day;
    std::string mistake;
    if (!Json::Read(text.Print(), day, &mistake)) throw BadValue(mistake);
    std::erase_if(day.prizes, [](const Prize& prize) { return !prize.CanBeGiven(); });
    return !day.prizes.empty() ? day : throw BadValue("a day brings nothing that can be given: " + text.Print());
}
// In order. A day that can't be read is left out, and the next one takes its place.
PromoDailyGifts::Days PromoDailyGifts::ReadDays() {
    Days days;
    Json list;
    const std::string gifts = ConfigurationValues::GetConfigurationStringByPlatform(JELASTIC_CONFIG);
    if (!Json::Parse(gifts, list)) Log::Error("PROMO DAILY GIFTS: Can't deserialize prize config!");
    for (size_t i = 0; i < list.Size(); i++) Guard("reading the gift of a day", [&] { days.push_back(Read(list[i])); });
    std::ranges::stable_sort(days, {}, &DailyPrize::dayIndex);
    return days;
}
// The list may have become shorter since he was there.
PromoDailyGifts::Days::const_iterator PromoDailyGifts::From(const Days& days, int index) const {
    // The index is a dayIndex, not a place in the list: with days 0, 1 and 3, index 2 finds day 3,
    // and index 4 finds none, or day 0 when looping. An empty list gives its end either way.
    const auto next = std::ranges::lower_bound(days, index, {}, &DailyPrize::dayIndex);
    return next == days.end() && _loopCycle ? days.begin() : next;
}

// --- Today
void PromoDailyGifts::CatchUp() {
    // A switch missing from the configuration isn't a 0: nothing is rewound then.
    if (!IsKnown() || !ConfigurationValues::HasConfigurationStringByPlatform(JELASTIC_SWITCH)) return;
    if (!ConfigurationValues::GetConfigIntByPlatform(JELASTIC_SWITCH)) return Rewind();
    const DateTime last = PromoDailyGiftsDate;
    // The call may change the date it is handed, and only a changed date is worth a save.
    GetServerDateTime::HasDayCome(PromoDailyGiftsDate);
    if (PromoDailyGiftsDate != last) SaveData();
}
bool PromoDailyGifts::IsToday() const {
    if (!IsKnown() || !ConfigurationValues::HasConfigurationStringByPlatform(JELASTIC_SWITCH)) return false;
    if (!ConfigurationValues::GetConfigIntByPlatform(JELASTIC_SWITCH) || PromoDailyGiftsIndex < 0) return false;
    // A copy, so that asking leaves the kept date alone; changing it is for CatchUp.
    DateTime last = PromoDailyGiftsDate;
    if (!GetServerDateTime::HasDayCome(last)) return false;
    const Days days = ReadDays();
    return From(days, PromoDailyGiftsIndex) != days.end();
}
void PromoDailyGifts::Rewind() {
    // At 0 there is nothing to save again, however often CatchUp comes here. A finished round, at
    // -1, does start over.
    if (!PromoDailyGiftsIndex) return;
    PromoDailyGiftsIndex = 0;
    PromoDailyGiftsDate = GetServerDateTime::ParseDateTimeSQL("2000-01-01 01:01:01");
    SaveData();
}

void PromoDailyGifts::Initialize() {
    if (!ServerCopy::MayGive()) return;
    CatchUp();
    if (!IsToday()) return;
    const Days days = ReadDays();
    const DailyPrize& today = *From(days, PromoDailyGiftsIndex);
    const auto next = From(days, today.dayIndex + 1);
    PromoDailyGiftsIndex = next == days.end() ? -1 : next->dayIndex;
    PromoDailyGiftsDate = GetServerDateTime::dtm;
    SaveData();
    // The position has already moved on, so a prize that fails is passed over and holds up neither
    // the others nor tomorrow's gift.
    for (const Prize& prize : today.prizes)
        Guard("the gift of a day", [&] { prize.ApplyReward(CurrencyLogCategory::PRIZE_MANAGER); });
    PostponeController::SaveNow();  // what he is shown he keeps

    // Counted by place in the sorted list: of days 0, 1 and 3, the last is shown as 3 of 3.
    const std::string title = Localization::Text("1169", int(&today - days.data()) + 1, days.size());
    const std::vector<Prize> tomorrow = next == days.end() ? std::vector<Prize>() : next->prizes;
    MenuEvents::OpenMenuEvent(
        MenuType::OfferPackDetails, {OfferPackPanel::PackType::PROMO_DAILY_GIFTS, title, today.prizes, tomorrow});
}
