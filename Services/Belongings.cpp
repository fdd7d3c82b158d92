/*
 * Registers the routes by which games store and fetch what belongs to a player, kept as JSON text
 * under his user number, a name and, in lists, an item number. List, Single and Amount each
 * register a pair: one route that sets with Proof::Token and one that gets with Proof::Owner. What
 * needs a check or a merge has a handler of its own. Handlers share data through the name alone,
 * so a setter and its getter must spell it the same. Checks come before the first write, so a
 * refused request leaves the old entry as it was.
 */
#include <algorithm>

#include "Backend.h"
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Dal/Marrow/Legacy/MapCraft.h"
#include "Dal/Marrow/Legacy/Progress.h"
#include "Dal/Marrow/Legacy/Skins.h"
#include "Engine/Text/Text.h"

// What is kept of each player: his things, how far he has come, his battles and his maps.

using namespace Marrow;
using namespace Marrow::Common;
using namespace Marrow::Legacy;
using OptionalText = std::optional<std::string>;

// Stands for a date that was never set: the getters fall back on it for a player who has nothing
// stored.
static const DateTime never = *DateTime::Of(2000, 1, 1, 1, 1, 1);
static const std::string old = "api/Legacy/";  // most routes begin so

// Some lists hold records, others bare numbers.
template <class T>
static int64_t NumberOf(const T& item) {
    // A bare number is its own key. The choice has to be made with if constexpr, since item.Id
    // wouldn't compile for an integer.
    if constexpr (std::integral<T>) return item;
    else return item.Id;
}
// Each kind counts for itself.
static int64_t NumberOf(const Shards::ShardInfo& shard) { return int64_t(shard.Type) << 16 | uint16_t(shard.Id); }

// Each item lies under its own number, so setting some of them leaves those with other numbers
// alone. The handlers run long after this call has returned, so they hold copies of name and
// first.
template <class T>
void Backend::List(const std::string& set, const std::string& get, const std::string& name, std::vector<T> first) {
    // A new player's own things become real when he first changes or asks for any.
    const auto begin = [this, name, first](int64_t user) {
        // The entry with " given" behind its name marks that the first things were handed out.
        // Without it they would be written again at each request, over whatever the player has
        // changed since. It is written last: if the work breaks off before, the next request
        // starts over.
        if (first.empty() || _accounts.Read(user, name + " given")) return;
        for (const T& item : first) Write(user, name, Json::Write(item), NumberOf(item));
        Write(user, name + " given", "1");
    };
    Add(set, Proof::Token, [this, name, begin](const Caller& caller) {
        const std::vector<T> items = caller.List<T>();
        // texts[i] belongs to items[i]; the loop that writes relies on both having the same order.
        std::vector<std::string> texts;
        for (const T& item : items) CheckLength(name, texts.emplace_back(Json::Write(item)));  // all or none
        CountWork(int(items.size()));
        // This must come before the caller's items. The other way round, somebody whose first
        // request changes weapon 1 would have it overwritten at once by the weapon 1 that new
        // players get.
        begin(caller.user);
        for (size_t i = 0; i < items.size(); i++) _accounts.Write(caller.user, name, texts[i], NumberOf(items[i]));
        return Done();
    });
    Add(get, Proof::Owner, [this, name, begin](const Caller& caller) {
        // Even a mere question writes, so that ReadAll finds the first things among the others.
        begin(caller.user);
        std::vector<T> items;
        for (const std::string& text : _accounts.ReadAll(caller.user, name)) Json::Read(text, items.emplace_back());
        return Items(items);
    });
}

// One value for each player, replaced as a whole. Unlike the first things of a list, first is not
// written to the account: it is handed to Read at each request, so a changed default also reaches
// players who have never set anything.
template <class T>
void Backend::Single(const std::string& set, const std::string& get, const std::string& name, T first) {
    Add(set, Proof::Token, [this, name](const Caller& caller) {
        Write(caller.user, name, Json::Write(caller.Single<T>()));
        return Done();
    });
    Add(get, Proof::Owner,
        [this, name, first](const Caller& caller) { return Value_(Read(caller.user, name, first)); });
}

