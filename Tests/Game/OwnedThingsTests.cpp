/*
 * Checks that a player keeps what he owns or was shown while requests fail and the game or the
 * services are killed. Owned() turns the account into a map of names and numbers, and Difference
 * tells how two such maps differ. The larger tests take one before the break, restart the game
 * with KillGame, MendAll and EnterGarage, and wait until the new one agrees. FindItems has to run
 * first, since Owned() asks only about the items in that list. The later tests each play one case
 * through, such as older services, a second sign-in or blueprints that can't be read.
 */
#include <gmock/gmock.h>

#include "AccountController.h"
#include "AddToPlayer.h"
#include "ArmorController.h"
#include "Battle.h"
#include "BlueprintController.h"
#include "BlueprintPack.h"
#include "Dal/DAL/Api/BattleRoyaleAPI.h"
#include "Dal/DAL/Api/ConsumableAPI.h"
#include "Dal/DAL/Api/MapCraftAPI.h"
#include "Dal/DAL/Api/ShardsAPI.h"
#include "Dal/DAL/Api/UpgradesAPI.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/TextInput.h"
#include "Engine/Maths/Random.h"
#include "Engine/Routines/LastingWork.h"
#include "ExpController.h"
#include "GameMode.h"
#include "ItemKind.h"
#include "ItemLoader.h"
#include "Lumo.Client.Mediator/SessionApi.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "Messages.h"
#include "ObjectTrees.h"
#include "PostponeController.h"
#include "PrizeManager.h"
#include "PrizeType.h"
#include "QbrEnterName.h"
#include "SaveNotice.h"
#include "ShardsData.h"
#include "ShopPurchaseManager.h"
#include "StartedGame.h"
#include "Tests/PaintedSkins.h"
#include "TransferController.h"
#include "UserArmors.h"
#include "UserData.h"
#include "UserEmotions.h"
#include "UserSkins.h"
#include "UserSkinsCustom.h"
#include "UserSuits.h"
#include "UserWeapons.h"
#include "WeaponData.h"

// Returns an empty text when both are equal. A changed number is told once, with the number he was
// shown: KEY 3 against KEY 2 gives "KEY 3 is lost. ", and "is new" is left for names that he
// wasn't shown.
static std::string Difference(std::map<std::string, int> shown, std::map<std::string, int> real) {
    std::string all;
    for (const auto& [name, count] : shown)
        if (!real.contains(name) || real[name] != count) all += name + " " + std::to_string(count) + " is lost. ";
    for (const auto& [name, count] : real)
        if (!shown.contains(name)) all += name + " " + std::to_string(count) + " is new. ";
    return all;
}

// What a player owns, while requests fail and the game and the services are killed.
struct Owner : StartedGame {
    // Empty until FindItems has run. Before that Owned() has only the currencies and the
    // blueprints.
    std::vector<std::string> items;

    Owner() { Options::Read({"--set", "GameServicesOpen=0"}); }  // achievements are paid at any moment

    // One item can have several entries, told apart by words before its name, so that its level,
    // its shards and whether it is worn are compared one by one. Currencies are always entered,
    // even at 0.
    std::map<std::string, int> Owned() const {
        using enum CurrencyType;
        std::map<std::string, int> all;
        for (const CurrencyType type : {COINS, ENERGY, KEY, EXPERIENCE, BUILD_MODULES, ROYALE_TAGS, UPGRADE_POINTS})
            all[PrintMember(int(type), MembersOf(type))] = Currency::Get(type)->GetUserBalance();
        for (const std::string& item : items) {
            const ItemKind& kind = ItemKind::OfItem(item);
            if (PrizeManager::CheckWeHaveThis(kind.type, item)) all[item] = kind.level ? kind.level(item) : 0;
            // For things that are counted, the number takes the place of the level under the
            // item's own name and the level gets its own entry. Five pieces of level 2 give 5 for
            // the item and 2 for "level of" it.
            if (kind.amount && kind.amount(item)) {
                all[item] = kind.amount(item);
                all["level of " + item] = kind.level ? kind.level(item) : 0;
            }
            if (kind.isWorn && kind.isWorn(item)) all["wears " + item]++;
            if (const int shards = ShardsData::GetAmount(item)) all["shards of " + item] = shards;
        }
        // Zeros are left out here as with the shards above, so an entry that is missing and one
        // that is 0 mean the same in a comparison.
        for (const BattleRoyale::Item& item : BlueprintController::Instance().MyItemsData()) {
            if (item.level) all["level of " + item.name] = item.level;
            if (item.prints) all["blueprints of " + item.name] = item.prints;
        }
        return all;
    }

