// Where the player builds maps, crafts, and paints.
#include "Tools/Panels/PanelContents.h"

// Making this object is what puts the rows into the table, before main; nothing else uses it. Rows
// with a window behind the path act after the panel has opened: "Interface/builder land" clicks a
// button that the Builder scene must already have brought up.
static const PanelRows rows{
    {"Interface/builder", {.scene = "Builder", .needsScene = true}},
    {"Interface/builder land", {.call = Click("land")}},
    {"Interface/builder points", {.call = Click("points")}},
    {"Interface/skin-editor", {.scene = "SkinEditor", .needsScene = true}},
    {"Interface/walk", {.scene = "Harbor"}},
    {"UI/Menu/Panel_BuyBuildInGameModules", {.parameters = {6}}},
    {"UI/Menu/Panel_Congrats",
        {.parameters = {"buildelicons/BuildElement_6", "buildelicons/BuildElement_7", "buildelicons/BuildElement_8",
             "buildelicons/BuildElement_9", "buildelicons/BuildElement_10"}}},
    {"UI/Menu/Panel_Craft outdoors", {.call = OpenMenu(MenuType::Craft, {2})}},
    {"UI/Menu/Panel_NameOfMap", {.parameters = {std::string("Harbor shed")}, .scene = "Builder"}},
};
