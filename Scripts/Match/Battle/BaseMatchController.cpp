/*
 * Carries a match from its start to its one end, driven by game events that OnCreated subscribes
 * to. The handlers change _active and the player's counters, and Publish gathers what the room is
 * to read of him. Two flags are kept apart: IsActive says that the match runs, _isDecided that its
 * result stands, which may come earlier. A match played to its end goes through End, Settle, Pay
 * and Decide in this order, since Decide reports the reward and the ranking.
 */
#include "BaseMatchController.h"

#include "AdvertisementBuff.h"
#include "Battle.h"
#include "BlueprintController.h"
#include "BotPanel.h"
#include "ConfigurationValues.h"
#include "Deeds.h"
#include "Defines.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "GroupController.h"
#include "KillingInfo.h"
#include "LevelLoader.h"
#include "Life.h"
#include "Maps.h"
#include "ModeRules.h"
#include "PostponeController.h"
#include "RatingController.h"
#include "RewardCalculator.h"
#include "RoomValues.h"
#include "UserData.h"
#include "UserStatistic.h"
#include "UserWeaponExt.h"
#include "WeaponData.h"

// A pointer to a virtual method calls the override, so a mode that overrides OnKill or OnDeath
// needs no subscription of its own. A death is heard twice: IncrementDeaths counts it for the
// table, and OnDeath, on the delayed event, brings the player back.
void BaseMatchController::OnCreated() {
    Now = {this, *this};
    Events::onPlayerConnected.Add({this, &BaseMatchController::OnRealPlayerConnected});
    Events::onPlayerDisonnected.Add({this, &BaseMatchController::OnRealPlayerDisconnected});
    Events::onPlayerPropertiesChange.Add({this, &BaseMatchController::OnPlayerUpdate});
    Events::OnPlayerKill.Add({this, &BaseMatchController::OnKill});
    Events::onMyPlayerDeath.Add({this, &BaseMatchController::IncrementDeaths});
    Events::onMyPlayerDeathDelayed.Add({this, &BaseMatchController::OnDeath});
    Events::OnBotDie.Add({this, &BaseMatchController::OnBotDie});
    Events::onBattleLeft.Add({this, &BaseMatchController::OnMatchAbandoned});
    Events::onHealthChanged.Add({this, &BaseMatchController::PublishHealth});
    Events::onArmorChanged.Add({this, &BaseMatchController::PublishArmor});
    Events::onWeaponChanged.Add({this, [this](const std::string&) { PublishGear(); }});
    Events::onItemChanged.Add({this, [this](const std::string&) { PublishGear(); }});
    Localization::onChanged.Add({this, &BaseMatchController::NameBots});
}

// Must give the same text as VirtualPlayer::Id for a real player, as Find compares the two. A
// bot's id has a '#' in it, so no player's number matches one.
static std::string IdOf(const std::shared_ptr<RelayPlayer>& player) { return std::to_string(player->ActorNumber()); }
static bool IsPublic() { return ModeController::isOnline && ModeController::IsInBattle; }

// Made at the first call and kept. If the room gives no readable id, value_or leaves it empty and
// this machine makes one of its own.
const Guid& BaseMatchController::BattleUID() {
    if (_battleUID.IsEmpty() && ModeController::isOnline)
        _battleUID = Guid::Read(RoomValues::GetRoomString("BattleUID")).value_or(Guid());
    if (_battleUID.IsEmpty()) _battleUID = Guid::Make();
    return _battleUID;
}

// --- From start to end
void BaseMatchController::Begin() {
    Init();
    PublishGear();
    StartMatch();
    Events::MatchStarted();
    if (ModeController::Rules().isTrial || ModeController::Rules().isFriendly) return;
    const bool isInSquad = ModeController::isOnline && GroupController::Size() > 1;
    Deeds::Tell(Deeds::MatchStarted{ModeController::Mode, Maps::Here(), isInSquad});
}
void BaseMatchController::Init() {
    if (Relay::IsConnected()) Relay::LocalPlayer()->SetProperties({{"InBattle", true}, {"Game", int(Defines::Game)}});
    _active.clear();
    _all.clear();
    for (const Relay::Player& player : Relay::Players()) {
        _active.push_back(VirtualPlayer::Of(player));
        if (player->nickname.empty()) Start(WaitForName(player));
    }
    // Offline the list made above is replaced: only the player is left, under the name from his
    // own data.
    if (ModeController::isOnline) return;
    _active = {VirtualPlayer::Of(Relay::LocalPlayer())};
    _active[0]->Nickname = UserData::Name;
}
void BaseMatchController::StartMatch() {
    // Comes first because it also clears _isDecided: left standing, the flag would make Settle pay
    // nothing.
    ResetMatch();
    IsActive = true;
    if (ModeController::isOnline) RatingController::Instance().StartRatingBattle();
}
void BaseMatchController::ResetMatch() {
    AdvertisementViewed = AdvertisementBuff::BonusActive();
    TotalExp = MyKills = MyDeaths = 0;
    BattleResults::Wave = BattleResults::Score = BattleResults::Place = BattleResults::PlayersOnStart = 0;
    BattleResults::Reward = BattleResults::Boost = {};
    KillingInfo::ResetKillingRange();
    _begun = Time::Now();
    _isDecided = false;
}

