/*
 * Reads a menu from text: first as one of the described names, then as the name of a panel, which
 * must have a template among the resources.
 */
#include "MenuType.h"

#include "Engine/Content/Resources.h"
#include "Engine/Text/Text.h"
#include "MenuData.h"

DESCRIBE_ENUM(MenuType::Named,
    (Shop, Modification, Bank, Settings, Chests, VipInfo, Pause, Stats, DailyMissions, Craft, CraftShop, ExitBattle,
        QuickBattle, ModeSelect, Friends, SelectRoom, CreateRoom, OfferPackDetails, InfoPanel, OffersPanel,
        BattleRoyaleCraft, TaskPanel, GetPrize, BattleRoyaleStart, VipDetails, VipUp, PreviewObjectWindow, PromoCode,
        SelectMissionAdventure, Chat, Question, StickerPanel, AdsReminder, BoosterOfKorness, Offerwall, QuestionBuy,
        Congratulation, BuyBuildInGameModules, RoyaleChest, AdvProposition, WinterSkins, BattleContact, NewsPanel,
        BattleRoyaleFinish, MapName))

MenuType::MenuType(Named menu) : _panel(MenuData::MENU_PARAMETERS().at(menu).TemplateName) {}

void ReadText(std::string_view text, MenuType& menu) {
    // A described name wins over a panel: "shop" gives the panel "ShopPlayer", without a search
    // for its file.
    for (const auto& [name, number] : MembersOf(MenuType::Named()))
        if (Text::EqualsIgnoringCase(name, text)) return void(menu = MenuType::Named(number));
    // Assigned before the check, so menu already holds the unknown name when BadValue is thrown.
    menu = std::string(text);
    const std::string panel = MenuData::GetDefaultPath(menu);
    if (Resources::Find(panel, ".xml").empty()) throw BadValue("there is no menu Assets/" + panel + ".xml");
}