// The number sent replaces the one kept, it isn't added to it. Plain decimal digits are valid JSON
// too, so this entry has the same form as the others.
void Backend::Amount(const std::string& set, const std::string& get, const std::string& name, int first) {
    Add(set, Proof::Token, [this, name](const Caller& caller) {
        Write(caller.user, name, std::to_string(caller.Number<int>("amount")));
        return Done();
    });
    Add(get, Proof::Owner,
        [this, name, first](const Caller& caller) { return Value_(Read(caller.user, name, first)); });
}

// Sets nothing but the Id; the other fields stay as a new T has them. The ids must fit into 16
// bits.
template <class T>
static std::vector<T> WithIds(std::initializer_list<int> ids) {
    std::vector<T> items;
    for (const int id : ids) items.emplace_back().Id = int16_t(id);
    return items;
}

// The best one that a player has reached in a quest is kept: the most stars, and with as many the least time.
struct QuestResult {
    uint8_t Id = 0, Stars = 0;
    int32_t Seconds = 0;  // 0: kept by services of before, which didn't know it

    // More stars win whatever the time: 3 stars in 90 seconds beat 2 in 40. With equal stars 80
    // seconds beat 90, but 90 don't beat 90, so a mere repetition changes nothing. A known time of
    // 0 gives way to any result with as many stars.
    bool IsBetterThan(const QuestResult& other) const {
        return Stars != other.Stars ? Stars > other.Stars : !other.Seconds || Seconds < other.Seconds;
    }
    DESCRIBE(QuestResult, (), (Id, Stars, Seconds))
};

// Games of before keep gliders and trails in a list of their own.
// They belong to the blueprints, whose text marks its quotes.
static constexpr const char* fliersOfBefore = "fliers and trails";
// Works on the text itself, without parsing it: fliers 7 and 8 turn {\"e\":[5]} into
// {\"e\":[7,8,5]}. Without blueprints a new text is made that holds only this list. Without
// fliers, or when the blueprints have no such list, they come back unchanged.
static OptionalText WithFliers(const OptionalText& blueprints, const std::vector<std::string>& fliers) {
    const std::string begin = R"(\"e\":[)";
    if (fliers.empty()) return blueprints;
    const std::string all = Text::Join(fliers, ",");
    if (!blueprints) return "{" + begin + all + "]}";
    const size_t list = blueprints->find(begin);
    if (list == std::string::npos) return blueprints;
    const size_t first = list + begin.size();
    // A comma is needed only if something follows in the list: before a closing bracket it would
    // spoil the JSON. Should the text end right behind the opening bracket, reading at its very
    // end is still allowed and gives a null character.
    return blueprints->substr(0, first) + all + ((*blueprints)[first] == ']' ? "" : ",") + blueprints->substr(first);
}

