/*
 * Puts a table of the players over the result of a match, headed by its outcome, in modes whose
 * rules list them; in others the caller gets an empty reference.
 */
#include "FinishPanelPlayerList.h"

#include <map>

#include "Engine/Data/Localization.h"
#include "ModeRules.h"

Ref<FinishPanelPlayerList> FinishPanelPlayerList::Instantiate(MatchResult matchResult) {
    if (!ModeRules::Of(BattleResults::LastGameMode).listsPlayers) return {};
    const Ref<SceneObject> panel = Copy("UI/Battle/Finish/PanelPlayerList", At(Scenes::Find("UI Root")));
    const Ref<FinishPanelPlayerList> list = panel->Get<FinishPanelPlayerList>();
    list->Init(matchResult);
    return list;
}

void FinishPanelPlayerList::Init(MatchResult matchResult) {
    const std::map<MatchResult, const char*> titles{
        {MatchResult::Draw, "0129"}, {MatchResult::Lose, "0565"}, {MatchResult::Win, "0566"}};
    // A result without an entry here leaves the label as the copied panel brought it.
    const auto title = titles.find(matchResult);
    if (title != titles.end()) _labelResult->SetText(Localization::Text(title->second));
}
