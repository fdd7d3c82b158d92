#pragma once
#include "BattleResults.h"
#include "ScoreRows.h"

// Who took part in the last match, over its result, until the player goes on.
class FinishPanelPlayerList : public Component {
public:
    static Ref<FinishPanelPlayerList> Instantiate(MatchResult matchResult);  // none where only one's own way counts
    void OnNextClick() { Object()->Destroy(); }

private:
    Ref<Label> _labelResult;
    Ref<ScoreRows> _players;

    void OnCreated() override { _players->Show(BattleResults::Players); }
    void Init(MatchResult matchResult);

    DESCRIBE(FinishPanelPlayerList, (Component), (OnNextClick), (_labelResult, _players))
};
