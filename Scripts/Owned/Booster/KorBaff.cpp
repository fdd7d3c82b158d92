/*
 * Keeps a booster that runs for a time, as a start and a length in minutes from which the end
 * follows. Init loads it again whenever the marathon position or the server time is reported, sets
 * the counter and tells the listeners. The extra rewards depend on TimeLeft, so they fall to zero
 * by themselves when it is over.
 */
#include "KorBaff.h"

#include "ConfigurationValues.h"
#include "DateManager.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "Events.h"
#include "GetServerDateTime.h"
#include "MarathonPosition.h"

using namespace BoosterOfKorness;

KorBaff::KorBaff() {
    SoftTasks::MarathonPosition::onChanged.Add({this, &KorBaff::Init});
    Events::waitServerTime.Add({this, &KorBaff::Init});  // the clock may have been set back
}
void KorBaff::Init() {
    LoadData();
    StartTimer();
    onKorBaffUpdate();
}
void KorBaff::ActivateBooster(float minutes) {
    // A running booster is replaced, not lengthened: the new minutes count from now.
    Begin(GetServerDateTime::dtm, minutes);
    SaveData();
    StartTimer();
    onKorBaffUpdate();
}
void KorBaff::Begin(const DateTime& start, float minutes) {
    _timeStart = start;
    _length = minutes;
    _timeEnd = start + TimeSpan::FromSeconds(minutes * 60);
}

void KorBaff::LoadData() {
    DataForHolder kept;
    DateTime start;
    const std::string stored = StoredSettings::Account().Get(BOOSTER_OF_KORNESS, "");
    const bool isKept = Json::Read(stored, kept) && GetServerDateTime::TryParseDateTimeSQL(kept.ts, start);
    // What is missing or can't be read gets a length of 0 and is over at once.
    Begin(start, isKept ? kept.lg : 0);
    constexpr float halfAnHour = 30;
    // A marathon prize newer than the stored start brings 30 minutes. It isn't saved, since each
    // load derives it again.
    if (const DateTime prize = SoftTasks::MarathonPosition::Get().Last; prize > _timeStart) Begin(prize, halfAnHour);
}
void KorBaff::SaveData() const {
    const DataForHolder kept{_length, GetServerDateTime::ConvertDateToString(_timeStart)};
    StoredSettings::Account().Set(BOOSTER_OF_KORNESS, Json::Write(kept));
}
void KorBaff::StartTimer() {
    DateManager::Instance()->SetTimeCounter(TimeCounterType::KorBaff, _timeEnd, [] { onKorBaffUpdate(); });
}

// The clock may have been set back since: then it is over, or it would last for days.
TimeSpan KorBaff::TimeLeft() const {
    const TimeSpan left = _timeEnd - GetServerDateTime::dtm;
    // For 30 minutes the limit is 1860 seconds; with the clock an hour back, up to 5400 would be
    // left, and that counts as over.
    const double most = _length * 60 + 60;  // the clock is corrected by seconds now and then
    return left > TimeSpan() && left.TotalSeconds() < most ? left : TimeSpan();
}
bool KorBaff::Activ() const { return TimeLeft() > TimeSpan(); }
int KorBaff::Configured(const char* more) const {
    return Activ() ? std::max(0, ConfigurationValues::GetConfigIntByPlatform(more)) : 0;
}

// Returns the addition alone, without what was earned; a match that earned nothing gets nothing
// more.
MatchReward KorBaff::MoreFor(const MatchReward& earned) const {
    const bool paysAnything = earned.Coins > 0 || earned.Experience > 0;
    return paysAnything ? MatchReward{BoosterExp(), BoosterGold()} : MatchReward();
}
