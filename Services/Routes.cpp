#include <algorithm>

#include "Backend.h"
#include "Content.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Dal/DAL/Transport/DataTransportTask.h"
#include "Dal/Marrow/Common/Friends.h"
#include "Dal/Marrow/Common/GameService.h"
#include "Dal/Marrow/Common/News.h"
#include "Dal/Marrow/Common/Purchases.h"
#include "Dal/Marrow/Common/Rooms.h"
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Dal/Marrow/Legacy/MapCraft.h"
#include "Dal/Marrow/Legacy/Progress.h"
#include "Dal/Marrow/Legacy/Skins.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Text/Text.h"

// What each call of the game does, and what a new player has.

using namespace Marrow;
using namespace Marrow::Common;
using namespace Marrow::Legacy;
using OptionalText = std::optional<std::string>;

static const DateTime never = *DateTime::Of(2000, 1, 1, 1, 1, 1);
static const std::string old = "api/Legacy/";  // most routes begin so

// --- How much is kept: more than the largest honest account needs, and so little that nobody fills the disk with it.
static constexpr int64_t mostOfAccount = 10'000'000;    // bytes of all together
static constexpr int mostSharedMaps = 50;               // of each player; the oldest goes. Others may play on one for a whole day
static constexpr int mostVotes = 1'000;                 // the same
static constexpr int64_t mostOfSharedMaps = 4'000'000;  // bytes of all that he shares: it shall leave room for what he owns
static constexpr size_t mostLettersOfName = 50;
static constexpr size_t mostOfText = 5'000;  // bytes of each, also the proof of a purchase, but for
static constexpr std::pair<const char*, size_t> longTexts[] = {
    {"painted skins", 100'000},      // one: its picture has up to 40,000 letters
    {"map", 1'000'000},              // blocks of 40,000 triangles
    {"shared maps", 1'000'000},      // the same, or a battle's loot
    {"battle royale", 100'000},      // also all blueprints
    {"achievements", 100'000},       // all of them
    {"waiting changes", 5'000'000},  // one, perhaps of many painted skins
};
void Backend::CheckLength(const std::string& name, const std::string& text) {
    const auto its = std::ranges::find(longTexts, name, [](const auto& one) { return std::string(one.first); });
    if (name.size() + text.size() > (its == std::end(longTexts) ? mostOfText : its->second)) throw Refusal{ErrorCode::NotCorrectParams};
}
void Backend::CheckName(const std::string& name) {
    if (std::ranges::any_of(name, [](char c) { return uint8_t(c) < ' ' || c == 0x7f; })) throw Refusal{ErrorCode::NotCorrectParams};  // a line break hides what follows
    if (Text::Length(name) > mostLettersOfName) throw Refusal{ErrorCode::NotCorrectParams};
}
void Backend::CheckSize(int64_t user) {
    if (_accounts.SizeOf(user) > mostOfAccount) throw Refusal{ErrorCode::NotCorrectParams};
}
void Backend::Write(int64_t user, const std::string& name, const std::string& text, int64_t number) {
    constexpr int most = 20'000;  // also of many changes that are made together: nobody else is served meanwhile
    CheckLength(name, text);
    if (++_written > most) throw Refusal{ErrorCode::NotCorrectParams};
    _accounts.Write(user, name, text, number);
}
int64_t Backend::AddNew(int64_t user, const std::string& name, const std::string& text) {
    CheckLength(name, text);
    return _accounts.Add(user, name, text);
}

// Some lists hold records, others bare numbers.
static int64_t NumberOf(int16_t id) { return id; }
static int64_t NumberOf(const Item& item) { return item.Id; }
static int64_t NumberOf(const Shards::ShardInfo& shard) { return int64_t(shard.Type) << 16 | uint16_t(shard.Id); }  // each kind counts for itself
static int64_t NumberOf(const Offers::UserOffer& offer) { return offer.Id; }
static int64_t NumberOf(const Chest::ChestHistoryRow& row) { return row.Id; }

template <class T>
void Backend::List(const std::string& set, const std::string& get, const std::string& name, std::vector<T> first) {
    // A new player's own things become real when he first changes or asks for any.
    const auto begin = [this, name, first](int64_t user) {
        if (first.empty() || _accounts.Read(user, name + " given")) return;
        for (const T& item : first) Write(user, name, Json::Write(item), NumberOf(item));
        Write(user, name + " given", "1");
    };
    Add(set, Proof::Token, [this, name, begin](const Caller& caller) {
        constexpr size_t most = 10'000;  // nobody else is served while they are written
        const std::vector<T> items = caller.Data<ListRequest<T>>().Items;
        if (items.size() > most) throw Refusal{ErrorCode::NotCorrectParams};
        begin(caller.user);
        for (const T& item : items) CheckLength(name, Json::Write(item));  // all or none
        for (const T& item : items) Write(caller.user, name, Json::Write(item), NumberOf(item));
        return Done();
    });
    Add(get, Proof::Owner, [this, name, begin](const Caller& caller) {
        begin(caller.user);
        std::vector<T> items;
        for (const std::string& text : _accounts.ReadAll(caller.user, name)) Json::Read(text, items.emplace_back());
        return Items(items);
    });
}

template <class T>
void Backend::Single(const std::string& set, const std::string& get, const std::string& name, T first) {
    Add(set, Proof::Token, [this, name](const Caller& caller) {
        Write(caller.user, name, Json::Write(caller.Data<AloneValueRequest<T>>().Value));
        return Done();
    });
    Add(get, Proof::Owner, [this, name, first](const Caller& caller) { return Value_(Read(caller.user, name, first)); });
}

void Backend::Amount(const std::string& set, const std::string& get, const std::string& name, int first) {
    Add(set, Proof::Token, [this, name](const Caller& caller) {
        Write(caller.user, name, std::to_string(caller.Number<int>("amount")));
        return Done();
    });
    Add(get, Proof::Owner, [this, name, first](const Caller& caller) { return Value_(Read(caller.user, name, first)); });
}

template <class T>
static std::vector<T> WithIds(std::initializer_list<int> ids) {
    std::vector<T> items;
    for (const int id : ids) items.emplace_back().Id = int16_t(id);
    return items;
}

static User::UserProfile NewProfile() {
    User::UserProfile profile;
    profile.Coins = 50;
    profile.Energy = 10;
    profile.Level = 1;
    profile.LastNewGame = DateTime::Universal();
    return profile;
}

// The best one that a player has reached in a quest is kept: the most stars, and with as many the least time.
struct QuestResult {
    uint8_t Id = 0, Stars = 0;
    int32_t Seconds = 0;  // 0: kept by services of before, which didn't know it

    bool IsBetterThan(const QuestResult& other) const { return Stars != other.Stars ? Stars > other.Stars : !other.Seconds || Seconds < other.Seconds; }
    DESCRIBE(QuestResult, (), (Id, Stars, Seconds))
};

// Games of before keep gliders and trails in a list of their own. They belong to the blueprints, whose text marks its quotes.
static constexpr const char* fliersOfBefore = "fliers and trails";
static OptionalText WithFliers(const OptionalText& blueprints, const std::vector<std::string>& fliers) {
    const std::string begin = R"(\"e\":[)";
    if (fliers.empty()) return blueprints;
    const std::string all = Text::Join(fliers, ",");
    if (!blueprints) return "{" + begin + all + "]}";
    const size_t list = blueprints->find(begin);
    if (list == std::string::npos) return blueprints;
    const size_t first = list + begin.size();
    return blueprints->substr(0, first) + all + ((*blueprints)[first] == ']' ? "" : ",") + blueprints->substr(first);
}

void Backend::AddRoutes() {
    AddAccount();
    AddProfile();
    AddBelongings();
    AddProgress();
    AddBattles();
    AddGameService();
    AddMaps();
    AddFriends();
    AddNewsAndPurchases();
}

void Backend::AddAccount() {
    Add("api/time", Proof::Nothing, [this](const Caller&) { return PrintText(DateTime::Universal() + _clockAhead); });
    Add("api/Account/Authorization", Proof::Nothing, [this](const Caller& caller) {
        const auto request = caller.Data<Account::AuthorizationRequest>();
        if (request.AccountUid.empty()) throw Refusal{ErrorCode::NotCorrectParams};
        const Accounts::Login login = ReadLogin(request.AccountUid, caller.request);
        const std::optional<Accounts::Entry> known = _accounts.SignIn(login);
        if (!known) throw Refusal{ErrorCode::AccountOfHost};
        const Accounts::Entry& entry = *known;
        if (entry.isNew) Write(entry.user, "profile", Json::Write(NewProfile()));
        Account::AuthorizationResponse response;
        response.Error = ErrorCode::NotError;
        response.UserId = entry.user;
        response.Token = entry.token;
        response.VersionId = 1;
        response.LastEnter = DateTime::Universal();
        response.IsNewUser = response.IsNewAccount = response.IsNewDevice = entry.isNew;
        response.IsMigratedNow = entry.wasKnown;
        if (login.isHome && caller.request.Note(DAL::Notes::LetsFriendsIn) == "1") _host = entry.user;
        if (!login.isHome) response.HostId = _host;
        return Json::Write(response);
    });
    Add("api/Rooms/Enter", Proof::Token, [this](const Caller& caller) {
        const Tickets::Ticket ticket = _tickets.Write(caller.user);
        return Value_(Rooms::Admission{Bytes::ToBase64(ticket.text), Bytes::ToBase64(ticket.key)});
    });
    Add("api/UserData/DeleteGuid/Get", Proof::Owner, [this](const Caller& caller) {
        Profiles::UserDelete known = Read(caller.user, "delete", Profiles::UserDelete());
        if (known.SystemGuid.IsEmpty()) Write(caller.user, "delete", Json::Write(known = {Guid::Make()}));
        return Value_(known);
    });
    // The page that the game's options open asks for it: its address holds the code, which only the player knows.
    Add("api/UserData/Delete", Proof::Nothing, [this](const Caller& caller) {
        const auto user = caller.Number<int64_t>("ad");
        const Guid code = Read(user, "delete", Profiles::UserDelete()).SystemGuid;
        if (code.IsEmpty() || code.Print() != caller.request.Field("guid")) throw Refusal{ErrorCode::UserNotExist};
        _friendships.EndAll(user);
        return _accounts.Delete(user), Done();
    });
}

void Backend::AddProfile() {
    Add("api/UserData/Profile/Get", Proof::Owner, [this](const Caller& caller) { return Value_(Read(caller.user, "profile", NewProfile())); });
    Add(old + "UserData/Num/Set", Proof::Token, [this](const Caller& caller) {
        using Field = DAL::Legacy::UserAPI::FieldType;
        auto profile = Read(caller.user, "profile", NewProfile());
        const int value = caller.Number<int>("val");
        const auto small = [&] { return value >= 0 && value <= 255 ? uint8_t(value) : throw Refusal{ErrorCode::NotCorrectParams}; };
        switch (Field(caller.Number<int>("type"))) {
            case Field::Rate:
                profile.Rate = value;
                break;
            case Field::Coins:
                profile.Coins = value;
                break;
            case Field::Energy:
                profile.Energy = value;
                break;
            case Field::Keys:
                profile.Keys = value;
                break;
            case Field::TrainingState:
                profile.TrainingState = small();
                break;
            case Field::Level:
                profile.Level = small();
                break;
            case Field::AnalyticsTutorial:
                break;  // only for the makers' counts
            case Field::Score:
                profile.Score = value;
                break;
            default:
                throw Refusal{ErrorCode::NotCorrectParams};
        }
        Write(caller.user, "profile", Json::Write(profile));
        return Done();
    });
    Add("api/UserData/Name/Set", Proof::Token, [this](const Caller& caller) {
        auto profile = Read(caller.user, "profile", NewProfile());
        const std::string name = caller.request.Field("val");
        CheckName(name);
        const bool isChange = !profile.Name.empty() && name != profile.Name;  // else it is the first one, or was only sent again
        if (isChange) profile.NameChanged = uint8_t(std::min(profile.NameChanged + 1, 255));
        profile.Name = name;
        Write(caller.user, "profile", Json::Write(profile));
        return Done();
    });
    Add("api/User/Setup", Proof::Token, [this](const Caller& caller) {
        const auto setup = caller.Data<AloneValueRequest<User::SetupInfo>>().Value;
        auto profile = Read(caller.user, "profile", NewProfile());
        CheckName(setup.Name);
        profile.Name = setup.Name;
        profile.Gender = setup.Gender;
        Write(caller.user, "profile", Json::Write(profile));
        return Done();
    });
    Add("api/User/GetAdsTier", Proof::Owner, [](const Caller&) { return Items<Ads::AdsNumber>({}); });
}

void Backend::AddBelongings() {
    constexpr int16_t simpleVest = 77;  // costs nothing; a new player wears it
    List<Weapons::UserWeapon>(old + "Weapons/Set/Group", old + "Weapons/Get/All", "weapons", WithIds<Weapons::UserWeapon>({1, 0, 23, 30, 40}));
    List<Armors::UserArmor>(old + "Armors/Set/Group", old + "Armors/Get/All", "armors");
    List<Consumables::UserConsumable>(old + "Consumables/Set/Group", old + "Consumables/Get/All", "consumables");
    List<int16_t>(old + "Emotions/Set/Group", old + "Emotions/Get/All", "emotions", {3});
    List<Skins::UserSkin>(old + "Skins/Simple/Set/Group", old + "Skins/Simple/Get/All", "skins", WithIds<Skins::UserSkin>({1, 2, 3, 4}));
    List<Skins::UserSkinCustom>(old + "Skins/Custom/Set/Group", old + "Skins/Custom/Get/All", "painted skins");
    List<Skins::UserSuite>(old + "Skins/Simples/Set/Group", old + "Skins/Suites/Get/All", "suits");
    List<Upgrades::UpgradeInfo>(old + "Upgrades/Set/Group", old + "Upgrades/Get/All", "upgrades");
    List<TryItemInfo>(old + "TryItems/Set/Group", old + "TryItems/Get/All", "tried items");
    List<ItemSales::ItemSaleInfo>(old + "itenSales/Set/Group", old + "itenSales/Get/All", "sales");
    List<Shards::ShardInfo>(old + "Shards/Set/Group", old + "Shards/Get/All", "shards");
    List<MapCraft::UserCraftBlock>(old + "MapCraft/Blocks/Set/Group", old + "MapCraft/Blocks/Get/All", "blocks");
    Single<Weapons::UserWeaponUsed>(old + "Weapons/Used/Set", old + "Weapons/Used/Get", "weapons in use");
    Single<Armors::UserArmorUsed>(old + "Armors/Used/Set", old + "Armors/Used/Get", "armor in use", {.BodyId = simpleVest});
    Single<Weapons::UserConsumableUsed>(old + "Consumables/Used/Set", old + "Consumables/Used/Get", "consumables in use");
    Single<ChatItems::ChatItemsInfo>(old + "ChatItems/Set", old + "ChatItems/Get", "chat items");
    Amount(old + "Upgrades/Set/Points", old + "Upgrades/Get/Points", "upgrade points");
    List<int16_t>(old + "BattleRoyale/Equip/Set/Group", old + "BattleRoyale/Equip/Get/All", fliersOfBefore);
    Amount(old + "BattleRoyale/Tags/Set", old + "BattleRoyale/Tags/Get", "royale tags");
    Amount(old + "MapCraft/Modules/Set", old + "MapCraft/Modules/Get", "modules", 8);
    Add(old + "Upgrades/Set/Alone", Proof::Token, [this](const Caller& caller) {
        const auto upgrade = caller.Data<AloneValueRequest<Upgrades::UpgradeInfo>>().Value;
        Write(caller.user, "upgrades", Json::Write(upgrade), NumberOf(upgrade));
        return Done();
    });
    Add(old + "Skins/Used/Set", Proof::Token, [this](const Caller& caller) {
        Skins::SkinCurrentResponse worn;
        worn.Error = ErrorCode::NotError;
        worn.SkinId = caller.Number<int16_t>("skinId");
        worn.Type = Skins::SkinType(caller.Number<uint8_t>("skinType"));
        Write(caller.user, "skin in use", Json::Write(worn));
        return Done();
    });
    Add(old + "Skins/Used/Get", Proof::Owner,
        [this](const Caller& caller) { return _accounts.Read(caller.user, "skin in use").value_or(R"({"SkinId":1,"Type":1,"Error":0})"); });
    Add(old + "MapCraft/Block/Get/Alone", Proof::Token, [this](const Caller& caller) {
        MapCraft::UserCraftBlock block;
        block.Id = caller.Number<int16_t>("itemId");
        if (const auto text = _accounts.Read(caller.user, "blocks", block.Id)) Json::Read(*text, block);
        return Value_(block);
    });
}

void Backend::AddProgress() {
    Single<OptionalText>(old + "Achieve/Set", "api/LegacyAchieve/Get", "achievements");
    Single<BattleChests::BattleChestData>(old + "BattleChests/Set", old + "BattleChests/Get", "battle chests", {0, 0, 0, 0, never, 0});
    List<Chest::ChestHistoryRow>(old + "Chest/Items/Set/Group", old + "Chest/Items/Get/All", "chest history");
    List<Offers::UserOffer>(old + "Offers/Set", old + "Offers/Get", "offers");
    Add(old + "OfferWalls/Get", Proof::Owner, [](const Caller&) { return Items<OfferWalls::UserOfferWall>({}); });
    const auto keepDate = [this](const std::string& path, const std::string& name, const char* field, auto fill) {
        Add(path, Proof::Token, [this, name, field, fill](const Caller& caller) {
            Write(caller.user, name, Json::Write(fill(caller, DateTime(caller.Number<int64_t>(field)))));
            return Done();
        });
    };
    keepDate(old + "PromoDailyGifts/Set", "gifts", "date", [](const Caller& caller, DateTime date) {
        return PromoGifts::PromoGiftsInfo{caller.Number<uint8_t>("index"), date};
    });
    keepDate(old + "SoftTask/Set/Alone", "tasks", "lastUpdate", [](const Caller& caller, DateTime date) {
        return Legacy::SoftTask::SoftTaskInfo{caller.Number<int>("count"), date};
    });
    Single<std::optional<Legacy::SoftTask::MarathonInfo>>(old + "SoftTask/Marathon/Set", old + "SoftTask/Marathon/Get", "marathon");
    keepDate(old + "Vip/Set", "vip", "End", [](const Caller&, DateTime date) { return Vip::VipInfo{date}; });
    Add(old + "PromoDailyGifts/Get", Proof::Owner, [this](const Caller& caller) { return Value_(Read(caller.user, "gifts", PromoGifts::PromoGiftsInfo{0, never})); });
    Add(old + "SoftTask/Get/Alone", Proof::Token, [this](const Caller& caller) { return Value_(Read(caller.user, "tasks", Legacy::SoftTask::SoftTaskInfo{0, never})); });
    Add(old + "Vip/Get", Proof::Owner, [this](const Caller& caller) { return Value_(Read(caller.user, "vip", Vip::VipInfo{never})); });
}

void Backend::AddBattles() {
    Single<Statistics::BattleStatisticInfo>(old + "BattleInfo/Set/Alone", old + "BattleInfo/Get/Alone", "battles");
    // It lies in another text, between quotes; whoever sent it has marked its own ones.
    Single<OptionalText>(old + "BattleRoyale/Data/Set", old + "BattleRoyale/Data/Raw", "battle royale");
    Add(old + "BattleRoyale/Data/Get", Proof::Owner, [this](const Caller& caller) {
        const OptionalText kept = WithFliers(Read(caller.user, "battle royale", OptionalText()), _accounts.ReadAll(caller.user, fliersOfBefore));
        return Value_(kept ? OptionalText("{\"data\":\"" + *kept + "\"}") : kept);
    });
    Single<BattleRoyale::RessurectInfo>(old + "BattleRoyale/Ressurect/Set", old + "BattleRoyale/Ressurect/Get", "returns", {0, never});
    Add(old + "BattleRate/Set/Alone", Proof::Token, [this](const Caller& caller) {
        const auto request = caller.Data<Statistics::BattleRateRequest>();
        Statistics::BattleRateResponse response;
        response.Error = ErrorCode::NotError;
        response.WinRate = request.WinRate;
        response.Streak = request.Streak;
        Write(caller.user, "battle rate", Json::Write(response));
        return Done();
    });
    Add(old + "BattleRate/Get/Alone", Proof::Owner, [this](const Caller& caller) {
        if (const auto text = _accounts.Read(caller.user, "battle rate")) return *text;
        Statistics::BattleRateResponse response;
        response.Error = ErrorCode::NotError;
        response.WinRate.emplace();
        response.Streak.emplace();
        return Json::Write(response);
    });
    Add(old + "Quests/End", Proof::Token, [this](const Caller& caller) {
        const auto quest = caller.Data<Quests::StatQuestEndRequest>();
        const QuestResult result{quest.QuestId, uint8_t(quest.Star1 + quest.Star2 + quest.Star3), quest.End};
        QuestResult best;
        const auto known = _accounts.Read(caller.user, "quests", result.Id);
        if (!known || !Json::Read(*known, best) || result.IsBetterThan(best)) Write(caller.user, "quests", Json::Write(result), result.Id);
        return Done();
    });
    Add(old + "Quests/Stat", Proof::Owner, [this](const Caller& caller) {
        std::vector<Quests::StatQuestInfo> all;
        for (const std::string& text : _accounts.ReadAll(caller.user, "quests")) Json::Read(text, all.emplace_back());
        return Items(all);
    });
}

void Backend::AddGameService() {
    Add("api/GameService/SignIn", Proof::Owner, [this](const Caller& caller) {
        return Value_(GameService::Player{std::to_string(caller.user), Read(caller.user, "profile", NewProfile()).Name});
    });
    const auto placeIn = [](const auto& names, const std::string& name) {
        const auto found = std::ranges::find(names, name, [](const char* one) { return std::string(one); });
        return found == std::end(names) ? throw Refusal{ErrorCode::ItemNotExist} : int64_t(found - names);
    };
    Add("api/GameService/Unlock", Proof::Token, [this, placeIn](const Caller& caller) {
        const auto unlocked = caller.Data<ListRequest<GameService::Achievement>>().Items;
        for (const GameService::Achievement& one : unlocked) Write(caller.user, "unlocked", "1", placeIn(GameService::Achievements, one.Id));
        return Done();
    });
    Add("api/GameService/Achievements", Proof::Owner, [this, placeIn](const Caller& caller) {
        std::vector<GameService::Achievement> all;
        for (const char* const id : GameService::Achievements)
            all.push_back({id, _accounts.Read(caller.user, "unlocked", placeIn(GameService::Achievements, id)).has_value()});
        return Items(all);
    });
    // It is no change of the account, which other games of the player would have to know: only the best one counts, whoever tells it.
    const auto tableOf = [placeIn](const Caller& caller) { return "scores " + std::to_string(placeIn(GameService::Tables, caller.request.Field("table"))); };
    Add("api/GameService/Score", Proof::Owner, [this, tableOf](const Caller& caller) {
        constexpr int most = 1'000'000;  // 75 waves of the arena; with its pauses they take more than an hour without a fall
        const std::string table = tableOf(caller);
        const int points = caller.Number<int>("points");
        if (points <= 0 || points > most) throw Refusal{ErrorCode::NotCorrectParams};
        const bool isNameless = Read(caller.user, "profile", NewProfile()).Name.empty();  // his game tells it again once he has one
        if (isNameless || points <= _accounts.PointsOf(caller.user, table).value_or(0)) return Done();
        _accounts.Clear(caller.user, table);
        Write(caller.user, table, "", points);
        return Done();
    });
    Add("api/GameService/Scores", Proof::Owner, [this, tableOf](const Caller& caller) {
        const std::string table = tableOf(caller);
        std::vector<Accounts::Points> best = _accounts.Best(table, GameService::ShownScores);
        const std::optional<int64_t> own = _accounts.PointsOf(caller.user, table);
        if (own && !std::ranges::count(best, caller.user, &Accounts::Points::user)) best.back() = {caller.user, *own};
        std::vector<GameService::Score> shown;
        for (const auto& [user, points] : best)
            shown.push_back({int32_t(_accounts.PlaceOf(table, points)), Read(user, "profile", NewProfile()).Name, int32_t(points), user == caller.user});
        return Items(shown);
    });
}

void Backend::AddMaps() {
    Single<MapCraft::MapInfo>(old + "MapCraft/Map/Save", old + "MapCraft/Map/Load", "map");
    // What is no map replaces none.
    Add(old + "MapCraft/Map/Save", Proof::Token, [this](const Caller& caller) {
        const auto info = caller.Data<AloneValueRequest<MapCraft::MapInfo>>().Value;
        MapCraft::BuildedMapData map;
        if (!info.Data || !info.Data->starts_with('{') || !Json::Read(*info.Data, map)) throw Refusal{ErrorCode::NotCorrectParams};
        return Write(caller.user, "map", Json::Write(info)), Done();
    });
    Add(old + "MapCraft/Vode", Proof::Token, [this](const Caller& caller) {
        const auto map = caller.Number<int64_t>("mapId");
        const int vote = caller.Number<uint8_t>("vote");
        if (vote < 1 || vote > 5 || _accounts.Read(caller.user, "shared maps", map)) throw Refusal{ErrorCode::NotCorrectParams};  // his own
        if (!_accounts.ReadOfAnybody("shared maps", map)) throw Refusal{ErrorCode::ItemNotExist};
        Write(caller.user, "votes for maps", std::to_string(vote), map);
        _accounts.KeepLast(caller.user, "votes for maps", mostVotes, mostOfAccount);
        return Done();
    });
    Add("api/MapCache/Save", Proof::Token, [this](const Caller& caller) {
        const auto map = caller.Data<MapCraft::MapCacheRequest>();
        MapCraft::MapCacheResponse response;
        response.Error = ErrorCode::NotError;
        response.MapName = map.MapName;
        response.Value = map.Value;
        const std::string text = Json::Write(response);
        if (const auto same = _accounts.Find(caller.user, "shared maps", text)) return Value_(*same);  // so its votes stay together
        const int64_t number = AddNew(caller.user, "shared maps", text);
        _accounts.KeepLast(caller.user, "shared maps", mostSharedMaps, mostOfSharedMaps);
        return Value_(number);
    });
    Add("api/MapCache/Load", Proof::Owner, [this](const Caller& caller) {
        const auto number = caller.Number<int64_t>("itemId");
        const auto map = _accounts.ReadOfAnybody("shared maps", number);
        if (!map || map->empty()) throw Refusal{ErrorCode::ItemNotExist};
        _accounts.Renew("shared maps", number);  // somebody plays on it
        return *map;
    });
    Add("api/MapCache/Clear", Proof::Token, [this](const Caller& caller) {
        const auto number = caller.Number<int64_t>("mapId");
        if (!_accounts.Read(caller.user, "shared maps", number)) throw Refusal{ErrorCode::ItemNotExist};  // others play on it
        return _accounts.Clear(caller.user, "shared maps", number), Done();
    });
}

void Backend::AddFriends() {
    Add("api/Friend/Get", Proof::Owner, [this](const Caller& caller) { return Items(_friendships.Of(caller.user)); });
    Add("api/Friend/Get/Alone", Proof::Owner, [this](const Caller& caller) {
        Friends::FriendFat one;
        one.Id = caller.Number<int64_t>("friendId");
        if (!_accounts.Exists(one.Id)) throw Refusal{ErrorCode::UserNotExist};
        const auto profile = Read(one.Id, "profile", NewProfile());
        one.State = _friendships.Between(caller.user, one.Id);
        one.Name = profile.Name;
        one.Level = profile.Level;
        one.Score = profile.Score;
        one.SkinId = one.SkinType = 1;
        return Value_(one);
    });
    // No change of the account that his other games would have to know: each asks for the list anew.
    Add("api/Friend/Act", Proof::Owner, [this](const Caller& caller) {
        const ErrorCode error = _friendships.Act(caller.user, caller.Number<int64_t>("friendId"), Enums::FriendshipAct(caller.Number<uint8_t>("act")));
        return error == ErrorCode::NotError ? Done() : throw Refusal{error};
    });
    Add("api/Friend/Clear", Proof::Owner, [this](const Caller& caller) { return _friendships.EndAll(caller.user), Done(); });
}

void Backend::AddNewsAndPurchases() {
    Add("api/News/Get/Alone", Proof::Nothing, [](const Caller& caller) { return Items(Content::News(caller.Number<int>("lang"))); });
    Add("api/Purchases/Buy", Proof::Token, [this](const Caller& caller) {
        const auto request = caller.Data<Purchases::PurchaseRequest>();
        Purchases::PurchaseResponse response;
        response.Error = ErrorCode::NotError;
        response.Outcomes.emplace();
        // A game that missed the answer asks again with the same order, and hears the same. For any other order the proof is used up.
        const std::string proof = "proof " + request.Token, order = std::to_string(caller.user) + " " + request.OrderId;
        const std::optional<std::string> known = _accounts.ReadOfAnybody(proof);
        response.IsValid = !request.Token.empty() && !request.OrderId.empty() && known.value_or(order) == order;
        if (response.IsValid && !known) {
            Write(caller.user, proof, order);
            AddNew(caller.user, "purchases", Json::Write(Purchases::PurchaseInfo{request.PurName, DateTime::Universal()}));
        }
        return Json::Write(response);
    });
    Add("api/Purchases/Get/All", Proof::Owner, [this](const Caller& caller) {
        std::vector<Purchases::PurchaseInfo> all;
        for (const std::string& text : _accounts.ReadAll(caller.user, "purchases")) Json::Read(text, all.emplace_back());
        return Items(all);
    });
}
