/*
 * Sends the game's own forms over HTTP to services running in this process, and asks them for what
 * they have kept. The fixture puts its own transport under the game's API, so a call such as
 * UserAPI::SetName goes through Send and leaves its reply in answer. IsKept looks at that reply
 * first and then reads the record back by a form of its own. The second test goes round the API
 * with handwritten forms, to see that bad ones are refused and change nothing.
 */
#include <gmock/gmock.h>

#include "BlueprintController.h"
#include "Dal/DAL/Api/AccountAPI.h"
#include "Dal/DAL/Api/ArmorsAPI.h"
#include "Dal/DAL/Api/BattleRoyaleAPI.h"
#include "Dal/DAL/Api/ConsumableAPI.h"
#include "Dal/DAL/Api/EmotionsAPI.h"
#include "Dal/DAL/Api/GameServiceAPI.h"
#include "Dal/DAL/Api/ItemsAPI.h"
#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Dal/DAL/Api/ProgressAPI.h"
#include "Dal/DAL/Api/PurchaseAPI.h"
#include "Dal/DAL/Api/ShardsAPI.h"
#include "Dal/DAL/Api/SkinsAPI.h"
#include "Dal/DAL/Api/StatisticsAPI.h"
#include "Dal/DAL/Api/UpgradesAPI.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Dal/DAL/Api/WeaponsAPI.h"
#include "Dal/DAL/Transport/WebController.h"
#include "Engine/Data/Json.h"
#include "Engine/Network/Http.h"
#include "GameWorld.h"
#include "ServicesProgram.h"
#include "Tools/Panels/PanelTables.h"

using namespace DAL::Legacy;
using namespace Marrow::Legacy;
using Skins::SkinType;

// The game's own forms, and the running services that keep what they bring.
struct KeptForms : LoggedInWorld {
    ServicesProgram services;
    std::string answer;  // to the last form
    // One fixed time for the records, so that a date can be compared as text with what was sent.
    const DateTime noon = GetServerDateTime::dtm;

    KeptForms() {
        LoadPanelTables();
        SignInNowhere();
        // Certificate, host and transport have to be in place before Authorization, which is the
        // first form to go out.
        Http::TrustCertificates(services.Certificate());
        DAL::Settings::SetWebHost(services.root);
        DAL::Settings::UseCustomTransport = true;
        // Both ways out of the game get the same function. It waits for the reply and hands it
        // over before it returns, so a test can look at answer right after an API call. It holds
        // this fixture's address, and so serves only while the fixture lives.
        DAL::Settings::DataTaskToWorker = DAL::WebController::ExternalRequestToServer =
            [this](const DAL::DataTransportTask& task, const DAL::TextCallback& take, const auto&) {
                answer = Send(task.Address, task.Parameters);
                take(answer);
            };
        DAL::Common::AccountAPI::Authorization();
    }
    // Runs the game's frames until the reply is there. A request that doesn't finish fails the
    // test but doesn't stop it.
    static std::string Send(const std::string& address, const HttpRequest::Fields& form) {
        const Http::Request request = Http::Post(address, form);
        EXPECT_TRUE(RunUntil([&] { return request->IsDone(); }));
        return request->Body();
    }
    // The form is a copy, so the token is added without touching the caller's. It leaves answer
    // alone, for that belongs to the forms the game sends.
    std::string Ask(const std::string& route, HttpRequest::Fields form = {}) const {
        form.emplace_back("token", DAL::Settings::Token);
        return Send(services.root + route, form);
    }
    // What was sent last is taken, and comes back on that route.
    void IsKept(const std::string& route, const std::string& text, const HttpRequest::Fields& form = {}) const {
        EXPECT_THAT(answer, testing::HasSubstr("\"Error\":0")) << route;
        EXPECT_THAT(Ask(route, form), testing::HasSubstr(text)) << route;
    }
    // The constraint keeps plain strings on the overload above. A record is searched for exactly
    // as Json::Write puts it, so the services must give back its fields in the same order and
    // form, those left at their defaults included.
    template <class T>
        requires requires { typename T::Described; }
    void IsKept(const std::string& route, const T& record) const {
        IsKept(route, Json::Write(record));
    }
};

