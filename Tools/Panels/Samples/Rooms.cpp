// The way into a match: modes, rooms, and the wait for it.
#include "Battle.h"
#include "Engine/Interface/Interface.h"
#include "Events.h"
#include "LoadingMenuController.h"
#include "MenuController.h"
#include "RoomSlot.h"
#include "Tools/Panels/PanelContents.h"
#include "UserData.h"
#include "UserStatistic.h"

namespace {
    void ChooseWithRecord() {
        // The record is set before the menu opens, so that it is there when the menu is filled.
        UserStatistic::MaxScoreArena = 128400;
        MenuEvents::OpenMenuEvent(MenuType::QuickBattle);
    }

    void BecomeNewcomer() {
        // The level is stored before the event is raised, so listeners that read UserData find the
        // same 1 that the event brings.
        UserData::Level = 1;
        Events::OnNewLevel(1);
    }

    void ShowRooms() {
        MenuEvents::OpenMenuEvent(MenuType::SelectRoom);
        // The loading screen may be absent, hence the check. If it is there, it is switched off so
        // that it doesn't lie over the rooms.
        if (const Ref<LoadingMenuController> waiting = LoadingMenuController::Instance())
            waiting->SetLoadingInOneScene(false);
        const Ref<SceneObject> rooms = Scenes::Find("rooms");
        if (!rooms) return;  // the example of Docs/panels.md takes its place
        const Ref<SceneObject> slot = rooms->Child("slot");
        const struct {
            std::string name, map;
            int players;
            std::string password;
        } all[] = {
            {"Sandbar #417", "ClashTavrin", 3, ""},
            {"Captain Longsplice", "Fort", 10, "x"},
            {"Rain or shine", "ClashTavrin", 7, ""},
        };
        // Each room gets its own copy of the slot, placed under the slot's parent beside the
        // pattern.
        for (const auto& [name, map, players, password] : all) {
            const Ref<SceneObject> row = Copy(slot, slot->Parent());
            // A copy takes over the state of its pattern, so it is switched on in case the pattern
            // is hidden.
            row->SetActive(true);
            // With ten places in each room, the three show 3 of 10, a full 10 of 10, and 7 of 10.
            row->Get<RoomSlot>()->Init({
                .name = name,
                .playerCount = players,
                .maxPlayers = 10,
                .properties = {{"Level", 17}, {"Map", map}, {"Password", password}},
            });
        }
    }

    void WaitForBattle() {
        // The battle is chosen before the loading screen appears, so that the screen can already
        // know the mode and the map.
        Battle::Begin(GameMode::Arena, "Arena1");
        LoadingMenuController::Instance()->SetLoadingBetweenScenes(true, true, true);
    }
}

// OpenMenu() runs while the table is built, and what it returns is kept as the call; the functions
// given by address run only later.
static const PanelRows rows{
    {"UI/LoadingsController between scenes", {.call = &WaitForBattle}},
    {"UI/Menu/Panel_CreateRoom slot", {.hidden = {"invitation"}}},
    {"UI/Menu/Panel_Mode_Select", {.call = OpenMenu(MenuType::ModeSelect)}},
    {"UI/Menu/Panel_SelectRoom", {.call = &ShowRooms}},
    {"UI/Menu/Panel_Quick_Battle", {.call = &ChooseWithRecord}},
    {"UI/Menu/Panel_Quick_Battle newcomer", {.call = &BecomeNewcomer}},
};