// The third text of each call is the name under which the things lie in the accounts. Whoever
// changes it cuts the players off from what they have stored.
void Backend::AddBelongings() {
    const Armors::UserArmorUsed simpleVest{.BodyId = 77};  // costs nothing; a new player wears it
    const auto weapons = WithIds<Weapons::UserWeapon>({1, 0, 23, 30, 40});
    const auto skins = WithIds<Skins::UserSkin>({1, 2, 3, 4});
    List<Weapons::UserWeapon>(old + "Weapons/Set/Group", old + "Weapons/Get/All", "weapons", weapons);
    List<Armors::UserArmor>(old + "Armors/Set/Group", old + "Armors/Get/All", "armors");
    List<Consumables::UserConsumable>(old + "Consumables/Set/Group", old + "Consumables/Get/All", "consumables");
    // The braces make a list with the single number 3, not three empty ones.
    List<int16_t>(old + "Emotions/Set/Group", old + "Emotions/Get/All", "emotions", {3});
    List<Skins::UserSkin>(old + "Skins/Simple/Set/Group", old + "Skins/Simple/Get/All", "skins", skins);
    List<Skins::UserSkinCustom>(old + "Skins/Custom/Set/Group", old + "Skins/Custom/Get/All", "painted skins");
    List<Skins::UserSuite>(old + "Skins/Simples/Set/Group", old + "Skins/Suites/Get/All", "suits");
    List<Upgrades::UpgradeInfo>(old + "Upgrades/Set/Group", old + "Upgrades/Get/All", "upgrades");
    List<TryItemInfo>(old + "TryItems/Set/Group", old + "TryItems/Get/All", "tried items");
    List<ItemSales::ItemSaleInfo>(old + "itenSales/Set/Group", old + "itenSales/Get/All", "sales");
    List<Shards::ShardInfo>(old + "Shards/Set/Group", old + "Shards/Get/All", "shards");
    List<MapCraft::UserCraftBlock>(old + "MapCraft/Blocks/Set/Group", old + "MapCraft/Blocks/Get/All", "blocks");
    Single<Weapons::UserWeaponUsed>(old + "Weapons/Used/Set", old + "Weapons/Used/Get", "weapons in use");
    Single<Armors::UserArmorUsed>(old + "Armors/Used/Set", old + "Armors/Used/Get", "armor in use", simpleVest);
    Single<Weapons::UserConsumableUsed>(
        old + "Consumables/Used/Set", old + "Consumables/Used/Get", "consumables in use");
    Single<ChatItems::ChatItemsInfo>(old + "ChatItems/Set", old + "ChatItems/Get", "chat items");
    Amount(old + "Upgrades/Set/Points", old + "Upgrades/Get/Points", "upgrade points");
    // These are only collected here; the getter of the blueprints reads the same list and puts
    // them in.
    List<int16_t>(old + "BattleRoyale/Equip/Set/Group", old + "BattleRoyale/Equip/Get/All", fliersOfBefore);
    Amount(old + "BattleRoyale/Tags/Set", old + "BattleRoyale/Tags/Get", "royale tags");
    Amount(old + "MapCraft/Modules/Set", old + "MapCraft/Modules/Get", "modules", 8);
    // Writes into the list of Upgrades/Set/Group, with the same numbering, so both routes change
    // the same entries. It needn't hand out first things, as this list has none.
    Add(old + "Upgrades/Set/Alone", Proof::Token, [this](const Caller& caller) {
        const auto upgrade = caller.Single<Upgrades::UpgradeInfo>();
        Write(caller.user, "upgrades", Json::Write(upgrade), NumberOf(upgrade));
        return Done();
    });
    Add(old + "Skins/Used/Set", Proof::Token, [this](const Caller& caller) {
        const auto skin = caller.Number<int16_t>("skinId");
        WearSkin(caller.user, skin, Skins::SkinType(caller.Number<uint8_t>("skinType")));
        return Done();
    });
    Add(old + "Skins/Used/Get", Proof::Owner, [this](const Caller& caller) {
        // The stored text is already the whole answer and goes out as it is. The default therefore
        // has to have the same fields as what WearSkin writes.
        return _accounts.Read(caller.user, "skin in use").value_or(R"({"SkinId":1,"Type":1,"Error":0})");
    });
    // A block that the player doesn't have is no error: the answer then carries the number he
    // asked for, with the other fields as a new block has them.
    Add(old + "MapCraft/Block/Get/Alone", Proof::Token, [this](const Caller& caller) {
        MapCraft::UserCraftBlock block;
        block.Id = caller.Number<int16_t>("itemId");
        if (const auto text = _accounts.Read(caller.user, "blocks", block.Id)) Json::Read(*text, block);
        return Value_(block);
    });
}