    // An item that stands in several tables is taken once, at its first place. The order follows
    // the tables, so the same seed draws the same items again.
    void FindItems() {
        for (const ItemKind& kind : ItemKind::All())
            for (const ItemKind::Table& table : kind.tables)
                for (const std::string& item : GameData::Items(table.name))
                    if (!std::ranges::count(items, item)) items.push_back(item);
    }
    // The server takes no changes, and still says what it has.
    void RefuseWrites() const {
        using namespace DAL::Legacy;
        // Only the set routes fail. The get routes go on answering with the old state, which must
        // not replace what the game has and the server doesn't.
        for (const DAL::Routes& routes : {UserAPI::Numbers, WeaponsAPI::All, WeaponsAPI::InUse, ArmorsAPI::All,
                 ArmorsAPI::Worn, SkinsAPI::Simple, SkinsAPI::Custom, SkinsAPI::Suites, SkinsAPI::Worn,
                 ConsumableAPI::All, ConsumableAPI::InUse, EmotionsAPI::All, ShardsAPI::All, UpgradesAPI::Points,
                 BattleRoyaleAPI::Tags, BattleRoyaleAPI::Data, MapCraftAPI::Modules})
            Fault(std::string("500 ") + routes.set + " 1000000");
    }
    void MendAll() const {
        // The answer is awaited because a start before it could still meet the old faults.
        const Http::Request request = Http::Post(services.root + "control/clear", {});
        ASSERT_TRUE(RunUntil([&] { return request->IsDone(); }));
    }
};

