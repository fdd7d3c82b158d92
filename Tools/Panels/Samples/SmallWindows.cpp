// Questions, messages and hints that any part of the game shows.
#include "Engine/Data/Localization.h"
#include "Messages.h"
#include "QuestionPanel.h"
#include "Tools/Panels/PanelContents.h"

namespace {
    void AskBeforeLeaving() {
        // Only the text and the title are given; the other fields keep their defaults.
        QuestionPanel::Show({.text = Localization::Text("leave.text"), .title = Localization::Text("leave.title")});
    }
    void AskAboutStranger() {
        // The name is filled into the text by Localization::Text(). Here special is set and the
        // title is left at its default, the reverse of AskBeforeLeaving().
        QuestionPanel::Show({
            .text = Localization::Text("squad.stranger", "Juniper"),
            .special = Localization::Text("squad.friendsOnly"),
        });
    }
}

// Rows with texts alone change no game data; the others call the same Show() functions that the
// game has.
static const PanelRows rows{
    {"UI/Menu/Panel_Question", {.call = &AskBeforeLeaving}},
    {"UI/Menu/Panel_Question stranger", {.call = &AskAboutStranger}},
    {"UI/PanelTooltip", {.texts = {{"text", "@map.locked 12"}}}},
    {"UI/Popup/Message", {.texts = {{"text", "@tip.28"}, {"more text", "@garage.builder"}}, .picture = "arena"}},
    {"UI/Popup/Prize", {.texts = {{"text", "×3"}}}},
    {"toast", {.call = [] { Messages::Show(Localization::Text("notice.controls"), 10); }}},
};
