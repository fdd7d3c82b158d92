#pragma once
#include "Engine/Describe/Describe.h"

// A window that fills the screen, known by the name of its panel in Assets/UI/Menu: "Logbook". A new one needs no line
// here. Those below also have another name, which code and data may say as well.
class MenuType {
public:
    enum Named {
        Shop,
        Modification,
        Bank,
        Settings,
        Chests,
        VipInfo,
        Pause,
        Stats = 8,
        DailyMissions,
        Craft,
        CraftShop,
        ExitBattle,
        QuickBattle,
        ModeSelect,
        Friends,
        SelectRoom,
        CreateRoom,
        OfferPackDetails,
        InfoPanel,
        OffersPanel,
        BattleRoyaleCraft,
        TaskPanel,
        GetPrize,
        BattleRoyaleStart,
        VipDetails,
        VipUp,
        PreviewObjectWindow,
        PromoCode,
        SelectMissionAdventure,
        Chat,
        Question,
        StickerPanel,
        AdsReminder,
        BoosterOfKorness,
        Offerwall,
        QuestionBuy,
        Congratulation,
        BuyBuildInGameModules,
        RoyaleChest,
        AdvProposition,
        WinterSkins,
        BattleContact,
        NewsPanel,
        BattleRoyaleFinish,
        MapName
    };

    MenuType() = default;  // none
    MenuType(Named menu);
    MenuType(std::string panel) : _panel(std::move(panel)) {}
    MenuType(const char* panel) : _panel(panel) {}

    const std::string& Panel() const { return _panel; }
    bool operator==(const MenuType&) const = default;

private:
    std::string _panel;
};
void ReadText(std::string_view text, MenuType& menu);
inline std::string PrintText(const MenuType& menu) { return menu.Panel(); }