// An evening with a bad connection: he is given things and buys things. On the next day he must have what he was shown.
struct OwnedThings : Owner, testing::WithParamInterface<int> {
    template <class T>
    static const T& Any(const std::vector<T>& all) {
        // The list must not be empty, and the index relies on Between leaving out its upper bound.
        // The result refers into the list: where the list is written out in the call, as for the
        // currencies below, it may be used only within that same statement.
        return all[size_t(Random::Between(0, int(all.size())))];
    }
    template <class T>
    static T& Any(std::vector<T>& all) {
        // Gives the element itself and not a copy, so that a caller can change it in place.
        return all[size_t(Random::Between(0, int(all.size())))];
    }
    void DoSomething() {
        using enum PrizeType;
        const std::string item = Any(items);
        const int amount = Random::Between(1, 30);
        BlueprintController& blueprints = BlueprintController::Instance();
        // The cases up to 8 are one action each; the higher numbers all put something on or take
        // it off.
        switch (Random::Between(0, 11)) {
            case 0:
                return PrizeManager::GetReward(
                    Any<PrizeType>({GOLD, GEM, KEY, BUILD_MODULE, ROYALE_TAG, UPGRADE_POINTS}), "", amount,
                    CurrencyLogCategory::CHEST);
            case 1:
                return PrizeManager::GetReward(PrizeManager::GetItemType(item), item, 1, CurrencyLogCategory::CHEST);
            case 2:
                return PrizeManager::GetReward(SHARD, item, amount, CurrencyLogCategory::CHEST);
            case 3:
                // Whether the upgrade succeeds doesn't matter. The test compares with what Owned()
                // shows at the end, not with what was tried.
                return void(AddToPlayer::UpgradeItemNow(item));
            case 4:
                return AddToPlayer::AddScore(amount);
            case 5:
                // Both are drawn independently, so the same blueprint may come twice in one
                // reward.
                return blueprints.ApplyReward({&Any(blueprints.MyItemsData()), &Any(blueprints.MyItemsData())});
            case 6:
                return void(Any(blueprints.MyItemsData()).Upgrade());
            case 7:
                return blueprints.AddGunSet(amount);
            case 8:
                ShopPurchaseManager::Buy(Price::GetPrice(amount, Currency::Coins), CurrencyLogCategory::BUY_GOODS,
                    Prize{PrizeManager::GetItemType(item), item});
                break;
            default:
                PutOnSomething();
        }
    }
    // Or takes it off.
    void PutOnSomething() const {
        std::vector<std::string> his = items;
        // Only things that can be worn and that he has are left. Counted things need an amount
        // above 0, the others are asked for through PrizeManager.
        std::erase_if(his, [](const std::string& item) {
            const ItemKind& kind = ItemKind::OfItem(item);
            return !kind.wear ||
                !(kind.amount ? kind.amount(item) > 0 : PrizeManager::CheckWeHaveThis(kind.type, item));
        });
        if (his.empty()) return;
        const std::string& item = Any(his);
        const ItemKind& kind = ItemKind::OfItem(item);
        // What is worn and has a takeOff is taken off. What is worn but can't be taken off is put
        // on again, which must do no harm either.
        if (kind.takeOff && kind.isWorn(item)) kind.takeOff(item);
        else kind.wear(item);
    }
    void DisturbSomething() {
        switch (Random::Between(0, 10)) {
            case 0:
                // The game runs on without services for up to 20 of its seconds, so changes pile
                // up that have to be sent when they are back.
                services.Kill();
                Run(Random::Between(0.f, 20.f));
                services.Start();
                break;
            case 1:
                Fault("1000 *");
                break;
            case 2:
                // Unlike the short faults below, this one lasts for practically the whole evening,
                // so nothing he does after it reaches the server through these routes before
                // MendAll.
                RefuseWrites();
                break;
            default:
                Fault(Any<std::string>({"500", "blank", "cut", "nonsense", "404"}) + " * " +
                    std::to_string(Random::Between(1, 9)));
        }
    }
};

TEST_P(OwnedThings, AreStillThereTheNextDay) {
    // The seed repeats his choices and the faults. The moments at which the services answer are
    // not repeated, since they run in real time beside the game.
    Random::Seed(uint64_t(GetParam()));
    EnterGarage();
    FindItems();
    for (int i = 0; i < 150; i++) {
        DoSomething();
        // Strikes at 5, 15 and so on up to 145, which makes 15 disturbances in 150 actions.
        if (i % 10 == 5) DisturbSomething();
        for (int frame = Random::Between(0, 30); frame > 0; frame--) {
            // Each frame is 0.05 seconds for the game but little more than 0.0002 in reality.
            // Without the sleep the game's waiting times would run out before the services had a
            // chance to answer.
            std::this_thread::sleep_for(std::chrono::microseconds(200));
            Frame::Run(0.05);
        }
    }
    RunUntil([] { return !ServerCopy::IsAnyMissing(); });  // what he was given while that was so comes with it
    RunFrames(2);
    const auto shown = Owned();

    // The odd evenings end in an orderly way with changes still unsent, the even ones break off.
    // Either way the rest has to be found on this machine.
    if (GetParam() % 2) TransferController::StopTransfer();  // he leaves in the middle of it
    else KillGame();
    MendAll();
    for (int i = 0; i < 2; i++) DisturbSomething();  // the connection is no better
    // On these evenings the server can't take the changes on the next day either, so what he sees
    // has to come from what the game has kept.
    if (GetParam() % 3 == 0) RefuseWrites();
    EnterGarage();
    // The result is not checked here: when the time runs out, Difference below says what is
    // missing instead of only that something is.
    RunUntil([&] { return Owned() == shown; });
    EXPECT_EQ(Difference(shown, Owned()), "");
}
// The seeds are 1 to 6. They cover each pairing of the two choices above: 3 stops in order and has
// its writes refused, 6 is killed and refused, 1 and 5 only stop, 2 and 4 are only killed.
INSTANTIATE_TEST_SUITE_P(Evenings, OwnedThings, testing::Range(1, 7));

