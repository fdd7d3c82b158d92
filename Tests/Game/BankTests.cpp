/*
 * Checks buying in two ways. The StoreBuyer tests run a started game with its services, break one
 * or both at a chosen moment, and compare the gems before and after: a paid pack must arrive once,
 * neither lost nor doubled. The Bank tests have no such services; they begin with 0 coins and 100
 * gems and call the catalog, the packs and the panels directly. Results of a purchase come through
 * events, so handlers are added before the purchase that they listen to.
 */
#include "AccountController.h"
#include "BankPanel.h"
#include "BattleRoyaleBankItem.h"
#include "BlueprintPack.h"
#include "Events.h"
#include "GameWorld.h"
#include "MenuController.h"
#include "MenuType.h"
#include "ObjectTrees.h"
#include "PanelGetPrize.h"
#include "PrizeType.h"
#include "PurchaseCatalog.h"
#include "PurchaseController.h"
#include "QuestionBuyPanel.h"
#include "ShopPurchaseManager.h"
#include "SkinEditorController.h"
#include "SkinEditorLoader.h"
#include "StartedGame.h"
#include "StoreDelivery.h"
#include "Tools/Panels/PanelFaults.h"
#include "Tools/Panels/PanelTables.h"
#include "UserSuits.h"
#include "WinterSkinsWindow.h"

// What is bought for money, while the game and the services are killed.
struct StoreBuyer : StartedGame {
    static constexpr const char *pack = "gems_2", *route = "api/Purchases/Buy";
    // What the pack brings. HasOnce() compares with exactly this sum, so both must fit each other.
    static constexpr int gems = 270;

    StoreBuyer() { Options::Read({"--set", "StorePays=Always"}); }
    // Puts an earlier state of the disk in place and then starts the game from it, as if it had
    // ended at the moment when that state was taken.
    static void ComeBack(const std::string& disk) {
        SetDisk(disk);
        KillGame();
        EnterGarage();
    }
    // Waits for the gems and for the confirmation, then starts the game once more and lets it run,
    // because a second delivery would show after a new start. From 100 gems it must be 370 and
    // stay so; 640 would mean that the pack came twice.
    static bool HasOnce(int before) {
        const bool came = RunUntil([=] {
            // The default is empty and not "[]", so a list that was never written does not pass
            // for one in which all is confirmed.
            return UserData::Energy == before + gems && StoredSettings::Account().Get("StoreUnconfirmed", "") == "[]";
        });
        KillGame();
        EnterGarage();
        Run(3);
        return came && UserData::Energy == before + gems;
    }
};

TEST_F(StoreBuyer, GetsItOnceWhereverItIsCutOff) {
    EnterGarage();
    // Static, so that the lambdas without captures can reach it.
    static std::string betweenGoodsAndConfirmation;
    // The event comes when the goods have been given and the store has not heard of it yet, which
    // is the narrowest moment to be cut off in.
    Events::onPurchaseEnd.Add([](const std::string&) { betweenGoodsAndConfirmation = Disk(); });
    const auto isAsked = [this] {
        // Counts the requests so far and waits for one more, since the earlier rounds have asked
        // the same route already.
        const auto before = std::ranges::count(services.Asked(), route);
        return RunUntil([&] { return std::ranges::count(services.Asked(), route) > before; });
    };
    const auto paid = [] {
        RunFrames(2);
        return Disk();
    };
    const auto known = [&] {
        isAsked();
        return Disk();
    };
    const auto given = [] {
        RunUntil([] { return !betweenGoodsAndConfirmation.empty(); });
        return betweenGoodsAndConfirmation;
    };
    const std::pair<const char*, std::function<std::string()>> moments[] = {
        {"paid", paid},
        {"the server knows it", known},
        {"the goods are there, and not confirmed", given},
    };
    for (const auto& [name, moment] : moments) {
        SCOPED_TRACE(name);
        // Taken anew in each round, as every round leaves 270 gems more.
        const int before = UserData::Energy;
        // Otherwise the last moment would find the disk of an earlier round and not wait for its
        // own.
        betweenGoodsAndConfirmation.clear();
        PurchaseController::Purchase(pack);
        PurchaseController::Purchase(pack);  // the button was pressed twice
        // The moment is awaited first and gives the disk as it was then; whatever the game did
        // afterwards is lost with the kill.
        ComeBack(moment());
        EXPECT_TRUE(HasOnce(before)) << UserData::Energy - before;
    }
    // Three rounds with two presses each leave three purchases, so the second press bought
    // nothing.
    EXPECT_EQ(PurchaseController::Purchases.size(), std::size(moments));
    EXPECT_EQ(PurchaseController::DaysWithoutDonate(), 0);
}

