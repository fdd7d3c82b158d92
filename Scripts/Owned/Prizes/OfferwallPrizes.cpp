/*
 * Fetches the gems waiting at the server and books them one entry after another, counting for
 * display only those that AddEnergy accepted.
 */
#include "OfferwallPrizes.h"

#include "AddToPlayer.h"
#include "Dal/DAL/Api/OfferWallsAPI.h"

Routine OfferwallPrizes::LoadData() {
    const auto reply = DAL::Legacy::OfferWallsAPI::GetAll();
    co_await reply->WaitUntilComplete();
    if (!reply->Succeeded() || !reply->Result()->Items) co_return;
    for (const auto& prize : *reply->Result()->Items)
        if (AddToPlayer::AddEnergy(prize.Count)) GemsToShow += prize.Count;
}