// Stores the complete answer of Skins/Used/Get, which is why an error code gets into the account.
void Backend::WearSkin(int64_t user, int16_t skin, Skins::SkinType type) {
    Skins::SkinCurrentResponse worn;
    worn.Error = ErrorCode::NotError;
    worn.SkinId = skin;
    worn.Type = type;
    Write(user, "skin in use", Json::Write(worn));
}

void Backend::AddProgress() {
    // The getter's route has no slash behind Legacy, so it can't be built from the usual
    // beginning.
    Single<OptionalText>(old + "Achieve/Set", "api/LegacyAchieve/Get", "achievements");
    Single<BattleChests::BattleChestData>(
        old + "BattleChests/Set", old + "BattleChests/Get", "battle chests", {0, 0, 0, 0, never, 0});
    List<Chest::ChestHistoryRow>(old + "Chest/Items/Set/Group", old + "Chest/Items/Get/All", "chest history");
    List<Offers::UserOffer>(old + "Offers/Set", old + "Offers/Get", "offers");
    // Nothing is stored for this; everybody gets an empty list.
    Add(old + "OfferWalls/Get", Proof::Owner, [](const Caller&) { return Items<OfferWalls::UserOfferWall>({}); });
    // Registers only the setter for a record with a date in it: field names the number in the
    // request that holds the date, and fill builds the record from the request and the finished
    // date. The handler keeps field as a bare pointer, so it has to be a literal or something else
    // that lives as long as the route.
    const auto keepDate = [this](const std::string& path, const std::string& name, const char* field, auto fill) {
        Add(path, Proof::Token, [this, name, field, fill](const Caller& caller) {
            const DateTime first;
            const TimeSpan since{caller.Number<int64_t>(field)};
            // The number counts from the default DateTime. It is added and then taken off again:
            // if a date can't hold the sum, the difference isn't what was sent, and the request is
            // refused before fill runs.
            const DateTime date = first + since;
            // Beyond the last day there is nothing that anybody could read back.
            if (date - first != since) throw Refusal{ErrorCode::NotCorrectParams};
            Write(caller.user, name, Json::Write(fill(caller, date)));
            return Done();
        });
    };
    keepDate(old + "PromoDailyGifts/Set", "gifts", "date", [](const Caller& caller, DateTime date) {
        return PromoGifts::PromoGiftsInfo{caller.Number<uint8_t>("index"), date};
    });
    keepDate(old + "SoftTask/Set/Alone", "tasks", "lastUpdate", [](const Caller& caller, DateTime date) {
        return Legacy::SoftTask::SoftTaskInfo{caller.Number<int>("count"), date};
    });
    Single<std::optional<Legacy::SoftTask::MarathonInfo>>(
        old + "SoftTask/Marathon/Set", old + "SoftTask/Marathon/Get", "marathon");
    keepDate(old + "Vip/Set", "vip", "End", [](const Caller&, DateTime date) { return Vip::VipInfo{date}; });
    // The getters for the dates are written out one by one, since each has its own default record.
    // Their names must match those given to keepDate above.
    Add(old + "PromoDailyGifts/Get", Proof::Owner, [this](const Caller& caller) {
        return Value_(Read(caller.user, "gifts", PromoGifts::PromoGiftsInfo{0, never}));
    });
    Add(old + "SoftTask/Get/Alone", Proof::Token, [this](const Caller& caller) {
        return Value_(Read(caller.user, "tasks", Legacy::SoftTask::SoftTaskInfo{0, never}));
    });
    Add(old + "Vip/Get", Proof::Owner,
        [this](const Caller& caller) { return Value_(Read(caller.user, "vip", Vip::VipInfo{never})); });
}

// Blueprints lie in another text, between quotes; whoever sent them has marked their own ones.
static std::string BetweenQuotes(const std::string& blueprints) { return "{\"data\":\"" + blueprints + "\"}"; }
// Takes off both layers. Reading the outer text turns each \" back into a plain quote, and what
// comes out must itself be a JSON object. A quote without its mark would end the string too early.
// The order counts, as the second step reads the answer of the first.
static bool CanBeRead(const std::string& blueprints) {
    Json answer, all;
    return Json::Parse(BetweenQuotes(blueprints), answer) && Json::Parse(answer["data"].Text(), all) && all.IsObject();
}