// One item of each kind and one upgrade of each, while now this and now that goes wrong. On the next start the whole
// account is as it was before, or as he saw it afterwards.
TEST_F(Owner, HasTheMoneyOrTheGoodsWhereverAPurchaseIsCutOff) {
    EnterGarage();
    FindItems();
    AddToPlayer::AddCoins(20000);
    AddToPlayer::AddEnergy(2000);
    AddToPlayer::AddRoyaleTags(2000);
    // Changes wait in two places: some are postponed and some already stand in the queue for
    // sending. Only when both are empty does the server have everything.
    const auto isAllSent = [] {
        return TransferController::Instance().Waiting().empty() && !PostponeController::NeedUpdate();
    };
    // Nothing may be under way when the purchases begin, or the faults below would strike the
    // money given here and not the purchase.
    ASSERT_TRUE(RunUntil(isAllSent));
    // Returns as soon as the services have been asked once more than at the call. The game can
    // then be killed between a request and the rest of the work.
    const auto isSent = [this] {
        const size_t before = services.Asked().size();
        RunUntil([&] { return services.Asked().size() > before; });
    };
    // Returns a step and does nothing yet: the fault is set only when the step is run, after the
    // purchase.
    const auto fail = [this](const char* fault) { return [=, this] { Fault(fault); }; };
    const auto wait = [] { RunFrames(20); };
    const auto kill = [this] { services.Kill(); };
    const auto start = [this] { services.Start(); };
    const auto loseNetwork = [] { Options::Read({"--set", "Network=0"}); };
    const auto findNetwork = [] { Options::Read({"--set", "Network=-1"}); };
    // A point at which the purchase is cut off. The steps run in their order between the purchase
    // and the killing of the game.
    struct Moment {
        const char* name;
        std::vector<std::function<void()>> steps;
        // True only for the kill right after the purchase, before a frame could write anything to
        // the disk. Then the old state is as good as the new one.
        bool maySaveNothing = false;
    };
    const Moment moments[] = {
        {"at once", {}, true},
        {"the disk has it", {[] { RunFrames(3); }}},
        {"the first half is sent", {isSent}},
        {"the server refuses it", {fail("500 * 3"), wait}},
        {"the answer makes no sense", {fail("nonsense * 2"), isSent}},
        {"the answer is late", {fail("delay * 1 0.2"), isSent}},
        {"the services die", {kill, wait, start}},
        {"the network is gone", {loseNetwork, wait, findNetwork}},
        {"all is sent", {[&] { RunUntil(isAllSent); }}},
    };
    // Counts on through all the checks, so each purchase meets the next moment. There are nine, so
    // the tenth check begins again with "at once".
    size_t next = 0;
    const auto check = [&](const std::string& what, const std::function<bool()>& buy) {
        const Moment& moment = moments[next++ % std::size(moments)];
        SCOPED_TRACE(what + ", " + moment.name);
        UserData::Level = 30;
        const auto before = Owned();
        ASSERT_TRUE(buy());
        const auto bought = Owned();
        // A purchase that changed nothing would pass the comparison after the restart without
        // proving anything.
        EXPECT_NE(before, bought);
        for (const auto& step : moment.steps) step();
        KillGame();
        MendAll();
        EnterGarage();
        // Accepts the state after the purchase or, where allowed, the one before it, and nothing
        // between. Were the coins gone and the goods missing, the account would equal neither, and
        // the wait would end in the check below.
        RunUntil([&] { return Owned() == bought || (moment.maySaveNothing && Owned() == before); });
        if (!moment.maySaveNothing || Owned() != before) EXPECT_EQ(Difference(bought, Owned()), "");
    };
    for (const std::string& category : ItemLoader::Categories()) {
        std::set<PrizeType> kinds;
        for (const ShopItem& item : ItemLoader::GetItemList(category)) {
            // The order of the two conditions matters: an owned item is passed over before its
            // kind is entered, so the next item of that kind still gets its turn.
            if ((item.IsOwned() && !item.Kind().amount) || !kinds.insert(item.Type).second) continue;
            check(item.ItemId, [&] {
                if (item.Type == PrizeType::BR_PRINT_PACK) return bool(BlueprintPack(item.ItemId).Buy());
                // For kinds that can be owned the second purchase has to fail, or he would pay
                // twice. For the others it isn't tried at all.
                if (!item.Buy() || (item.Kind().isOwned && item.Buy())) return false;  // the button was pressed twice
                // Counted things are also put to use, so that the check covers what he carries and
                // not only how many he has.
                if (item.Kind().amount) item.Kind().wear(item.ItemId);
                return true;
            });
            if (item.Kind().upgrade)
                check("an upgrade of " + item.ItemId, [&] { return (item.IsOwned() || item.Buy()) && item.Upgrade(); });
        }
    }
    check("an upgrade of what everybody has", [] { return ShopItem(PrizeType::ARMOR, "Body_Simple").Upgrade(); });
    // More than 12 checks over nine moments mean that each moment has come up at least once.
    EXPECT_GT(next, 12u);
}