TEST_F(StoreBuyer, GetsItWhenTheServerAnswersAgain) {
    EnterGarage();
    for (const std::string fault : {"cut", "500", "nonsense"}) {
        SCOPED_TRACE(fault);
        const int before = UserData::Energy;
        // Set before the purchase, so that its first requests already meet the fault. The pack
        // must then come from a later attempt.
        Fault(fault + " " + route + " 2");
        PurchaseController::Purchase(pack);
        EXPECT_TRUE(HasOnce(before)) << UserData::Energy - before;
    }
    int before = UserData::Energy;
    PurchaseController::Purchase(pack);
    RunFrames(2);
    // The purchase has begun two frames ago. The services come back before HasOnce() starts to
    // wait, and the game itself goes on meanwhile.
    services.Kill();
    Run(3);
    services.Start();
    EXPECT_TRUE(HasOnce(before)) << "the services were away";

    before = UserData::Energy;
    Fault(std::string("delay ") + route + " 1 1");
    PurchaseController::Purchase(pack);
    EXPECT_TRUE(RunUntil([] { return IsShown("payment"); }));
    // The cover goes away although the answer is still delayed, so the gems have to come later by
    // themselves.
    EXPECT_TRUE(RunUntil([] { return !IsShown("payment"); }));
    EXPECT_EQ(UserData::Energy, before) << "he may go on before it comes";
    EXPECT_TRUE(HasOnce(before));

    PurchaseController::Purchase("snowman");
    EXPECT_TRUE(RunUntil([] { return UserSuits::Has("Suits7"); }));
    before = UserData::Energy;
    // From here on the store says no, which must arrive as a result without success and leave the
    // gems alone.
    Options::Read({"--set", "StorePays=Never"});
    bool isRefused = false;
    PurchaseController::onPurchaseResult.Add(
        [&isRefused](const std::string&, bool succeeded) { isRefused = !succeeded; });
    PurchaseController::Purchase(pack);
    EXPECT_TRUE(RunUntil([&] { return isRefused; }));
    EXPECT_EQ(UserData::Energy, before);
}

TEST_F(StoreBuyer, SeesWhatComesLateWhenHeHasPainted) {
    EnterGarage();
    const int before = UserData::Energy;
    // Holds the goods back long enough for the player to be in the editor when they come.
    Fault(std::string("500 ") + route + " 4");
    PurchaseController::Purchase(pack);
    Run(7);  // he waits no longer
    MenuEvents::OpenMenuEvent(MenuType::Shop);
    SkinEditorController::SkinId = 2;
    SkinEditorLoader::LoadSkinEditor();
    // The gems are booked while the editor is open. Just the panel that shows them waits, until
    // the editor is closed.
    ASSERT_TRUE(RunUntil([=] { return UserData::Energy == before + gems; }));
    Run(3);
    EXPECT_FALSE(Scenes::FindFirst<PanelGetPrize>());
    SkinEditorLoader::CloseSkinEditor();
    EXPECT_TRUE(RunUntil([] { return bool(Scenes::FindFirst<PanelGetPrize>()); }));
}

TEST_F(StoreBuyer, GetsItOnceHisPurseHasRoom) {
    EnterGarage();
    // With a full purse the 270 gems have no room. The buyer is told of no success, but the
    // purchase stays open and is delivered when he is down to 5, which makes 275.
    Currency::Energy->SetUserBalance(Currency::MAX_GEMS);
    bool isTold = false;
    PurchaseController::onPurchaseResult.Add([&isTold](const std::string&, bool succeeded) { isTold = !succeeded; });
    PurchaseController::Purchase(pack);
    ASSERT_TRUE(RunUntil([&] { return isTold; }));
    EXPECT_EQ(UserData::Energy, Currency::MAX_GEMS);
    Currency::Energy->SetUserBalance(5);
    EXPECT_TRUE(HasOnce(5)) << UserData::Energy;
}