void Backend::AddBattles() {
    Single<Statistics::BattleStatisticInfo>(old + "BattleInfo/Set/Alone", old + "BattleInfo/Get/Alone", "battles");
    // Data/Raw gives the blueprints as they are stored, without fliers and without the wrapping
    // that Data/Get adds.
    Single<OptionalText>(old + "BattleRoyale/Data/Set", old + "BattleRoyale/Data/Raw", "battle royale");
    // What no game could read replaces none.
    Add(old + "BattleRoyale/Data/Set", Proof::Token, [this](const Caller& caller) {
        const auto blueprints = caller.Single<OptionalText>();
        // A request without blueprints passes, and the empty value is then stored.
        if (blueprints && !CanBeRead(*blueprints)) throw Refusal{ErrorCode::NotCorrectParams};
        Write(caller.user, "battle royale", Json::Write(blueprints));
        return Done();
    });
    Add(old + "BattleRoyale/Data/Get", Proof::Owner, [this](const Caller& caller) {
        const auto blueprints = Read(caller.user, "battle royale", OptionalText());
        // Merged anew for each answer; the stored blueprints stay as they were sent.
        const OptionalText kept = WithFliers(blueprints, _accounts.ReadAll(caller.user, fliersOfBefore));
        // With neither blueprints nor fliers the empty value goes out, rather than a wrapping with
        // nothing in it.
        return Value_(kept ? OptionalText(BetweenQuotes(*kept)) : kept);
    });
    Single<BattleRoyale::RessurectInfo>(
        old + "BattleRoyale/Ressurect/Set", old + "BattleRoyale/Ressurect/Get", "returns", {0, never});
    Add(old + "BattleRate/Set/Alone", Proof::Token, [this](const Caller& caller) {
        const auto request = caller.Data<Statistics::BattleRateRequest>();
        // The request is turned into the form of the answer before it is stored, so the getter can
        // return the text untouched.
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
        // Both fields get a default value, so a player without a stored rate receives them filled
        // rather than missing.
        response.WinRate.emplace();
        response.Streak.emplace();
        return Json::Write(response);
    });
    Add(old + "Quests/End", Proof::Token, [this](const Caller& caller) {
        const auto quest = caller.Data<Quests::StatQuestEndRequest>();
        // The sum of the stars is an int, and braces don't let it shrink to a byte without the
        // cast.
        const QuestResult result{quest.QuestId, uint8_t(quest.Star1 + quest.Star2 + quest.Star3), quest.End};
        QuestResult best;
        const auto known = _accounts.Read(caller.user, "quests", result.Id);
        // The order matters: known is opened only if there is one, and best is compared only once
        // it has been read. A result that can't be read any more gives way to the new one. As the
        // quest's number is the key, each quest has its own best.
        if (!known || !Json::Read(*known, best) || result.IsBetterThan(best))
            Write(caller.user, "quests", Json::Write(result), result.Id);
        return Done();
    });
    Add(old + "Quests/Stat", Proof::Owner, [this](const Caller& caller) {
        std::vector<Quests::StatQuestInfo> all;
        // These texts were written from a QuestResult and are read as a StatQuestInfo, so a change
        // to one type must keep the stored text readable for the other.
        for (const std::string& text : _accounts.ReadAll(caller.user, "quests")) Json::Read(text, all.emplace_back());
        return Items(all);
    });
}

