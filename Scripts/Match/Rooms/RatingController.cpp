/*
 * Keeps the player's rating and judges by it which rooms suit him. StartRatingBattle stores the
 * result to be expected, which is worked out anew as players come, go or change, and
 * FinishRatingBattle turns its distance from the real result into points. The stored expectation
 * doubles as the mark of an open match: the constructor and the next start book one that is left
 * over as a loss. Tiers, ranges and starting ratings come from the configuration as lists.
 */
#include "RatingController.h"

#include <cmath>

#include "AnalyticsManager.h"
#include "ConfigurationValues.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "GroupController.h"
#include "ModeRules.h"
#include "PostponeController.h"
#include "RoomValues.h"
#include "RunningMatch.h"
#include "ServerCopy.h"
#include "UserData.h"

static const char* const expected = "planing_chances_to win";  // of the match that is being played

// Numbers with commas between them; what is none is left out.
static std::vector<int> ListOf(const char* key) {
    std::vector<int> list;
    const std::string text = ConfigurationValues::GetConfigurationStringByPlatform(key);
    if (text.empty()) return list;
    // The try stands inside the loop, so a bad word costs only itself, and those behind it move up
    // one place.
    for (const std::string& word : Text::Split(text, ',')) try {
            list.push_back(Value(word).As<int>());
        } catch (const BadValue& bad) {
            Log::Error(std::string(key) + ": " + bad.what());
        }
    return list;
}

// An entry for each class of players; the last one is also for those above.
static int OfTier(const char* key, int otherwise) {
    const std::vector<int> list = ListOf(key);
    if (list.empty()) return otherwise;
    // Tiers count from 1: with three entries, tier 2 reads index 1, and tier 5 is held to index 2.
    return list[std::min(size_t(RatingController::GetRatingTier(UserData::Level)), list.size()) - 1];
}

RatingController::RatingController() {
    const auto recalculate = [this](const auto&...) { RecalculatePlaningRating(); };
    Events::onPlayerConnected.Add({this, recalculate});
    Events::onPlayerDisonnected.Add({this, recalculate});
    Events::onPlayerPropertiesChange.Add({this, recalculate});
    FinishRatingBattle(MatchResult::Lose);  // the game has ended in the middle of it
}
int RatingController::PlayerRating() { return UserData::Rate > 0 ? UserData::Rate : OfTier("Start_rating_Values", 1); }
static const bool answers = [] {
    AnalyticsManager::rating = &RatingController::PlayerRating;
    return true;
}();
void RatingController::Change(int difference) {
    UserData::Profile.WhenLoaded([difference] {
        // It never falls below 1, since PlayerRating takes 0 for a newcomer and would give him the
        // starting value again.
        UserData::Rate = std::max(PlayerRating() + difference, 1);
        DAL::Legacy::UserAPI::SetRate(UserData::Rate);
        if (RunningMatch::IsOn()) RoomValues::SetPlayerInt(Relay::LocalPlayer(), "Rate", UserData::Rate);
    });
}

// --- Who suits whom

int RatingController::GetRatingTier(int level) {
    const std::vector<int> begins = ListOf("RatingTierList");
    // With 1, 10, 20 level 12 is in tier 2, and 25, which fits no pair, in tier 3; an empty list
    // gives 1.
    for (size_t i = 0; i + 1 < begins.size(); i++)
        if (begins[i] <= level && level < begins[i + 1]) return int(i) + 1;
    return std::max(1, int(begins.size()));
}
int RatingController::GetMaxPlayerRange() const { return OfTier("Max_rating_range_values", 150); }
bool RatingController::IsNear(int rating, int range) {
    return std::abs(rating - GroupController::GetMaxRating()) < range;
}

bool RatingController::IsRoomInRange(int rating, int waits) const {
    const std::vector<int> first = ListOf("Room_Search_Rating_Ranges");
    // Waits 0 and 1 both use the first range, 2 the second; past the end of the list the player's
    // general maximum holds.
    const size_t step = waits < 2 ? 0 : size_t(waits) - 1;
    return IsNear(rating, step < first.size() ? first[step] : GetMaxPlayerRange());
}
std::vector<RelayRoom> RatingController::SortRoomsByRating(std::vector<RelayRoom> rooms) const {
    const auto distance = [mine = GroupController::GetMaxRating()](const RelayRoom& room) {
        return std::abs(room.properties.Get<int>("RoomRate").value_or(0) - mine);
    };
    std::ranges::stable_sort(rooms, {}, distance);
    return rooms;
}
void RatingController::UpdateRoomRating() {
    const std::vector<Relay::Player> players = Relay::Players();
    // Without players the mean below would divide by zero.
    if (!ModeController::isOnline || ModeController::Rules().gathersAll || players.empty()) return;
    int sum = 0;
    for (const Relay::Player& player : players) sum += RoomValues::GetPlayerInt(player, "Rate");
    RoomValues::SetRoomInt("RoomRate", sum / int(players.size()), true);
}

