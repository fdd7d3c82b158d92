// The shop and the bank, and what the player is given.
#include "BankPanel.h"
#include "BattleRoyaleEquipData.h"
#include "BlueprintController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Time/Frame.h"
#include "ItemKind.h"
#include "MenuController.h"
#include "OfferPackPanel.h"
#include "PreviewCharacterPanel.h"
#include "PrizeType.h"
#include "QuestionBuyPanel.h"
#include "ShopController.h"
#include "Tools/Panels/PanelContents.h"
#include "UserSuits.h"

namespace {
    // The item's name serves twice: it finds the kind, and it is also the name of the object whose
    // button is clicked. The category and page must therefore be those where the item lies, or
    // there is nothing to click.
    void LookAt(const std::string& category, const std::string& page, const std::string& item, bool isOwned = false) {
        const ItemKind& kind = ItemKind::OfItem(item);
        // Three pieces are given before the shop opens, so that it already counts them as his when
        // it is filled.
        if (isOwned) kind.give(item, 3);
        ShopController::instance->OpenShop(category, page);
        Scenes::Find(item)->Get<Button>()->Click();
    }

    void LookAtWholeSet() {
        LookAt("Armor", "Body", "Body_Horse");
        // The switch works on the preview of the piece just chosen, so LookAt() has to come first.
        Scenes::FindFirst<PreviewCharacterPanel>()->OnSwitch();
    }

    void LookAtArmorOverSuit() {
        // The suit is put on before the shop opens, so that the armor is tried on over it.
        UserSuits::Instance().EquipSuit(2);
        LookAt("Armor", "Body", "Body_Speedy");
    }

    void AskBeforeBuying() {
        // The description is looked up first, as the panel takes finished text and not a key.
        const std::string what = Localization::Text("Flier_6Description");
        QuestionBuyPanel::Show(what, Price::GetPrice(220, Currency::Coins), {});
    }

    void OpenPack() {
        std::vector<Prize> prizes;
        // At most fourteen items are taken, in the order of the list; the loop runs on but adds no
        // more. With the tags below, twenty items make fifteen prizes and five items make six.
        for (const BattleRoyale::Item& item : BlueprintController::Instance().MyItemsData())
            if (prizes.size() < 14) prizes.push_back({item.type, item.name, "", 1});
        prizes.push_back({PrizeType::ROYALE_TAG, "", "", 23});
        MenuEvents::OpenMenuEvent(MenuType::OfferPackDetails,
            {OfferPackPanel::PackType::BR_PRINT_PACK_SHOW, Localization::Text("0341"), prizes});
        // A hundred steps of 0.05 add up to 5. Small steps let things that appear one after
        // another each have their turn, which one long step might skip.
        for (int i = 0; i < 100; i++) Frame::Run(0.05);
    }

    void OpenGift() {
        // Today's prizes and tomorrow's go in as separate lists, today's first, so swapping them
        // would compile and show the wrong day.
        const std::vector<Prize> today{
            {PrizeType::GOLD, "", "", 40},
            {PrizeType::GEM, "", "", 5},
            {PrizeType::GRENADE, "Weapon_267", "", 1},
        };
        const std::vector<Prize> tomorrow{{PrizeType::GRENADE, "Weapon_260", "", 3}, {PrizeType::GOLD, "", "", 40}};
        // The two sevens are filled into the title by Localization::Text().
        MenuEvents::OpenMenuEvent(MenuType::OfferPackDetails,
            {OfferPackPanel::PackType::PROMO_DAILY_GIFTS, Localization::Text("1169", 7, 7), today, tomorrow});
        // The same hundred steps as in OpenPack() bring the panel to its end.
        for (int i = 0; i < 100; i++) Frame::Run(0.05);
    }

    void WinTrail() {
        // The trail is his before the prize is shown, and both lines must name the same one.
        BlueprintController::Instance().AddEquipItem(BattleRoyaleEquipData::NumberOf("Trail_20"));
        MenuEvents::OpenMenuEvent(MenuType::GetPrize, {PrizeType::FLY_TRAIL, 1, "Trail_20"});
    }
}

// LookAt() always clicks an item, so the row for all armor calls OpenShop() itself, with an empty
// page and nothing chosen. The rows for things of his own pass true as the last argument. Those
// with parameters need no function, as they hand over their values directly.
static const PanelRows rows{
    {"UI/Menu/Panel_Bank gems", {.call = OpenMenu(MenuType::Bank, {"Gems"})}},
    {"UI/Menu/Panel_Bank missing", {.call = [] { BankPanel::OpenFor(CurrencyType::ENERGY, 400); }}},
    {"UI/Menu/Panel_Bank modules", {.call = [] { BankPanel::OpenFor(CurrencyType::BUILD_MODULES, 30); }}},
    {"UI/Menu/Panel_Bank blueprints", {.call = OpenMenu(MenuType::Bank, {"Blueprints"})}},
    {"UI/Menu/Panel_GetPrize", {.parameters = {PrizeType::GEM, 30, "", {}, {}, 1}}},
    {"UI/Menu/Panel_GetPrize trail", {.call = &WinTrail}},
    {"UI/Menu/Panel_OfferPack",
        {.parameters = {OfferPackPanel::PackType::BR_PRINT_PACK, "@BR_PRINT_PACK_3Title", "BR_PRINT_PACK_3"}}},
    {"UI/Menu/Panel_OfferPack opened", {.call = &OpenPack}},
    {"UI/Menu/Panel_OfferPack gift", {.call = &OpenGift}},
    {"UI/Menu/Panel_QuestionBuy", {.call = &AskBeforeBuying}},
    {"UI/Menu/ShopPlayer weapon", {.call = [] { LookAt("Guns", "3", "Weapon_21"); }}},
    {"UI/Menu/ShopPlayer own weapon", {.call = [] { LookAt("Guns", "4", "Weapon_35", true); }}},
    {"UI/Menu/ShopPlayer armor", {.call = [] { LookAt("Armor", "Body", "Body_Speedy"); }}},
    {"UI/Menu/ShopPlayer all armor", {.call = [] { ShopController::instance->OpenShop("Armor", ""); }}},
    {"UI/Menu/ShopPlayer whole set", {.call = &LookAtWholeSet}},
    {"UI/Menu/ShopPlayer own grenades", {.call = [] { LookAt("Consumable", "5", "Weapon_266", true); }}},
    {"UI/Menu/ShopPlayer skin to paint", {.call = [] { LookAt("Hero", "2", "CustomSkin3"); }}},
    {"UI/Menu/ShopPlayer too early", {.call = [] { LookAt("Hero", "4", "Suits6"); }}},
    {"UI/Menu/ShopPlayer set", {.call = [] { LookAt("GunSets", "", "Garland2"); }}},
    {"UI/Menu/ShopPlayer over a suit", {.call = &LookAtArmorOverSuit}},
};
