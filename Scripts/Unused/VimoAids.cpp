/*
 * Lets the player earn a pack of currency by watching advertisements, and shows the free part of a
 * key pack. Setup finds the pack in a configured list and shows its reward and the views it needs.
 * Each click asks for an advertisement, whose callback lowers the count; at zero it pays the prize
 * and the count starts over.
 */
#include "VimoAids.h"

#include <algorithm>

#include "AdvertisingViewer.h"
#include "ConfigurationValues.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "GarageAds.h"
#include "PurchaseCatalog.h"

BankItemVimo::Data BankItemVimo::GetMyItem(const std::string& purchaseId) {
    std::vector<Data> packs;
    std::string mistake;
    const std::string list = ConfigurationValues::GetConfigurationString("IAPList_Vimo");
    // A list that can't be read is logged, and the search below then ends in the warning unless
    // the pack was read before the mistake.
    if (!Json::Read(list, packs, &mistake)) Log::Error("IAPList_Vimo can't be read: " + mistake);
    const auto found = std::ranges::find(packs, purchaseId, &Data::itemId);
    if (found != packs.end()) return *found;
    Log::Warning("There is no pack " + purchaseId);
    // An empty pack needs zero views, so OnButtonClick does nothing with it.
    return {};
}

void BankItemVimo::Setup(
    const std::string& purchaseId, const Ref<Label>& labelItemCount, const Ref<Label>& labelVipPoints) {
    _pack = GetMyItem(purchaseId);
    labelItemCount->SetText(std::to_string(_pack.rewardCount));
    if (labelVipPoints)
        labelVipPoints->SetText("+" + std::to_string(_pack.vipPoints) + " [aaaaaa]" + Localization::Text("1142"));
    ShowViews(_pack.defaultViews);
}
void BankItemVimo::ShowViews(int left) {
    _viewsLeft = left;
    _views->SetText(std::to_string(left));
}

static PrizeType KindOf(CurrencyType currency) {
    switch (currency) {
        case CurrencyType::COINS:
            return PrizeType::GOLD;
        case CurrencyType::ENERGY:
            return PrizeType::GEM;
        case CurrencyType::KEY:
            return PrizeType::KEY;
        case CurrencyType::BUILD_MODULES:
            return PrizeType::BUILD_MODULE;
        case CurrencyType::ROYALE_TAGS:
            return PrizeType::ROYALE_TAG;
        default:
            // A currency without a prize of its own ends here, and OnButtonClick then shows no
            // advertisement.
            return PrizeType::NONE;
    }
}

// What the last one has earned is his, also when he has left the bank meanwhile.
void BankItemVimo::OnButtonClick() {
    const Prize prize{KindOf(_pack.currencyType), "", "", _pack.rewardCount};
    if (prize.type == PrizeType::NONE || _viewsLeft < 1) return;
    // Prize and counts are copied, since the component may be gone when this runs; only the
    // display needs it. With 3 views to watch, the third click carries 0 left, pays, and shows 3
    // again.
    const auto count = [self = Ref(this), prize, left = _viewsLeft - 1, all = _pack.defaultViews] {
        if (!left) GarageAds::Pay(prize, CurrencyLogCategory::BANK);
        if (self) self->ShowViews(left ? left : all);
    };
    AdvertisingViewer::PrepareToShow(AdViewCategory::FREE_CURRENCY, count);
}

void KeyItemVimo::OnFirstRun() {
    const std::optional<IAP_ItemData> pack = PurchaseCatalog::Get(itemId);
    const bool hasPresent = pack && pack->reward_free > 0;
    _raw->Object()->SetActive(hasPresent);
    if (!hasPresent) return;
    // The count includes the present: 120 keys with 20 free read as 100 and +20.
    _raw->SetText(std::to_string(pack->reward.count - pack->reward_free));
    _bonus->SetText("+" + std::to_string(pack->reward_free));
}