// They know neither the gestures, nor the points, nor what is carried.
TEST_F(Owner, PlaysOnAtServicesThatAreOlderThanHisGame) {
    using namespace DAL::Legacy;
    for (const DAL::Routes& routes : {EmotionsAPI::All, UpgradesAPI::Points, ConsumableAPI::InUse})
        for (const char* const route : {routes.get, routes.set}) Fault(std::string("older ") + route + " 1000000");
    EnterGarage();
    EXPECT_FALSE(ServerCopy::IsAnyMissing()) << "nothing would be sold";
    const int before = UserData::Coins;
    const auto isAllSent = [] { return PostponeController::IsAllSent(); };
    // The coins and the gesture may travel together, and these services can't take the gesture.
    // The coins have to arrive all the same, and below once more in the other order.
    AddToPlayer::AddCoins(7);
    UserEmotions::Instance().AddEmotion("Emotion12");  // belong together
    ASSERT_TRUE(RunUntil(isAllSent));
    UserEmotions::Instance().AddEmotion("Emotion7");
    AddToPlayer::AddCoins(7);
    ASSERT_TRUE(RunUntil(isAllSent)) << "what they can't take is dropped";
    const Prize emote{.type = PrizeType::EMOTION, .prizeId = "Emotion10"};
    EXPECT_FALSE(ShopPurchaseManager::Buy(Price::GetPrice(5, Currency::Coins), CurrencyLogCategory::DAILY_GIFT, emote))
        << "he would pay for what he loses";
    KillGame();
    EnterGarage();
    // 14 is twice 7: both gifts of coins have arrived, and the refused purchase has cost nothing.
    EXPECT_EQ(UserData::Coins, before + 14);
    TakeErrors();  // one for each that is dropped
}

TEST_F(Owner, KeepsWhatHeIsGivenWhileTheServerCantSayWhatHeHas) {
    // The profile and the weapons can't be read, so the game doesn't know what he has and has to
    // keep the gifts apart until it does.
    Fault("500 api/UserData/Profile/Get 1000000");
    Fault(std::string("500 ") + DAL::Legacy::WeaponsAPI::All.get + " 1000000");
    EnterGarage();
    RunFrames(1);
    const auto isShown = [](const std::string& text) {
        return std::ranges::any_of(Scenes::FindAll<Label>(), [&](const auto& label) { return label->Text() == text; });
    };
    EXPECT_TRUE(isShown("loading"));
    AddToPlayer::AddCoins(7);
    AddToPlayer::AddWeapon("Weapon_50");
    RunFrames(2);
    KillGame();
    MendAll();
    EnterGarage();
    // 57 is the 50 coins of a new account and the 7 that he was given meanwhile.
    ASSERT_TRUE(RunUntil([&] { return isShown("57"); }));
    EXPECT_TRUE(UserWeapons::Has("Weapon_50"));
    // Another start shows whether the gift is added again: that would make 64.
    KillGame();
    EnterGarage();
    RunFrames(2);
    EXPECT_EQ(UserData::Coins, 57) << "once is enough";
}