void Backend::AddMaps() {
    // Of each player; the oldest goes. Others may play on a map for a whole day.
    constexpr int mostSharedMaps = 50, mostVotes = 1'000;
    constexpr int64_t mostOfSharedMaps = 4'000'000;  // bytes of all together: they shall leave room for what he owns
    constexpr int lookingThroughAll = 500;           // of his maps or votes: how much work it is
    Single<MapCraft::MapInfo>(old + "MapCraft/Map/Save", old + "MapCraft/Map/Load", "map");
    // What is no map replaces none.
    Add(old + "MapCraft/Map/Save", Proof::Token, [this](const Caller& caller) {
        const auto info = caller.Single<MapCraft::MapInfo>();
        // Serves only as a trial: it is thrown away, and what gets stored is what the game sent.
        // The brace has to be the very first character, so even a blank before it leads to a
        // refusal.
        MapCraft::BuildedMapData map;
        if (!info.Data || !info.Data->starts_with('{') || !Json::Read(*info.Data, map))
            throw Refusal{ErrorCode::NotCorrectParams};
        Write(caller.user, "map", Json::Write(info));
        return Done();
    });
    Add(old + "MapCraft/Vode", Proof::Token, [this](const Caller& caller) {
        const auto map = caller.Number<int64_t>("mapId");
        const int vote = caller.Number<uint8_t>("vote");
        CountWork(lookingThroughAll);
        // Read looks only among the caller's maps, so a hit means that the map is his, and nobody
        // votes for his own. ReadOfAnybody then tells whether the map exists at all.
        const bool isHisOwn = _accounts.Read(caller.user, "shared maps", map).has_value();
        if (vote < 1 || vote > 5 || isHisOwn) throw Refusal{ErrorCode::NotCorrectParams};
        if (!_accounts.ReadOfAnybody("shared maps", map)) throw Refusal{ErrorCode::ItemNotExist};
        // The map's number is the key, so a player has one vote for each map.
        Write(caller.user, "votes for maps", std::to_string(vote), map);
        _accounts.KeepLast(caller.user, "votes for maps", mostVotes, mostOfAccount);
        return Done();
    });
    Add("api/MapCache/Save", Proof::Token, [this](const Caller& caller) {
        // What is stored is the complete answer of MapCache/Load, which can then send it on
        // without building anything.
        MapCraft::MapCacheResponse response;
        response.Error = ErrorCode::NotError;
        response.MapName = caller.Data<MapCraft::MapCacheRequest>().MapName;
        response.Value = caller.Single<std::string>();
        CountWork(lookingThroughAll);
        // The name is part of the text that Find gets, so the same map under a new name counts as
        // a new one.
        const std::string text = Json::Write(response);
        // The same map keeps its number, so its votes stay together.
        if (const auto same = _accounts.Find(caller.user, "shared maps", text)) return Value_(*same);
        const int64_t number = AddNew(caller.user, "shared maps", text);
        // Trimming comes after adding, so the new map counts towards the limits: with 50 shared
        // already, the 51st pushes out the oldest.
        _accounts.KeepLast(caller.user, "shared maps", mostSharedMaps, mostOfSharedMaps);
        return Value_(number);
    });
    Add("api/MapCache/Load", Proof::Owner, [this](const Caller& caller) {
        const auto number = caller.Number<int64_t>("itemId");
        // Looks among the maps of all players, as most who load one play on somebody else's. An
        // empty text is answered like a missing map.
        const auto map = _accounts.ReadOfAnybody("shared maps", number);
        if (!map || map->empty()) throw Refusal{ErrorCode::ItemNotExist};
        _accounts.Renew("shared maps", number);  // somebody plays on it
        return *map;
    });
    Add("api/MapCache/Clear", Proof::Token, [this](const Caller& caller) {
        // A map of somebody else is answered just like one that doesn't exist.
        const auto number = caller.Number<int64_t>("mapId");
        // Only the caller's own: others play on theirs.
        if (!_accounts.Read(caller.user, "shared maps", number)) throw Refusal{ErrorCode::ItemNotExist};
        _accounts.Clear(caller.user, "shared maps", number);
        return Done();
    });
}