TEST_F(KeptForms, ComeBackAsTheGameHasSentThem) {
    const std::string old = "api/Legacy/", profile = UserAPI::Numbers.get;
    using Field = UserAPI::FieldType;
    // The profile comes back whole, so the text names the field; a 7 kept in the wrong one doesn't
    // pass.
    const std::pair<Field, const char*> numbers[] = {{Field::Rate, "\"Rate\":7"}, {Field::Coins, "\"Coins\":7"},
        {Field::Energy, "\"Energy\":7"}, {Field::Keys, "\"Keys\":7"}, {Field::TrainingState, "\"TrainingState\":7"},
        {Field::Level, "\"Level\":7"}, {Field::AnalyticsTutorial, ""}, {Field::Score, "\"Score\":7"}};
    for (const auto& [field, text] : numbers) {
        UserAPI::SetNumField(7, field);
        IsKept(profile, text);
    }
    UserAPI::SetName("Juniper");
    IsKept(profile, "\"Name\":\"Juniper\"");

    const Weapons::UserWeapon gun{{12}, 3};
    WeaponsAPI::SetGroup({gun});
    IsKept(WeaponsAPI::All.get, gun);
    const Weapons::UserWeaponUsed guns{.PistolId = 12};
    WeaponsAPI::SetUsed(guns);
    IsKept(WeaponsAPI::InUse.get, guns);
    const Armors::UserArmor vest{{5}, 2};
    ArmorsAPI::SetGroup({vest});
    IsKept(ArmorsAPI::All.get, vest);
    const Armors::UserArmorUsed armor{.BodyId = 5};
    ArmorsAPI::SetUsed(armor);
    IsKept(ArmorsAPI::Worn.get, armor);
    const Consumables::UserConsumable medkits{{2}, {}, 0, 4};
    ConsumableAPI::SetGroup({medkits});
    IsKept(ConsumableAPI::All.get, medkits);
    const Weapons::UserConsumableUsed consumables{.MedkitId = 2};
    ConsumableAPI::SetUsed(consumables);
    IsKept(ConsumableAPI::InUse.get, consumables);
    EmotionsAPI::SetGroup({12});
    // Only 12 was sent here, but the list comes back with a 3 before it.
    IsKept(EmotionsAPI::All.get, "[3,12]");
    SkinsAPI::SetSimpleGroup({{{9}}});
    IsKept(SkinsAPI::Simple.get, Skins::UserSkin{{9}});
    const Skins::UserSkinCustom painted{{{2}}, "picture"};
    SkinsAPI::SetCustomGroup({painted});
    IsKept(SkinsAPI::Custom.get, painted);
    SkinsAPI::SetSuitesGroup({{{{3}}}});
    IsKept(SkinsAPI::Suites.get, Skins::UserSuite{{{3}}});
    // The kind of skin travels as a number: Custom is 2 here, and Simple is 1 at the end of this
    // test.
    SkinsAPI::SetUsed({2, SkinType::Custom});
    IsKept(SkinsAPI::Worn.get, "\"SkinId\":2,\"Type\":2");
    const Shards::ShardInfo shard(1, 12, 40);
    ShardsAPI::SetGroup({shard});
    IsKept(ShardsAPI::All.get, shard);

    const Upgrades::UpgradeInfo first{{1}, 2, noon, 3, true}, second{{2}, 2, noon, 3, false};
    UpgradesAPI::SetGroup({first});
    IsKept(old + "Upgrades/Get/All", first);
    // A single upgrade has no reading route of its own here; it must turn up in the list of all.
    UpgradesAPI::SetAlone(second);
    IsKept(old + "Upgrades/Get/All", second);
    UpgradesAPI::SetPoints(7);
    IsKept(UpgradesAPI::Points.get, "\"Value\":7");
    const TryItemInfo tried{{4}, 1, noon};
    TryItemAPI::SetGroup({tried});
    IsKept(old + "TryItems/Get/All", tried);
    const ItemSales::ItemSaleInfo sale{{4}, 50, 1, false, noon};
    ItemSalesAPI::SetGroup({sale});
    IsKept(old + "itenSales/Get/All", sale);
    const ChatItems::ChatItemsInfo colors{{1, 2}, 2};
    ChatItemsAPI::Set(colors);
    IsKept(old + "ChatItems/Get", colors);

    BlueprintController::Instance().SaveData();
    // This is JSON in a string that lies in the string of another JSON, so the quotes are escaped
    // once outside and once more inside. The expected text is raw, as it comes over the wire.
    IsKept(BattleRoyaleAPI::Data.get, R"({\"data\":\"{\\\"c\\\":1.0,\\\"i\\\":[{)");
    BattleRoyaleAPI::SetTags(7);
    IsKept(BattleRoyaleAPI::Tags.get, "\"Value\":7");
    BattleRoyaleAPI::SetRessurectInfo(2, noon);
    IsKept(old + "BattleRoyale/Ressurect/Get", BattleRoyaleAPI::RessurectInfo{2, noon});
    MapCraftAPI::SetModules(7);
    IsKept(MapCraftAPI::Modules.get, "\"Value\":7");
    MapCraftAPI::SetBlocks({{{17}, 40}});
    IsKept(MapCraftAPI::Blocks.get, MapCraft::UserCraftBlock{{17}, 40});
    MapCraftAPI::SaveMap("Shed", true, {});
    IsKept(MapCraftAPI::Map.get, "\"Name\":\"Shed\"");
    const auto shared = DAL::Common::MapCacheAPI::Save("loot", "Harbor");
    // The number of the kept item is known only from the result of Save, so the reading form is
    // built from it.
    IsKept("api/MapCache/Load", "\"Value\":\"loot\"", {{"itemId", std::to_string(*shared->Result()->Value)}});

    AchieveAPI::Set("idKill20_1");
    IsKept(AchieveAPI::Achievements.get, "\"idKill20_1\"");
    const BattleChests::BattleChestData chests{1, 2, 3, 4, noon, 1};
    BattleChestAPI::Set(chests);
    IsKept(old + "BattleChests/Get", chests);
    ChestAPI::SetHistoryGroup({{2, 50}});
    IsKept(old + "Chest/Items/Get/All", Chest::ChestHistoryRow{2, 50});
    const Offers::UserOffer offer{3, 1, noon, noon};
    OffersAPI::SetGroup({offer});
    IsKept(old + "Offers/Get", offer);
    const PromoGifts::PromoGiftsInfo gift{2, noon};
    PromoDailyGiftsAPI::Set(gift);
    IsKept(PromoDailyGiftsAPI::Position.get, gift);
    const SoftTask::MarathonInfo marathon{2, noon, {1}};
    SoftTaskAPI::SetMarathon(marathon);
    IsKept(SoftTaskAPI::Marathon.get, marathon);
    SoftTaskAPI::Set(2, noon);
    IsKept(old + "SoftTask/Get/Alone", SoftTask::SoftTaskInfo{2, noon});
    // The two ends of what may be sent: a date never set, and one ten million days on, which is
    // more than 27,000 years. Whatever Json::Write makes of them must come back unchanged.
    for (const DateTime& end : {DateTime(), noon + TimeSpan::FromDays(10'000'000)}) {
        VipAPI::Set({end});
        IsKept(old + "Vip/Get", Vip::VipInfo{end});
    }
    // Two of the three marks are true, and the record that comes back holds that 2.
    QuestsAPI::End(4, 90, {true, false, true});
    IsKept(QuestsAPI::Results.get, Marrow::Common::Quests::StatQuestInfo{4, 2});
    const Statistics::WinRate rate{1, 2, 3, 4};
    StatisticsAPI::SetBattleRate({}, rate);
    IsKept(StatisticsAPI::BattleRate.get, rate);
    const Statistics::BattleStatisticInfo battles{1, 2, 3, 4, 5};
    StatisticsAPI::SetBattleInfo(battles);
    IsKept(StatisticsAPI::Battles.get, battles);

    using DAL::Common::GameServiceAPI;
    GameServiceAPI::Unlock("idKill20");
    IsKept("api/GameService/Achievements", GameServiceAPI::Achievement{"idKill20", true});
    GameServiceAPI::SendScore("Arena", 40);
    // Scores are kept by table, so the reading form has to name the one that was sent.
    IsKept("api/GameService/Scores", "\"Points\":40", {{"table", "Arena"}});
    DAL::Common::PurchaseAPI::Buy("proof", "order", "gems_1", Marrow::Enums::PurchaseType::Simple, false);
    IsKept("api/Purchases/Get/All", "\"Name\":\"gems_1\"");

    // As others see him.
    const std::string himself = std::to_string(DAL::Settings::UserId());
    // He asks for himself as for a friend. The opening brace makes weapons and armor stand first
    // in the reply, and both are the records sent further up, as are the 5 wins and the skin 2 of
    // type 2; a change there has to be followed here.
    const std::string looks = "{\"WeaponUsed\":" + Json::Write(guns) + ",\"ArmorUsed\":" + Json::Write(armor);
    for (const char* const text : {looks.c_str(), "\"Wins\":5,\"SkinId\":2,\"SkinType\":2,"})
        IsKept("api/Friend/Get/Alone", text, {{"friendId", himself}});
    // Skin 0 changes nothing about what is worn: 2 of type 2 from above stays, while the gender is
    // taken. With skin 3 below, the worn one becomes 3 of type 1.
    DAL::Common::UserAPI::SetupProfile({"Anna", 0, SkinType::Simple, 2});
    IsKept(profile, "\"Gender\":2");
    IsKept(SkinsAPI::Worn.get, "\"SkinId\":2,\"Type\":2");
    DAL::Common::UserAPI::SetupProfile({"Anna", 3, SkinType::Simple, 2});
    IsKept(SkinsAPI::Worn.get, "\"SkinId\":3,\"Type\":1");
}

