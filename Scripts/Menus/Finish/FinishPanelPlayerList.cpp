#include "FinishPanelPlayerList.h"

#include <map>

#include "Engine/Data/Localization.h"
#include "ModeRules.h"

Ref<FinishPanelPlayerList> FinishPanelPlayerList::Instantiate(MatchResult matchResult) {
    if (!ModeRules::Of(BattleResults::LastGameMode).listsPlayers) return {};
    const Ref<FinishPanelPlayerList> list =
        Copy("UI/Battle/Finish/PanelPlayerList", At(Scenes::Find("UI Root")))->Get<FinishPanelPlayerList>();
    list->Init(matchResult);
    return list;
}

void FinishPanelPlayerList::Init(MatchResult matchResult) {
    const std::map<MatchResult, const char*> titles{
        {MatchResult::Draw, "0129"}, {MatchResult::Lose, "0565"}, {MatchResult::Win, "0566"}};
    if (const auto title = titles.find(matchResult); title != titles.end())
        _labelResult->SetText(Localization::Text(title->second));
}