// Several may say that it is over; it ends once.
void BaseMatchController::OnMatchComplete() {
    if (!IsActive) return;
    End();
    ShowFinishPanel(BattleResults::MatchResult);
}
void BaseMatchController::End() {
    // From here Listed() gives _all, so those still playing are copied into it before Settle,
    // whose KeepResults stores the ranking.
    IsActive = false;
    for (const Participant& one : _active)
        if (!std::ranges::count(_all, one)) _all.push_back(one);
    // Ends this component's routines, so none of them brings back a bot or the player any more.
    // PublishNews may be stopped in its pause, so what still waits in _news is sent directly.
    StopAll();
    if (!_news.Values().empty()) Relay::LocalPlayer()->SetProperties(std::exchange(_news, {}));
    Settle();
    if (BotPanel::Instance) BotPanel::Instance->ClearBots();
    Events::BroadcastString("Finish");
    Events::MatchCompleted();
}
// Once: a match may be decided some seconds before it ends.
void BaseMatchController::Settle() {
    // Pay goes first because Decide copies the reward for Deeds and sets the flag that keeps a
    // later call from paying again. When End follows an earlier Settle, Decide only renews the
    // stored results.
    const MatchResult result = GetMatchResult();
    if (!_isDecided) Pay(result);
    Decide(result);
}
// Whoever leaves when it is decided gives nothing up.
void BaseMatchController::OnMatchAbandoned() {
    if (!IsActive) return;
    // With leavingEnds the match is settled and paid as at its end, only without the finish scene.
    // Otherwise a decided match keeps its result, and an undecided one is stored as Leave, without
    // pay.
    if (ModeController::Rules().leavingEnds) return End();
    IsActive = false;
    if (_isDecided) return Events::MatchCompleted();
    Decide(MatchResult::Leave);
    Events::MatchAbandoned();
}
// Phones end what is hidden, without another word.
void BaseMatchController::OnPause(bool paused) {
    if (!paused) return;
    UserStatistic::SaveChanges();
    PostponeController::SaveNow();
}
void BaseMatchController::OnQuit() {
    OnMatchAbandoned();
    PostponeController::SaveNow();  // no frame comes after this one
}
// It may be decided before it is over. What he reaches in between is still shown to him.
void BaseMatchController::Decide(MatchResult result) {
    KeepResults(result);
    // While Counts() is false the test stops before the exchange, so the flag stays as it was.
    if (!Counts() || std::exchange(_isDecided, true)) return;
    if (ModeController::isOnline && result != MatchResult::Leave)
        RatingController::Instance().FinishRatingBattle(result);
    using Results = BattleResults;
    const Deeds::Match match{
        .mode = ModeController::Mode,
        .map = Results::Map,
        .kills = Results::Kills,
        .wave = Results::Wave,
        .score = Results::Score,
        .place = Results::Place,
        .playersOnStart = Results::PlayersOnStart,
        .coins = Results::Reward.Coins,
        .experience = Results::Reward.Experience,
        .seconds = float(Time::Now() - _begun),
    };
    if (result == MatchResult::Leave) Deeds::Tell(Deeds::MatchGivenUp{match});
    else Deeds::Tell(Deeds::MatchEnded{match, result});
    // What the player is paid and what he has reached, as one: the game may be killed while the next scene loads.
    PostponeController::SaveNow();
}
void BaseMatchController::KeepResults(MatchResult result) const {
    BattleResults::LastGameMode = ModeController::Rules().mode;
    BattleResults::MatchResult = result;
    BattleResults::Map = Maps::Here();
    BattleResults::TotalExp = TotalExp;
    BattleResults::Kills = MyKills;
    // Without a best score 0 is taken, and a first score is no record: 12 after 0 only sets Best
    // to 12, while 12 after 10 is a record too.
    const int* const best = ModeController::Rules().best;
    const int before = best ? *best : 0;
    BattleResults::IsRecord = before > 0 && BattleResults::Score > before;
    BattleResults::Best = std::max(before, BattleResults::Score);
    BattleResults::Players = Ranked();
}
void BaseMatchController::Pay(MatchResult result) {
    const int exp = RewardCalculator::GetTotalExp(result, TotalExp);
    BattleResults::Pay({exp, RewardCalculator::GetTotalCoins(result, TotalExp)});
}
void BaseMatchController::ShowFinishPanel(MatchResult) {
    // Sets the mode to None, so it has to wait until KeepResults and Decide have read the mode and
    // its rules.
    Battle::End();
    LevelLoader::LoadLevel("FinishBattle");
}
void BaseMatchController::ForceCompleteMatch() {
    if (IsActive) OnMatchComplete();
    else Log::Information("The match is not running, so nobody ends it");
}

