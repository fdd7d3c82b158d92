// The garage, its windows, and what a day brings: news, quests, the fair wind.
#include "BattleRoyaleEquipData.h"
#include "BlueprintController.h"
#include "ConfigLoader.h"
#include "Engine/Interface/Interface.h"
#include "ExpController.h"
#include "GetServerDateTime.h"
#include "KorBaff.h"
#include "MarathonPosition.h"
#include "MenuController.h"
#include "NewsSlot.h"
#include "ObjectTrees.h"
#include "Tools/Panels/PanelContents.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"

namespace {
    void ShowNews() {
        MenuEvents::OpenMenuEvent(MenuType::NewsPanel);
        // The pattern for the rows is sought under the menu that is open now, so the panel must be
        // opened first.
        const Ref<SceneObject> slot = ObjectTrees::FindTransform(MenuController::Instance->Object(), "slot");
        for (NewsController::News& news : LoadPanelNews()) {
            const Ref<SceneObject> row = Copy(slot, At(Scenes::Find("rows")));
            // The flag is read and cleared in one step, before SetData() sees the news. The row is
            // thus filled as if there were no picture, and PutPicture() adds it afterwards. The
            // reference isn't const because the news is changed in place.
            const bool hasPicture = std::exchange(news.ActivePicture, false);
            row->Get<NewsSlot>()->SetData(news);
            if (hasPicture) PutPicture(*row, news.PictureLink);
        }
    }

    void BeginBooster() { BoosterOfKorness::KorBaff::Instance().ActivateBooster(30); }

    void LookAtBooster() {
        // The booster has to run before its window opens, or the window would open on a state
        // without it.
        BeginBooster();
        MenuEvents::OpenMenuEvent(MenuType::BoosterOfKorness);
    }

    // In the marathon, with a prize that he has already.
    void GoOnForNineDays() {
        // The trail is added and the position set before the panel opens, so that it finds both
        // when it is filled.
        BlueprintController::Instance().AddEquipItem(BattleRoyaleEquipData::NumberOf("Trail_20"));
        SoftTasks::MarathonPosition::Set({9, GetServerDateTime::dtm, {}});
        MenuEvents::OpenMenuEvent(MenuType::TaskPanel);
        // Both the object and the method are found by name, so the compiler won't notice when
        // either is renamed. The ending of the name belongs to the opened copy.
        Scenes::Find("Panel_Task(Clone)")->Call("Look", {30});
    }

    void ReachLevel() {
        // The level that is kept lies one below the present one, which leaves one step to show.
        // TryShowLevelUp() takes no arguments, so this has to be done before it.
        ExpController::KeepLevelUp(UserData::Level - 1);
        ExpController::TryShowLevelUp();
    }

    // It depends on nothing in the screen beneath, which is why the garage, the shop, the bank and
    // the options can share it.
    void LoseConnection() { Copy("UI/NoInternetMenu"); }
}

// Words after a panel's path tell its states apart, so one panel may have several rows. Some
// states need only texts or hidden parts; a call is given where the game's own data must change
// first.
static const PanelRows rows{
    {"Interface/garage in winter", {.call = [] { ConfigLoader::ConfigData["EnableWinterItemsAndroid"] = "1"; }}},
    {"Interface/garage in a fair wind", {.shown = {"fair wind note"}, .call = &BeginBooster}},
    {"Interface/garage name window", {.hidden = {"main"}}},
    {"Interface/garage workbench",
        {.texts = {{"map name", "Captain Longsplice"}, {"map state", "@notice.unsent"}},
            .hidden = {"main", "options", "balances"}}},
    {"Interface/garage no connection", {.call = &LoseConnection}},
    {"UI/Menu/ShopPlayer no connection", {.call = &LoseConnection}},
    {"UI/Menu/Panel_Bank no connection", {.call = &LoseConnection}},
    {"UI/Menu/Panel_Options no connection", {.call = &LoseConnection}},
    {"Interface/garage led", {.shown = {"led"}, .hidden = {"battle"}}},
    {"UI/Menu/Panel_Booster", {.call = &LookAtBooster}},
    {"UI/Menu/Panel_News", {.hidden = {"empty"}, .call = &ShowNews}},
    {"UI/Menu/Panel_News one",
        {.texts = {{"text", "@tip.28"}, {"more text", "@garage.builder"}}, .hidden = {"all"}, .picture = "harbor"}},
    {"UI/Menu/Panel_Options", {.shown = {"privacy", "copy number", "delete account"}}},
    {"UI/Menu/Panel_Options keys", {.hidden = {"options"}}},
    {"UI/Menu/Panel_Task on the ninth day", {.call = &GoOnForNineDays}},
    {"level window", {.call = &ReachLevel}},
    {"update window",
        {.texts = {{"update version", "1.0.220"},
             {"update text",
                 "New hats for everybody, and the crane no longer drops its crates. Your friends need this version too: whoever stays behind can't fly along from Sunday on."}}}},
};