// Painted while the services are away, and worn under a suit.
TEST_F(Owner, LosesNoSkinThatHeHasPainted) {
    const std::string painted = PaintedSkins().at(0);
    const auto isWorn = [&] { return UserSkins::GetUglyNameCurrentSkin() == painted; };
    EnterGarage();
    // The services go before the skin is added, so only this machine can have it when the game is
    // killed.
    services.Kill();
    UserSkinsCustom::AddSkin("CustomSkin2", painted);
    UserSkinsCustom::Equip("CustomSkin2");
    RunFrames(3);
    KillGame();
    services.Start();
    EnterGarage();
    EXPECT_TRUE(RunUntil(isWorn));
    EXPECT_TRUE(RunUntil([] { return TransferController::Instance().Waiting().empty(); })) << "the services have it";
    PrizeManager::GetReward(PrizeType::SUIT, "Suits2", 1, CurrencyLogCategory::CHEST);
    // The suit covers the skin. After the restart both have to be there: the suit put on, and the
    // painted skin still chosen beneath it.
    ItemKind::Of(PrizeType::SUIT).wear("Suits2");
    RunFrames(3);
    KillGame();
    EnterGarage();
    EXPECT_TRUE(RunUntil([&] { return isWorn() && !UserSuits::Instance().IsDefaultSuit(); }));
}

TEST_F(Owner, ReadsWhetherTheServicesHaveWhatHeSaves) {
    EnterGarage();
    std::string told;
    Messages::onShow.Add([&](const std::string& text, float) { told = text; });
    const std::string route = UserSkinsCustom::Server.set;
    const std::string painted = PaintedSkins().at(0), tooBig(150'000, 'A');
    // Three saves and what he reads of each: one that is taken, one of 150,000 letters that is
    // refused, and one whose answer never comes through. An empty fault sets none.
    for (const auto& [skin, fault, text] :
        {std::tuple(painted, "", "0048"), {tooBig, "", "notice.refused"}, {painted, "cut ", "notice.unsent"}}) {
        if (*fault) Fault(fault + route + " 1000");
        told.clear();
        UserSkinsCustom::AddSkin("CustomSkin2", skin);
        SaveNotice::ShowSoon(route, &UserSkinsCustom::AreSent);
        for (int i = 0; i < 5000 && told.empty(); i++) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            // With a fault the game's clock runs some 50 times faster than the sleep, so that its
            // waiting comes to an end soon. Without one it keeps about the same pace.
            Frame::Run(*fault ? 0.05 : 0.001);  // the services have the time that they need
        }
        EXPECT_EQ(told, Localization::Text(text));
    }
}

TEST_F(Owner, SeesWhatIsLeftWhenAnotherGameHasChangedTheAccount) {
    EnterGarage();
    Scenes::FindFirst<TextInput>()->SetValue("Anna");
    Scenes::FindFirst<QbrEnterName>()->OnChangeNameClick();
    RunFrames(2);
    ASSERT_TRUE(RunUntil(&PostponeController::IsAllSent));
    const auto shown = [](const char* name, const char* below) {
        return ObjectTrees::FindTransform(Scenes::Find(name), below)->Get<Label>()->Text();
    };
    AddToPlayer::AddCoins(70);
    MenuEvents::OpenMenuEvent(MenuType::Friends);
    AddToPlayer::AddScore(2);
    ExpController::Instance->RefreshLevel();
    // What has not been sent yet now counts as made under a sign-in that is no longer valid, so it
    // has to be refused. The display still shows 50 + 70 = 120 at this point.
    PostponeController::SetMadeUnder("an earlier sign-in");
    EXPECT_EQ(shown("coins", "balance"), "120");
    EXPECT_TRUE(ExpController::IsLevelUpWaiting());
    ASSERT_TRUE(RunUntil([] { return !PostponeController::Refused().empty(); }));
    // The refusal comes first and the account is read again after it. Only then do the coins, the
    // label and the level have to be back at what the server has.
    ASSERT_TRUE(RunUntil([] { return !ServerCopy::IsAnyMissing(); }));
    Run(3);
    EXPECT_EQ(UserData::Coins, 50);
    EXPECT_EQ(shown("coins", "balance"), "50");
    EXPECT_EQ(shown("main", "way"), "0/2");
    EXPECT_FALSE(ExpController::IsLevelUpWaiting()) << "he would be paid for a level that he hasn't reached";
}

