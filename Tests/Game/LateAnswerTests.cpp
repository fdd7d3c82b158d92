/*
 * Checks what the game does when a service answers late or a window gets content it no longer
 * expects. Fault upsets a request to the route it names, so a test sets it before the step that
 * sends that request, and RunUntil or Run then lets the game go on until the answer is in.
 * LateAnswers plays through the garage, while LateWindows is a bare world with its own chat, to
 * which tests add menus. KnowAnn serves both by giving the player one friend.
 */
#include "Battle.h"
#include "CarriedConsumables.h"
#include "ChatPanel.h"
#include "FriendsController.h"
#include "GameMode.h"
#include "LoadingMenuController.h"
#include "MenuController.h"
#include "MenuType.h"
#include "PanelGetPrize.h"
#include "PrizeType.h"
#include "PurchaseController.h"
#include "QbrEnterName.h"
#include "ShopPurchaseManager.h"
#include "SkinEditorController.h"
#include "SkinEditorLoader.h"
#include "StartedGame.h"
#include "Tests/ChatGame.h"
#include "Tools/Panels/PanelTables.h"
#include "UserSkinsCustom.h"
#include "UserSuits.h"

using DAL::Legacy::ConsumableAPI;
using FriendsSystem::FriendsController;
using GlobalChat::ChatController;
using Marrow::Enums::FriendshipStatus;

// Replaces the whole friend list with one friend, number 7, and raises the update event by hand,
// as nothing else here tells the listeners.
static void KnowAnn(FriendshipStatus state) {
    FriendsSystem::FriendFat ann;
    ann.Id = 7;
    ann.Name = "Ann";
    ann.State = state;
    FriendsController::friends = {ann};
    FriendsController::onFriendsUpdated();
    World::RunFrames(3);
}

// What the services answer when the player has gone on.
struct LateAnswers : StartedGame {};

TEST_F(LateAnswers, WhatOneHasOnceIsPaidOnceThoughItComesLate) {
    Options::Read({"--set", "StorePays=Always"});
    EnterGarage();
    Fault("delay api/Purchases/Buy 1 2");
    PurchaseController::Purchase("snowman");
    // The window must first be seen and then vanish: waiting only for its absence would succeed at
    // once, before the payment had begun.
    ASSERT_TRUE(RunUntil([] { return IsShown("payment"); }) && RunUntil([] { return !IsShown("payment"); }));
    ASSERT_FALSE(UserSuits::Has("Suits7")) << "he reads that it comes later, and may go on";
    // The first payment is still unanswered, so neither a second purchase nor the way round
    // through the shop may lead anywhere; at the end only one purchase is on record.
    PurchaseController::Purchase("snowman");
    EXPECT_FALSE(ShopPurchaseManager::Buy(
        Price::GetPrice(1, Currency::Energy), CurrencyLogCategory::BUY_GOODS, Prize{PrizeType::SUIT, "Suits7"}))
        << "the shop sells it for gems";
    EXPECT_TRUE(RunUntil([] { return UserSuits::Has("Suits7"); }));
    EXPECT_TRUE(RunUntil([] { return StoredSettings::Account().Get("StoreUnconfirmed", "") == "[]"; }));
    Run(10);
    EXPECT_EQ(PurchaseController::Purchases.size(), 1u);
}

TEST_F(LateAnswers, TheFirstNameOutlastsAProfileFromBefore) {
    Fault("500 api/UserData/Profile/Get 1");
    Fault("late api/UserData/Profile/Get 1 3");
    EnterGarage();
    ASSERT_FALSE(UserData::Profile.MayWrite());
    // He types the name while the profile is still missing. When the stored one arrives
    // afterwards, it must not replace Juniper.
    Scenes::Find("name window")->GetBelow<TextInput>()->SetValue("Juniper");
    Scenes::FindFirst<QbrEnterName>()->OnChangeNameClick();
    ASSERT_TRUE(RunUntil([] { return UserData::Profile.MayWrite(); }));
    Run(1);
    EXPECT_EQ(UserData::Name, "Juniper");
}

TEST_F(LateAnswers, AFightGoesOnWhileAFriendIsAccepted) {
    const ChatGame chat;
    EnterGarage();
    ASSERT_TRUE(RunUntil([] { return FriendsController::isLoaded; }));
    KnowAnn(FriendshipStatus::InviteReceived);
    // The battle has to be on before the friend is accepted: in the garage, as the next test
    // shows, the loading screen is expected to appear.
    Battle::Begin(GameMode::TeamBattle);
    Fault("delay api/Friend/Act 1 1");
    FriendsController::AddFriend("7", "Ann");
    RunFrames(2);
    EXPECT_FALSE(LoadingMenuController::IsShown());
}

TEST_F(LateAnswers, NobodyIsHeldForLongByAFriendWhomHeAccepts) {
    const ChatGame chat;
    EnterGarage();
    ASSERT_TRUE(RunUntil([] { return FriendsController::isLoaded; }));
    KnowAnn(FriendshipStatus::InviteReceived);
    Fault("delay api/Friend/Act 1 8");
    FriendsController::AcceptInvite(7);
    RunFrames(2);
    EXPECT_TRUE(LoadingMenuController::IsShown());
    Run(5);
    EXPECT_FALSE(LoadingMenuController::IsShown());
}

