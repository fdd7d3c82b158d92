/*
 * Loads the player's data step by step and then calls back. After a refused transfer LoadAnew runs
 * the same load again, with a refresh of the currency as its callback.
 */
#include "UserInitializer.h"

#include "AnalyticsData.h"
#include "ArmorController.h"
#include "DateManager.h"
#include "Engine/Routines/LastingWork.h"
#include "Events.h"
#include "OfferwallPrizes.h"
#include "PurchaseController.h"
#include "RoyaleTagsData.h"
#include "ShardsData.h"
#include "SyncBuildModules.h"
#include "TransferController.h"
#include "UpgradePointsData.h"
#include "UserData.h"
#include "UserEmotions.h"
#include "UserSkins.h"
#include "UserStatistic.h"
#include "UserSuits.h"
#include "UserWeapons.h"

// The table of loads holds plain functions, so this one wraps the call on an instance.
static Routine LoadArmor() { co_await ArmorController::Instance()->Init(); }
// What is on the screen may be more than he has.
static void LoadAnew() { LastingWork::Start(UserInitializer::LoadData(&Events::RefreshCurrency)); }

Routine UserInitializer::LoadData(Handler<> completeCallback) {
    DateManager::Instance()->Init();
    // LoadData runs again after each refusal; removing the handler first keeps it from being added
    // twice.
    TransferController::onRefused.Remove(&LoadAnew);
    TransferController::onRefused.Add(&LoadAnew);
    constexpr Routine (*loads[])() = {
        &UserData::LoadData,
        &ShardsData::Load,
        &AnalyticsData::Load,
        &PurchaseController::LoadPurchases,
        &SyncBuildModules::Load,
        &RoyaleTagsData::Load,
        &UserSuits::LoadData,
        &UpgradePointsData::Load,
        &LoadArmor,
        &UserWeapons::LoadData,
        &UserSkins::LoadData,
        &UserEmotions::LoadData,
        &OfferwallPrizes::LoadData,
        &UserStatistic::LoadData,
    };
    ServerCopy::Forget();
    // Each load ends before the next one starts, so the order of the table is the order of
    // loading.
    for (const auto load : loads) co_await load();
    co_await ServerCopy::LoadOthers();
    constexpr double patience = 20;  // rather than to show him that he has nothing
    // The 20 seconds count from here, after the loads. The callback then comes even if something
    // is still missing.
    co_await Until([end = Time::Now() + patience] { return !ServerCopy::IsAnyMissing() || Time::Now() > end; });
    completeCallback();
}