// --- Who takes part
BaseMatchController::Participant BaseMatchController::Find(const std::string& id) const {
    const auto found = std::ranges::find(_active, id, &VirtualPlayer::Id);
    return found == _active.end() ? nullptr : *found;
}
std::vector<BaseMatchController::Participant> BaseMatchController::Ranked() const {
    // Sorts a copy, so _active keeps its order. Kills are negated because the smallest comes
    // first: 7 kills with 4 deaths stand before 5 with 1, and these before 5 with 2.
    std::vector<Participant> list = Listed();
    const auto rank = [](const Participant& one) { return std::tuple(-one->Kills, one->Deaths, one->Nickname); };
    std::ranges::sort(list, {}, rank);
    return list;
}
int BaseMatchController::GetNumAlivePlayers() const {
    return int(std::ranges::count(_active, false, &VirtualPlayer::IsDead));
}

void BaseMatchController::OnRealPlayerConnected(const std::shared_ptr<RelayPlayer>& player) {
    // Init may have listed him already, and a second entry would count him twice.
    if (!TakesNewcomers() || Find(IdOf(player))) return;
    _active.push_back(VirtualPlayer::Of(player));
    if (player->nickname.empty()) Start(WaitForName(player));
}
Routine BaseMatchController::WaitForName(std::shared_ptr<RelayPlayer> player) {
    constexpr int patience = 20;  // seconds
    for (int i = 0; player->nickname.empty(); i++) {
        if (i == patience) co_return;
        co_await Seconds(1);
    }
    // Looked up only after the wait, since OnPlayerUpdate may have replaced the record meanwhile,
    // or he may have left.
    if (const Participant record = Find(IdOf(player))) record->Nickname = player->nickname;
}
void BaseMatchController::OnRealPlayerDisconnected(const std::shared_ptr<RelayPlayer>& player) {
    if (const Participant record = Find(IdOf(player))) std::erase(_active, record);
}
// What this machine's player has done meanwhile may still wait to be told.
void BaseMatchController::OnPlayerUpdate(const std::shared_ptr<RelayPlayer>& player, const RelayProperties&) {
    const auto record = std::ranges::find(_active, IdOf(player), &VirtualPlayer::Id);
    if (!ModeController::isOnline || record == _active.end()) return;
    *record = VirtualPlayer::Of(player);
    if (!player->IsLocal()) return;
    // Puts back counts that still wait in _news: if 5 kills are waiting and the renewed record
    // says 4, it becomes 5 again. Otherwise the next kill would be published as 5 once more.
    const auto renew = [this](const char* name, int& count) { count = _news.Get<int>(name).value_or(count); };
    renew("Kills", (*record)->Kills);
    renew("Deaths", (*record)->Deaths);
    renew("Exp", (*record)->Exp);
}

static std::string NameOf(const std::string& kindOfBot) { return Localization::Text(kindOfBot + "Title"); }
// Walks both lists because a mode may show others than those in _active. The kind is the id up to
// its last '#': "Walker#2" asks for the text "WalkerTitle".
void BaseMatchController::NameBots() {
    for (const std::vector<Participant>& list : {_active, Listed()})
        for (const Participant& one : list)
            if (one->PlayerType == PlayerType::Bot) one->Nickname = NameOf(one->Id.substr(0, one->Id.rfind('#')));
}
BaseMatchController::Participant BaseMatchController::AddBot(
    const std::string& kind, bool spawn, int team, bool canBeVip) {
    const auto isLike = [&](const Participant& one) { return one->Id.find(kind) != std::string::npos; };
    // Counts from 0 among those who play now: with "Walker#0" and "Walker#1" listed, the next is
    // "Walker#2".
    const std::string number = std::to_string(std::ranges::count_if(_active, isLike));
    const auto bot = std::make_shared<VirtualPlayer>();
    bot->Id = kind + "#" + number;
    bot->userId = kind + "User" + number;
    bot->Nickname = NameOf(kind);
    bot->PlayerType = PlayerType::Bot;
    bot->Team = team;
    if (canBeVip && Random::Share() < 0.3f) bot->Vip = Random::Between(3, 8);
    _active.push_back(bot);
    if (spawn && BotPanel::Instance) BotPanel::Instance->SpawnBot(bot);
    return bot;
}

