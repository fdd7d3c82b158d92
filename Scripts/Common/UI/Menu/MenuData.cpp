/*
 * Keeps the table that leads from a named menu to the template of its panel, and makes the path of
 * that template by putting DEFAULT_PATH before its name. MenuType asks the same table when it is
 * made from a Named value, and keeps the panel name alone. Lookups use at, so a value without a
 * row throws std::out_of_range instead of giving an empty name.
 */
#include "MenuData.h"

#include "MenuType.h"

// Shop gives "UI/Menu/ShopPlayer", without the ".xml" that ReadText adds for its search.
std::string MenuData::GetDefaultPath(MenuType type) { return DEFAULT_PATH + MENU_PARAMETERS().at(type).TemplateName; }

const std::map<MenuType, MenuData>& MenuData::MENU_PARAMETERS() {
    using enum MenuType;
    // Built at the first call, so static objects of other files may ask for it during startup. The
    // names follow no single pattern (CraftShop is "Panel_Craft_Shop", InfoPanel is "PanelInfo"),
    // so a new Named value needs a row of its own.
    static const std::map<MenuType, MenuData> all{
        {Shop, {"ShopPlayer"}},
        {Modification, {"Panel_Upgrade"}},
        {Bank, {"Panel_Bank"}},
        {Settings, {"Panel_Options"}},
        {Chests, {"Panel_Chests"}},
        {VipInfo, {"VipInfo"}},
        {Pause, {"Panel_Pause"}},
        {Stats, {"Panel_Stats"}},
        {DailyMissions, {"Panel_Missions"}},
        {Craft, {"Panel_Craft"}},
        {CraftShop, {"Panel_Craft_Shop"}},
        {ExitBattle, {"Panel_Exit_Battle"}},
        {QuickBattle, {"Panel_Quick_Battle"}},
        {ModeSelect, {"Panel_Mode_Select"}},
        {Friends, {"Panel_Friends"}},
        {SelectRoom, {"Panel_SelectRoom"}},
        {CreateRoom, {"Panel_CreateRoom"}},
        {OfferPackDetails, {"Panel_OfferPack"}},
        {InfoPanel, {"PanelInfo"}},
        {OffersPanel, {"Panel_Offers"}},
        {BattleRoyaleCraft, {"Panel_BattleRoyaleCraft"}},
        {TaskPanel, {"Panel_Task"}},
        {GetPrize, {"Panel_GetPrize"}},
        {BattleRoyaleStart, {"Panel_BattleRoyaleStart"}},
        {VipDetails, {"Panel_VipDetails"}},
        {VipUp, {"Panel_VipUp"}},
        {PreviewObjectWindow, {"PreviewObjectWindow"}},
        {PromoCode, {"Panel_PromoCode"}},
        {SelectMissionAdventure, {"SelectMissionPanel"}},
        {Chat, {"Panel_Chat"}},
        {Question, {"Panel_Question"}},
        {StickerPanel, {"StickerPanel"}},
        {AdsReminder, {"Panel_AdsReminder"}},
        {BoosterOfKorness, {"Panel_Booster"}},
        {Offerwall, {"Panel_Offerwall"}},
        {QuestionBuy, {"Panel_QuestionBuy"}},
        {Congratulation, {"Panel_Congrats"}},
        {BuyBuildInGameModules, {"Panel_BuyBuildInGameModules"}},
        {RoyaleChest, {"Panel_RoyaleChest"}},
        {AdvProposition, {"AdvPropositionPanel"}},
        {WinterSkins, {"WinterSkins"}},
        {BattleContact, {"MenuBattleContact"}},
        {NewsPanel, {"Panel_News"}},
        {BattleRoyaleFinish, {"Panel_BattleRoyaleFinish"}},
        {MapName, {"Panel_NameOfMap"}},
    };
    return all;
}