TEST_F(Owner, SignsInAnewUnlessAnotherGameHasTheAccount) {
    Options::Read({"--set", "ReachabilityHost=localhost"});
    EnterGarage();
    const auto isKnown = [](int coins) { return "\"Coins\":" + std::to_string(coins) + ","; };
    const auto askServer = [this](const std::string& token) {
        const Http::Request profile = Http::Post(services.root + "api/UserData/Profile/Get", {{"token", token}});
        RunUntil([&] { return profile->IsDone(); });
        return profile->Body();
    };
    // Remembered to see later that the game really has signed in again.
    const std::string token = DAL::Settings::Token;
    // The fault strikes the saving of the coins. The change must survive the new sign-in and
    // arrive once, which makes 50 + 5 = 55.
    Fault(std::string("1000 ") + DAL::Legacy::UserAPI::Numbers.set);
    AddToPlayer::AddCoins(5);
    EXPECT_TRUE(ShopPurchaseManager::MaySell());
    // Selling stops while the game doesn't know whose account it is, and starts again when nothing
    // waits any more.
    EXPECT_TRUE(RunUntil([] { return !ShopPurchaseManager::MaySell(); }))
        << "he would lose it if another game had the account";
    ASSERT_TRUE(RunUntil([] { return TransferController::Instance().Waiting().empty(); }));
    EXPECT_TRUE(ShopPurchaseManager::MaySell());
    EXPECT_NE(DAL::Settings::Token, token);
    EXPECT_THAT(askServer(DAL::Settings::Token), testing::HasSubstr(isKnown(55)));

    using namespace Lumo::Client::Mediator;
    // The connection for notices has to stand before the one below is sent, or the game wouldn't
    // receive it.
    ASSERT_TRUE(RunUntil([] { return SessionApi::CurrentConnectStatus() == ConnectStatus::ReceivingMessages; }));
    const std::string id = DAL::Settings::AccountId();
    const std::string login = R"({"DeviceUid":")" + id + R"(","AccountUid":")" + id + R"("})";
    const Http::Request other =
        Http::Post(services.root + "api/Account/Authorization", {{"data", login}}, {}, DAL::Settings::SignInNotes);
    const Http::Request notice = Http::Post(services.root + "control/frame", {{"hex", "000301"}});
    ASSERT_TRUE(RunUntil([&] { return other->IsDone() && notice->IsDone(); }));
    std::this_thread::sleep_for(std::chrono::milliseconds(200));  // the game's time runs faster than the notice
    // The notice has to work although no game time passes.
    Time::SetScale(0);                                            // a battle is paused
    // These 5 coins come after the other game has signed in and must not reach the server: it
    // stays at 55 and doesn't go to 60.
    AddToPlayer::AddCoins(5);
    ASSERT_TRUE(Arrives("KickScene"));
    Time::SetScale(1);
    EXPECT_EQ(Scenes::Find("text")->Get<Label>()->Text(), Localization::Text("kick.elsewhere"));
    // A minute of game time in which the change could still be sent, if the game went on trying.
    Run(60);
    Json entry;
    ASSERT_TRUE(Json::Parse(other->Body(), entry));
    EXPECT_THAT(askServer(entry["Token"].Text()), testing::HasSubstr(isKnown(55)))
        << "only the other game changes anything now";
    // Stands for a list that the other game has written. Stopping the transfer here must not write
    // its own over it.
    StoredSettings::Account().Set("TaskList", "of the other game");
    TransferController::StopTransfer();
    EXPECT_EQ(StoredSettings::Account().Get("TaskList", ""), "of the other game") << "it may have the same folder";
    Options::Read({"--set", "ReachabilityHost="});
}