// --- Kills and deaths
void BaseMatchController::OnKill(const Participant& killer, const Participant& target, const std::string& weapon) {
    if (target && target->PlayerType == PlayerType::Bot) target->Deaths++;  // players count their own
    if (!killer) return;
    killer->Kills++;
    if (!killer->IsMyPlayer()) return;
    const bool isHeadShot = KillingInfo::lastHit == KillingInfo::TypeKill::HeadShot;
    const int exp = KillingInfo::OnKill(ExpPerKill);
    killer->Exp += exp;
    TotalExp += exp;
    MyKills++;
    // Each machine publishes only its own player's counts; for other killers it raises just the
    // local record.
    if (ModeController::isOnline) Publish({{"Kills", killer->Kills}, {"Exp", TotalExp}});
    if (!Counts()) return;
    const bool isBot = target->PlayerType == PlayerType::Bot;
    Deeds::Tell(Deeds::Killed{target->Nickname, isBot, weapon, isHeadShot, KillingInfo::lastDistance, MyKills});
}
// Counts at once, even when the match isn't running. MyDeaths is raised only in OnDeath, after the
// delay and while it runs.
void BaseMatchController::IncrementDeaths() {
    const Participant me = Find(IdOf(Relay::LocalPlayer()));
    if (!me) return;
    me->Deaths++;
    if (ModeController::isOnline) Publish({{"Deaths", me->Deaths}});
    if (Counts()) Deeds::Tell(Deeds::Died{me->Deaths});
}
void BaseMatchController::OnDeath() {
    if (!IsActive) return;
    MyDeaths++;
    KillingInfo::ResetKillingRange();
    ComeBack();
}
void BaseMatchController::ComeBack() {
    const int seconds = ConfigurationValues::GetConfigInt("RespawnTimeDefault_");
    if (onRespawn.Count()) onRespawn(seconds);
    else Start(ComeBackAfter(seconds));
}
Routine BaseMatchController::ComeBackAfter(int seconds) {
    co_await Seconds(float(seconds));
    if (Life::Mine().isOver) Events::BroadcastString("Replay");  // something may have brought him back before
}
void BaseMatchController::OnBotDie(const Participant& bot) { Start(RespawnBot(bot)); }
// Unless the bot has left the match by then.
Routine BaseMatchController::RespawnBot(Participant bot) {
    // The routine holds its own pointer to the bot, so the record outlives RemoveBot during the
    // wait, and the test afterwards looks for that same record.
    co_await Seconds(7);
    if (BotPanel::Instance && std::ranges::count(_active, bot)) BotPanel::Instance->SpawnBot(bot);
}

void BaseMatchController::PublishHealth() {
    // Rounded down, so others don't read more than he has: 57.8 goes out as 57.
    if (IsPublic()) Publish({{"HP", ToWhole(std::floor(Life::Mine().Health()))}});
}
void BaseMatchController::PublishArmor() {
    if (!IsPublic()) return;
    const Life& life = Life::Mine();
    Publish({{"Armor", ToWhole(std::floor(life.Armor()))}, {"MostArmor", ToWhole(life.mostArmor)}});
}
// What the player fights with, upgrades and all: whom he kills reads it.
void BaseMatchController::PublishGear() {
    if (!IsPublic()) return;
    const std::string& weapon = WeaponData::Instance().InHand;
    const BattleRoyale::Item* const crafted = BlueprintController::Instance().Find(weapon);
    const int power =
        crafted ? crafted->Power() : UserWeaponExt::GetDamagePerSecondForShop(weapon, UserWeaponExt::LineOf(weapon));
    Publish({{"Power", power}, {"MostArmor", ToWhole(Life::Mine().mostArmor)}});
}
// The first news at once, what comes right after it together: others
// make some of it, and could have his game say more than anybody may.
void BaseMatchController::Publish(const RelayProperties& news) {
    _news.Merge(news);
    // One routine sends at a time. While it runs, merging is enough, as it looks into _news again
    // after its pause; a second one would break the spacing.
    if (!_publishing.IsRunning()) _publishing = Start(PublishNews());
}
Routine BaseMatchController::PublishNews() {
    constexpr float pause = 0.2f;
    // News at 0, 0.05 and 0.15 seconds goes out as one bundle at 0 and another at 0.2. The
    // exchange empties _news, so what comes during the pause starts a new bundle. After a pause
    // without news the routine ends, and the next Publish starts it again.
    while (!_news.Values().empty()) {
        Relay::LocalPlayer()->SetProperties(std::exchange(_news, {}));
        co_await RealSeconds(pause);
    }
}
