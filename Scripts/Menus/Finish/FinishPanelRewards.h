#pragma once
#include "FlyingCoins.h"
#include "LabelCountAnimator.h"
#include "MatchReward.h"
#include "PanelUserCurrency.h"

// What a match has brought: it is counted up, and its coins fly into the purse. The player has them already; this only
// shows it, and what it has shown the garage doesn't show again.
class FinishPanelRewards : public Component {
public:
    // No coin rings before the notes of the result have ended.
    void SetValues(const MatchReward& reward, const Sound* notes);
    void AnimateCurrentBlock(const MatchReward& extra);  // comes on top of what is shown

private:
    Ref<LabelCountAnimator> _coins, _experience;
    Ref<SceneObject> _numbers, _nothing;  // the second one is there in place of the first when there is no reward
    Ref<UserCurrencyFrame> _purse;
    Ref<FlyingCoins> _flight;
    Ref<SceneObject> _coin;  // beside the number: from there they fly
    const Sound* _coinsSound = nullptr;
    int _onTheirWay = 0;  // coins that the purse doesn't show yet

    void OnDeactivated() override;
    void ShowPurse();
    void Add(const MatchReward& more, float quiet);
    Routine Pay(int coins, float quiet);

    DESCRIBE(FinishPanelRewards, (Component), (),
        (_coins, _experience, _numbers, _nothing, _purse, _flight, _coin, _coinsSound))
};