TEST_F(LateAnswers, AMedkitStaysChosenWhenAGrenadeIsChosenBeforeTheListIsThere) {
    constexpr int grenade = 1, medkit = 3;
    // Both halves count: nothing of his own is waiting to be sent, and no copy from the server is
    // still missing.
    const auto isKept = [] { return PostponeController::IsAllSent() && !ServerCopy::IsAnyMissing(); };
    EnterGarage();
    ConsumableAPI::SetUsed({.MedkitId = medkit});  // in another run
    ASSERT_TRUE(RunUntil(isKept));
    KillGame();
    Fault("500 api/Legacy/Consumables/Used/Get 1");
    Fault("delay api/Legacy/Consumables/Used/Get 1 1");
    EnterGarage();
    ASSERT_TRUE(ServerCopy::IsAnyMissing());
    // With the list still missing, storing the grenade alone would wipe out the medkit, so this
    // choice must be merged into the list that arrives.
    CarriedConsumables::Instance().Equip(grenade);
    ASSERT_TRUE(RunUntil(isKept));
    RunFrames(5);
    EXPECT_TRUE(CarriedConsumables::Instance().IsEquipped(medkit));
    EXPECT_TRUE(CarriedConsumables::Instance().IsEquipped(grenade));
}

// What comes into a window that shows something else by now, or is closed.
struct LateWindows : LoggedInWorld {
    ChatGame chat{0};  // each gap is a long one
    // Optional so that a test can put a newly connected Ann in the place of the old one with
    // emplace.
    std::optional<ChatGame::Player> ann{std::in_place, chat, "7", "Ann"};

    LateWindows() {
        LoadPanelTables();
        SignInNowhere(5);
        StoredSettings::OpenAccount("his");
        UserData::Name = "Juniper";
    }
    // The body of a destructor runs before the members go, so the chat controller is gone before
    // ann and chat are.
    ~LateWindows() override {
        if (ChatController::instance) ChatController::instance->Object()->DestroyNow();
    }
    static void Open(const MenuType& menu, std::vector<Value> parameters = {}) {
        MenuEvents::OpenMenuEvent(menu, std::move(parameters));
        RunFrames(3);
    }
    // Taps Close and then looks, so asking changes the state; a prize panel must exist when this
    // is called.
    static bool IsPrizeClosed() {
        Scenes::FindFirst<PanelGetPrize>()->Close();
        RunFrames(3);
        return !Scenes::FindFirst<PanelGetPrize>();
    }
};

TEST_F(LateWindows, APrizeThatComesOverAnotherIsSeen) {
    Make("Menus")->Add<MenuController>();
    Open(MenuType::GetPrize, {PrizeType::GOLD, 5});
    Run(0.6);
    Open(MenuType::GetPrize, {PrizeType::GEM, 80});
    ASSERT_FALSE(IsPrizeClosed()) << "the tap was for the one before";
    Run(0.6);
    EXPECT_TRUE(IsPrizeClosed());
}

TEST_F(LateWindows, APrizeThatComesJustBeforeThePainterCanBeClosedAfterwards) {
    UserSkinsCustom::AddBlankSkin("CustomSkin2");
    Scenes::Load("GaragePlayer");
    RunFrames(5);
    Open(MenuType::GetPrize, {PrizeType::GEM, 80});
    SkinEditorController::SkinId = 2;
    SkinEditorLoader::LoadSkinEditor();
    Run(5);
    SkinEditorController::Instance->Exit();
    Run(1);
    EXPECT_EQ(Scenes::FindFirst<PanelGetPrize>()->Object()->Child("body")->LocalScale(), Vector3::One);
    EXPECT_TRUE(IsPrizeClosed());
}

TEST_F(LateWindows, WhatAFriendNeverHeardIsThereWhenTheChatOpensAgain) {
    Make("Menus")->Add<MenuController>();
    Make("Chat")->Add<ChatController>();
    RunFrames(3);
    KnowAnn(FriendshipStatus::Friendship);
    const auto field = [] { return Scenes::Find("field")->GetBelow<TextInput>(); };
    Open(MenuType::Chat, {true, "7", "Ann"});
    chat.Break(true);
    for (const char* const line : {"I come", "at eight"}) {
        field()->SetValue(line);
        GlobalChat::ChatPanel::instance->SendNewMessage();
    }
    GlobalChat::ChatPanel::instance->Close();
    Run(30);
    Open(MenuType::Chat, {true, "7", "Ann"});
    EXPECT_FALSE(Scenes::Find("field")) << "the chat is silent";
    GlobalChat::ChatPanel::instance->Close();
    RunFrames(3);
    chat.Break();
    ann.emplace(chat, "7", "Ann");
    Open(MenuType::Chat, {true, "7", "Ann"});
    Run(2);
    // Both unsent lines are back in the input field, joined by a space in the order they were
    // written.
    EXPECT_EQ(field()->Value(), "I come at eight");
}