// Nonsense is whatever they couldn't give back as the game needs it.
TEST_F(KeptForms, AreReplacedByNoNonsense) {
    const std::string old = "api/Legacy/";
    const auto data = [](const std::string& text) { return HttpRequest::Fields{{"data", text}}; };
    // Most routes take their record as the Value of an object in the field data; the group of
    // weapons comes with Items instead, so it uses data alone.
    const auto value = [&](const std::string& text) { return data("{\"Value\":" + text + "}"); };
    // The date is sent as a bare number. The honest one below is the greatest that is taken, for
    // the next number after it is already among the nonsense.
    const auto gift = [](const char* date) { return HttpRequest::Fields{{"index", "2"}, {"date", date}}; };
    // The honest form shows how much is still allowed. A null inside a record passes, as with
    // KillCounter, while a null for the whole record doesn't. A weapon with Id 0 is taken alone,
    // but beside one with Id 70000 the whole group is refused.
    const struct {
        std::string set, get;
        HttpRequest::Fields honest;
        std::vector<HttpRequest::Fields> nonsense;
    } routes[] = {
        {old + "BattleInfo/Set/Alone", old + "BattleInfo/Get/Alone", value(R"({"Wins":7,"KillCounter":null})"),
            {data("{}"), value("null"), value("[]"), value(R"({"Wins":"many"})")}},
        {old + "Armors/Used/Set", old + "Armors/Used/Get", value(R"({"BodyId":5})"), {data("{}"), value("null")}},
        {old + "BattleRoyale/Ressurect/Set", old + "BattleRoyale/Ressurect/Get", value(R"({"Amount":5,"Last":null})"),
            {data("{}"), value("null"), value(R"({"Last":"soon"})")}},
        {old + "Achieve/Set", "api/LegacyAchieve/Get", value("\"any text\""),
            {{}, data(""), data("{}"), data("[]"), value("{}"), value("5")}},
        {old + "BattleRoyale/Data/Set", old + "BattleRoyale/Data/Get", value(R"("{\\\"g\\\":[5]}")"),
            {data("{}"), value("\"\""), value("\"hotel\""), value("\"[5]\""), value(R"("{\"g\":[5]}")")}},
        {old + "Weapons/Set/Group", old + "Weapons/Get/All", data(R"({"Items":[{"Id":0,"Level":4}]})"),
            {{}, data(R"({"Items":[null]})"), data(R"({"Items":[{"Id":0},{"Id":70000}]})")}},
        {"api/User/Setup", "api/UserData/Profile/Get", value(R"({"Name":"Anna"})"),
            {data("{}"), value("null"), value(R"({"Name":"Anna[x]","Gender":2})")}},
        {"api/UserData/Name/Set", "api/UserData/Profile/Get", {{"val", "Juniper"}}, {{}, {{"val", ""}}}},
        {old + "PromoDailyGifts/Set", old + "PromoDailyGifts/Get", gift("3155378975999999999"),
            {{}, gift(""), gift("-1"), gift("3155378976000000000"), gift("9223372036854775807")}},
    };
    for (const auto& [set, get, honest, nonsense] : routes) {
        EXPECT_EQ(Ask(set, honest), R"({"Error":0})") << set;
        // Read after the honest form, so that there is something to lose. Each refusal is followed
        // by another reading, and the whole reply must be the same, not just a part of it; a form
        // that is refused but half stored would show here.
        const std::string kept = Ask(get);
        for (const HttpRequest::Fields& form : nonsense) {
            // The form is printed with the route, since one route tries several.
            EXPECT_EQ(Ask(set, form), R"({"Error":6110})") << set << " " << Http::EncodeForm(form);
            EXPECT_EQ(Ask(get), kept) << set << " " << Http::EncodeForm(form);
        }
    }
}