// The buyer has his goods, and the game ends before the store hears of it. Then somebody else plays.
TEST_F(StoreBuyer, GetsNothingForWhatAnotherPlayerPaid) {
    EnterGarage();
    // The player's identity is kept aside, because it is what ties the purchase to him once
    // another has begun on the same disk.
    const std::string own = Files::Read("player-id").value_or("");
    const int before = UserData::Energy;
    std::string disk;
    Events::onPurchaseEnd.Add([&](const std::string&) { disk = Disk(); });
    PurchaseController::Purchase(pack);
    ASSERT_TRUE(RunUntil([&] { return !disk.empty(); }));

    // This disk still holds the purchase as unconfirmed, so the next player starts with it in
    // front of him and must not profit from it.
    SetDisk(disk);
    KillGame();
    AccountController::BeginAnew();
    EnterGarage();
    Run(3);
    EXPECT_EQ(UserData::Energy, before) << "as much as every newcomer has";
    KillGame();
    // With the old identity back, the buyer has his 270 gems once and the purchase gets confirmed.
    Files::WriteTwice("player-id", own);
    EnterGarage();
    EXPECT_TRUE(HasOnce(before));
}

struct Bank : LoggedInWorld {
    // The balances are fixed here, and the sums in the tests below are worked out from 0 coins and
    // 100 gems.
    Bank() {
        LoadPanelTables();
        UserData::Coins = 0;
        UserData::Energy = 100;
    }
};

TEST_F(Bank, SellsCoinsForGems) {
    // A small panel is enough: the item finds its pack by itemId and writes the price into the
    // label that _price names.
    Write("Tests/offer.xml",
        R"(<panel><button width="90" height="90"><PurchaseItem itemId="coins_2" _price="price"/><label name="price"/></button></panel>)");
    const Ref<Button> offer = Copy("Tests/offer")->GetBelow<Button>();
    EXPECT_EQ(offer->Object()->GetBelow<Label>()->Text(), "50");
    offer->Click();
    EXPECT_EQ(UserData::Energy, 50);
    EXPECT_EQ(UserData::Coins, 275);
    // The 50 gems that are left do not pay for this pack, and the next name is in no list. Neither
    // may change a balance.
    PurchaseController::Purchase("coins_3");
    PurchaseController::Purchase("nothing of that name");
    EXPECT_EQ(UserData::Energy, 50);
    EXPECT_EQ(UserData::Coins, 275);
}

TEST_F(Bank, SellsOnlyWhatCanBeGivenAndEachNameOnce) {
    // Six rows, of which two remain. The second "first", the one without a name, the one without a
    // prize and the one with an unknown prize drop out.
    ConfigLoader::ConfigData["IAPList_Android"] =
        R"([{"itemId":"first","price":5,"currency":"ENERGY","prize":"GOLD","reward_count":10},
        {"itemId":"first","price":1,"currency":"ENERGY","prize":"GOLD","reward_count":90}, {"price":9,"prize":"GEM"}, {"itemId":"empty","price":9},
        {"itemId":"strange","price":9,"prize":"LUCK"}, {"itemId":"free","price":0,"currency":"ENERGY","prize":"GOLD","reward_count":90}])";
    std::string all;
    for (const IAP_ItemData& item : PurchaseCatalog::Items()) all += item.itemId + " ";
    EXPECT_EQ(all, "first free ");
    TakeErrors();
    bool isRefused = false;
    PurchaseController::onPurchaseResult.Add([&](const std::string&, bool succeeded) { isRefused = !succeeded; });
    // It is listed, but a price of 0 is not sold. The result is there as soon as the call returns,
    // so no frames are run.
    PurchaseController::Purchase("free");
    EXPECT_TRUE(isRefused);
    PurchaseController::Purchase("first");
    EXPECT_FALSE(isRefused);
    // 10 and not 90: of two rows with the same name the earlier one counts.
    EXPECT_EQ(UserData::Coins, 10);
}