// --- What a match changes

// Where people of any strength meet, a result says nothing.
bool RatingController::CheckMode() {
    const ModeRules& rules = ModeController::Rules();
    return rules.isOnline && !rules.gathersAll && !rules.isFriendly;
}

float RatingController::GetFIDEValue(int difference) {
    constexpr std::pair<int, float> shares[] = {{400, 0.92f}, {350, 0.89f}, {300, 0.85f}, {250, 0.81f}, {200, 0.76f},
        {150, 0.70f}, {100, 0.64f}, {50, 0.57f}, {25, 0.53f}};
    const int distance = std::abs(difference);
    // The steps fall, so the first hit is the highest reached: -120 finds 100 with 0.64 and gives
    // 0.36; below 25 both sides get 0.5.
    const auto found = std::ranges::find_if(shares, [&](const auto& entry) { return distance >= entry.first; });
    const float share = found == std::end(shares) ? 0.5f : found->second;
    return difference >= 0 ? share : 1 - share;
}

// The mean over all opponents. Those whom the other side lacks count as beginners.
std::optional<float> RatingController::GetExpectedResult() const {
    const bool all = !ModeController::isTeamMode;
    int mates = 1, opponents = 0;
    float sum = 0;
    for (const Relay::Player& other : Relay::OtherPlayers()) {
        if (!all && RoomValues::IsPlayerInMyTeam(other)) {
            mates++;
            continue;
        }
        sum += GetFIDEValue(PlayerRating() - RoomValues::GetPlayerInt(other, "Rate"));
        opponents++;
    }
    if (opponents == 0) return {};
    // Three mates, the player among them, against one equal opponent leave two missing; at a
    // rating of 1000 that makes (0.5 + 2 * 0.92) / 3 = 0.78.
    const int missing = all ? 0 : std::max(0, mates - opponents);
    return (sum + float(missing) * GetFIDEValue(PlayerRating())) / float(opponents + missing);
}
// When all opponents have gone, what was to be expected against them stays.
void RatingController::RecalculatePlaningRating() {
    if (!RunningMatch::IsOn() || !CheckMode() || _notReculculate) return;
    if (const std::optional<float> result = GetExpectedResult()) StoredSettings::Account().Set(expected, *result);
}

void RatingController::StartRatingBattle() {
    constexpr float againstNobody = 0.3f;
    PostponeController::SaveNow();  // else one that has just ended would end twice
    // One still stored was never finished; it has to be booked before its expectation is
    // overwritten below.
    FinishRatingBattle(MatchResult::Lose);
    PostponeController::SaveNow();
    _notReculculate = false;
    // Against nobody 0.3 is expected, just what a loss counts, so losing there costs nothing.
    if (CheckMode()) StoredSettings::Account().Set(expected, GetExpectedResult().value_or(againstNobody));
}
void RatingController::CheckNotRecalculateByTime(int64_t secondsLeft) {
    // From the last second on the expectation stays frozen until a match is started or finished.
    if (secondsLeft <= 1) _notReculculate = true;
}

void RatingController::FinishRatingBattle(MatchResult result) {
    constexpr float most = 25;
    if (!StoredSettings::Account().Has(expected)) return;
    const float wanted = StoredSettings::Account().Get(expected, 0.f);
    PostponeController::SaveWith(expected, {});  // it counts as lost until the change of his rating is on the disk
    _notReculculate = false;
    // Leaving closes the match without moving the rating.
    if (result == MatchResult::Leave) return;
    const float reached = result == MatchResult::Win ? 1 : result == MatchResult::Draw ? 0.5f : 0.3f;
    // A win at 0.64 expected gives 0.36 * 25 = 9 points; a loss gives -8.5, which the division
    // cuts to -8.
    const long thousandths = std::lround((reached - wanted) * most * 1000);  // five points are five, and not 4.9999995
    Change(int(thousandths / 1000));
}
