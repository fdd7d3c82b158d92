// The start of the game, what may end it, and the developers' console.
#include "Tools/Panels/PanelContents.h"

// Each Click() names the console button to press, and its result is kept as the call for later.
// All texts are strings, even the progress of 0.6. The start screen goes without its controller
// and its progress bar, which could otherwise begin the real start and write over the texts given
// here.
static const PanelRows rows{
    {"Interface/console account", {.call = Click("account")}},
    {"Interface/console other", {.call = Click("other")}},
    {"Interface/console offers", {.call = Click("offers")}},
    {"Interface/console server",
        {.texts = {{"number", "1284407"}, {"address", "https://192.168.100.112:4441/"}}, .call = Click("server")}},
    {"Interface/console levels", {.call = Click("levels")}},
    {"Interface/kick again", {.texts = {{"text", "@kick.again"}}}},
    {"Interface/kick deleted", {.texts = {{"text", "@kick.deleted"}}}},
    {"Interface/kick elsewhere", {.texts = {{"text", "@kick.elsewhere"}}}},
    {"Interface/privacy", {.scene = "Harbor"}},
    {"Interface/start",
        {.texts = {{"story", "@0771"}, {"progress", "0.6"}, {"player id", "Player ID: 1284407"},
             {"version", "v1.0.214 #12 #1"}, {"notice", "@start.notice 2026"}},
            .without = {"GameStartController", "LoadingProgressBar"},
            .scene = "Harbor"}},
    {"Interface/start no internet", {.hidden = {"bar"}}},
};