TEST_F(Bank, PaysBackTheBlueprintsThatNobodyCanUse) {
    BlueprintController& blueprints = BlueprintController::Instance();
    const auto count = [&] {
        int all = 0;
        for (const BattleRoyale::Item& item : blueprints.MyItemsData()) all += item.prints;
        return all;
    };
    // Fills every item of this rank to its limit, and the next line makes room for a single print
    // in one gun.
    for (BattleRoyale::Item& item : blueprints.MyItemsData())
        if (item.rank == 1) item.prints = item.MaxPrints();
    blueprints.GetItem(PrizeType::GUN, 0, 1)->prints--;
    const int before = count();
    const auto bought = BlueprintPack("BR_PRINT_PACK_1").Buy();  // four of the first rank, two of the second
    ASSERT_TRUE(bought);
    // Six prints were bought. The four of the first rank and one of the second find a place, which
    // makes five; the sixth is paid back in gems.
    EXPECT_EQ(count(), before + 5) << "one of the two was missing";
    // The pack costs 35, so 65 of the 100 gems are left, and the payment for the one superfluous
    // print is added.
    EXPECT_EQ(UserData::Energy, 65 + BlueprintController::GetCompensation(1));
    EXPECT_FALSE(BlueprintPack("BR_PRINT_PACK_3").Buy()) << "it costs too much";
    EXPECT_EQ(count(), before + 5);
    for (BattleRoyale::Item& item : blueprints.MyItemsData()) item.prints = 1000;
    EXPECT_FALSE(BlueprintPack("BR_PRINT_PACK_1").IsOfUse());
}

TEST_F(Bank, IsPaidAlsoWhenWhoeverIsToldOfTheGoodsFails) {
    UserData::Coins = 500;
    // The listener throws in the middle of the delivery. The purchase has to be completed all the
    // same: the suit is given and 300 of the 500 coins are taken.
    UserSuits::Instance().OnCurrentSuitUpdate.Add(+[] { throw std::runtime_error("the figure is gone"); });
    EXPECT_TRUE(ShopPurchaseManager::Buy(
        Price::GetPrice(300, Currency::Coins), CurrencyLogCategory::BUY_GOODS, Prize{PrizeType::SUIT, "Suits1"}));
    EXPECT_TRUE(UserSuits::Has("Suits1"));
    EXPECT_EQ(UserData::Coins, 200);
    TakeErrors();
}

TEST_F(Bank, ReadsTheReceiptsOfAllStores) {
    // JSON within JSON: the payload is a string that holds an object, and its field json is again
    // a string with the token in it. Each level has to be unpacked before the next can be read.
    const char* const usual =
        R"({"Store":"Any","TransactionID":"1","Payload":"{\"json\":\"{\\\"purchaseToken\\\":\\\"token\\\"}\",\"signature\":\"s\"}"})";
    // Here the keys are written differently, and both a signature and a token are present; the
    // signature is taken.
    const char* const other =
        R"({"store":"UDP","payload":"{\"StorePurchaseJsonString\":\"{\\\"signature\\\":\\\"sign\\\",\\\"purchaseToken\\\":\\\"t\\\"}\"}"})";
    EXPECT_EQ(StoreDelivery::TokenOf(usual), "token");
    EXPECT_EQ(StoreDelivery::TokenOf(other), "sign");
    // What can't be read gives an empty token and throws nothing.
    EXPECT_EQ(StoreDelivery::TokenOf("nonsense"), "");
}