TEST_F(Owner, LeavesNoBlueprintsToWhoeverSignsInNext) {
    EnterGarage();
    const auto isSent = [] { return TransferController::Instance().Waiting().empty(); };
    const auto blueprints = [] { return BlueprintController::Instance().Find("BR_Weapon_11")->prints; };
    BlueprintController::Instance().ApplyReward({BlueprintController::Instance().Find("BR_Weapon_11")});
    BlueprintController::Instance().AddGunSet(3);
    ASSERT_TRUE(RunUntil(isSent));
    EXPECT_EQ(blueprints(), 2);
    const int64_t first = DAL::Settings::UserId();
    // The answer for the first player is held back for two seconds, so that it comes when the
    // second has signed in. It must not be taken for his.
    Fault(std::string("delay ") + DAL::Legacy::BattleRoyaleAPI::Data.get + " 1 2");
    LastingWork::Start(BlueprintController::LoadData());  // its answer comes when he is gone
    RunFrames(2);
    AccountController::BeginAnew();
    EnterGarage();
    ASSERT_NE(DAL::Settings::UserId(), first);
    ASSERT_TRUE(RunUntil([] { return !ServerCopy::IsAnyMissing(); }));
    // Real time is slept through here, as the delay is the services' and not the game's. An
    // earlier check would pass before the late answer had come.
    std::this_thread::sleep_for(std::chrono::seconds(2));
    RunFrames(5);
    EXPECT_EQ(blueprints(), 1);
    EXPECT_TRUE(BlueprintController::Instance().GunSets().empty());
}

// Something has damaged them at the server. What he is given meanwhile is his when that is mended.
TEST_F(Owner, ReplacesNoBlueprintsThatCantBeRead) {
    EnterGarage();
    // Writes the text to the server as it stands and returns when it has been sent, so that a
    // restart afterwards reads just this.
    const auto save = [](const char* blueprints) {
        DAL::Legacy::BattleRoyaleAPI::Set(blueprints);
        ASSERT_TRUE(RunUntil(
            [] { return TransferController::Instance().Waiting().empty() && !PostponeController::NeedUpdate(); }));
    };
    // Here "g" is a number where the game needs a list, as in the text that is saved further down.
    // That makes the blueprints unreadable.
    save(R"({\"g\":7})");
    KillGame();
    EnterGarage();
    BlueprintController::Instance().AddGunSet(3);
    RunFrames(5);
    save(R"({\"g\":[5]})");
    // The set from the server comes first and the one given meanwhile is added behind it. Neither
    // may replace the other.
    EXPECT_TRUE(RunUntil([] { return BlueprintController::Instance().GunSets() == std::vector{5, 3}; }));
}

// The network was bad when he came, so he fights with what everybody has.
TEST_F(Owner, HasHisOwnWeaponsAfterTheBattleInWhichTheyArrive) {
    // A reference and not a copy, so the checks below read what is in the first slot at that time.
    const std::string& pistol = WeaponData::Instance().currentWeapons[0];
    EnterGarage();
    WeaponData::Choose("Weapon_2");
    ASSERT_TRUE(RunUntil([] { return PostponeController::IsAllSent(); }));
    Battle::Begin(GameMode::Arena);
    // Puts him into the state of one whose weapons haven't arrived: the first slot now has a free
    // weapon instead of the Weapon_2 that he chose.
    WeaponData::Instance().SetEmptyInventory();
    WeaponData::Instance().FillWithFreeWeapons();
    // After this everything counts as missing and is loaded again in the middle of the battle. The
    // slot may change only when the battle is over.
    ServerCopy::Forget();
    LastingWork::Start(ServerCopy::LoadOthers());
    ASSERT_TRUE(RunUntil([] { return !ServerCopy::IsAnyMissing(); }));
    EXPECT_EQ(pistol, "Weapon_1") << "not in the midst of it";
    Battle::End();
    RunFrames(2);
    EXPECT_EQ(pistol, "Weapon_2");
}