TEST_F(Bank, OpensOnTheShelfThatIsAskedFor) {
    SceneObject::Make("Menus")->Add<MenuController>();
    // Four names lead to three shelves. The menu is not closed between the rounds, so asking again
    // must also change the shelf of a bank that is already open.
    for (const auto& [asked, shown] : {std::pair{"Gems", "gem packs"}, {"Blueprints", "blueprint packs"},
             {"RoyaleTags", "coin packs"}, {"EnergyShop", "gem packs"}}) {
        MenuEvents::OpenMenuEvent(MenuType::Bank, {asked});
        RunFrames(1);
        // All three are looked for, so the test also fails when the former shelf stays.
        for (const char* const shelf : {"coin packs", "gem packs", "blueprint packs"})
            EXPECT_EQ(bool(Scenes::Find(shelf)), shelf == std::string(shown)) << asked;
    }
    // Closed first, so that the last check speaks of "None" alone, for which no menu may open.
    MenuEvents::CloseMenuEvent(MenuType::Bank);
    RunFrames(2);
    MenuEvents::OpenMenuEvent(MenuType::Bank, {"None"});
    RunFrames(1);
    EXPECT_FALSE(MenuController::IsAnyOpened());
}

TEST_F(Bank, SaysHowMuchIsMissingAndWhichPackIsEnough) {
    SceneObject::Make("Menus")->Add<MenuController>();
    // Adds up the packs that carry the mark. As it is a sum, 600 also says that no other pack is
    // marked beside that one.
    const auto enough = [] {
        int found = 0;
        for (const Ref<BankItem>& pack : Scenes::FindAll<BankItem>())
            if (pack->Object()->GetBelow<Label>() && ObjectTrees::FindTransform(pack->Object(), "enough")->IsActive())
                found += pack->Count();
        return found;
    };
    // He has no coins and needs 500: 275 would be too few, so the pack of 600 is marked.
    BankPanel::OpenFor(CurrencyType::COINS, 500);
    EXPECT_EQ(enough(), 600);
    // 50 gems are missing from the 150, and the mark belongs to the smallest pack that covers
    // them, not to one of 150.
    BankPanel::OpenFor(CurrencyType::ENERGY, 150);
    EXPECT_EQ(enough(), 80) << "he has 100";
    BankPanel::OpenFor(CurrencyType::BUILD_MODULES, 20);
    EXPECT_EQ(enough(), 22);
    // The wish for 500 coins is still remembered. With 300 in the purse 200 are missing, and now
    // the pack of 275 is enough.
    Currency::Coins->SetUserBalance(300);
    Scenes::FindFirst<BankPanel>()->SelectTab(BankPanel::Goods::Coins);
    EXPECT_EQ(enough(), 275) << "he still wants them";
    Currency::Coins->SetUserBalance(500);
    // The event makes the open panel count again. With 500 coins nothing is missing, so no pack is
    // marked.
    Events::ChangeCurrencyEvent(Price::GetPrice(200, Currency::Coins));
    EXPECT_EQ(enough(), 0);
    Currency::Energy->SetUserBalance(160);
    PurchaseController::Purchase("coins_3");
    Scenes::FindFirst<BankPanel>()->SelectTab(BankPanel::Goods::Gems);
    EXPECT_EQ(enough(), 0) << "he has bought what he wanted the gems for";
}

TEST_F(Bank, AsksBeforeItTakesGemsForAPackThatWasTouched) {
    SceneObject::Make("Menus")->Add<MenuController>();
    BankPanel::OpenFor(CurrencyType::COINS, 0);
    RunFrames(2);
    for (const Ref<BankItem>& pack : Scenes::FindAll<BankItem>())
        if (pack->Count() == 600) pack->Object()->Get<Button>()->Click();
    RunFrames(2);
    // The click has cost nothing yet; it just opened the question. Saying yes takes the 100 gems
    // and gives the 600 coins.
    EXPECT_EQ(UserData::Energy, 100);
    const Ref<QuestionBuyPanel> question = Scenes::FindFirst<QuestionBuyPanel>();
    ASSERT_TRUE(question);
    EXPECT_EQ((Prize{.type = PrizeType::GOLD, .count = 4200}.GetName()), "4 200 coins") << "as on the pack";
    question->OnPressYes();
    EXPECT_EQ(UserData::Energy, 0);
    EXPECT_EQ(UserData::Coins, 600);
}

TEST_F(Bank, SaysWhatARankIsMadeOfBeforeItSellsBlueprints) {
    SceneObject::Make("Menus")->Add<MenuController>();
    const auto isRead = [] {
        RunFrames(2);
        // The topmost menu is searched, so a hint that is merely in the menu below does not count.
        // At least one menu must be open.
        const auto menu = MenuController::Instance->GetOpenedMenus().back();
        return std::ranges::any_of(menu->Object()->GetAllBelow<Label>(), [](const Ref<Label>& label) {
            return label->Object()->IsActive() && label->Text() == Localization::Text("bank.hint.ranks");
        });
    };
    MenuEvents::OpenMenuEvent(MenuType::Bank, {"Blueprints"});
    EXPECT_TRUE(isRead());
    Scenes::FindFirst<BattleRoyaleBankItem>()->ShowPack();
    EXPECT_TRUE(isRead());
    EXPECT_TRUE(Scenes::Find("buy"));
}

TEST_F(Bank, SaysOverItsShadeWhyBlueprintsAreOfNoUse) {
    SceneObject::Make("Menus")->Add<MenuController>();
    // So many prints that no item can use another one, which makes the bank lay its shade over the
    // packs.
    for (BattleRoyale::Item& item : BlueprintController::Instance().MyItemsData()) item.prints = 1000;
    MenuEvents::OpenMenuEvent(MenuType::Bank, {"Blueprints"});
    Run(1);
    ASSERT_TRUE(Scenes::Find("block"));
    // Other faults of the panels are passed over here; those that mention this text would mean
    // that it can't be read properly.
    for (const std::string& fault : PanelFaults::Find())
        EXPECT_EQ(fault.find(Localization::Text("bank.soldOut")), fault.npos) << fault;
}

TEST_F(Bank, OffersWinterSuitsInWinterToWhomeverLacksThem) {
    const Ref<SceneObject> offers = Make("Offers"), winter = Make("Winter", offers);
    winter->Add<WinterOffer>();
    offers->Add<OfferBannerActivator>();
    const auto isThere = [&] {
        // The offers are not switched at once, so some time has to pass before each look.
        Run(3);
        return winter->IsActive();
    };
    EXPECT_FALSE(isThere());
    ConfigLoader::ConfigData["EnableWinterItemsAndroid"] = "1";
    EXPECT_TRUE(isThere());
    // One suit that he lacks would be reason enough to offer; with all three the banner goes.
    for (const char* const suit : {"Suits7", "Suits8", "Suits9"}) UserSuits::Instance().AddSuit(suit);
    EXPECT_FALSE(isThere());
}

// Whoever throws the question away has said no.
TEST_F(Bank, HearsEachAnswerToTheStoresQuestion) {
    int refused = 0, paid = 0;
    Store::onRefused.Add([&](const std::string&, Store::Refusal) { refused++; });
    Store::onPaid.Add([&](const Store::Purchase&) { paid++; });
    Store::Start();
    RunFrames(1);
    // Replaces the store's question by the given one and buys. The answer is passed on in the
    // following frames and not within the call.
    const auto buy = [&](const std::function<void(const Store::Product&, const Store::Answer&)>& ask) {
        Store::ask = ask;
        Store::Buy("gems_1");
        RunFrames(2);
    };
    // The answer is dropped without being used, which makes the first refusal.
    buy([](const Store::Product&, const Store::Answer&) {});
    // The first answer counts: this is the second refusal, and the yes after it pays nothing.
    buy([](const Store::Product&, const Store::Answer& answer) {
        answer(false);
        answer(true);
    });
    EXPECT_EQ(refused, 2);
    // The same the other way round: one payment, and the refusals stay at two.
    buy([](const Store::Product&, const Store::Answer& answer) {
        answer(true);
        answer(false);
    });
    EXPECT_EQ(refused, 2);
    EXPECT_EQ(paid, 1);
    buy([](const Store::Product&, const Store::Answer& answer) {
        // The store closes while the question is still open, so even a yes ends as a refusal, the
        // third.
        Options::Read({"--set", "StoreOpen=0"});
        answer(true);
    });
    EXPECT_EQ(refused, 3) << "the store has closed meanwhile";
    EXPECT_EQ(paid, 1);
}
