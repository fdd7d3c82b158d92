#pragma once
#include "BattleResults.h"
#include "FinishFigure.h"
#include "FinishPanelRewards.h"
#include "StoryFinish.h"

// How a match ended and what it brought. From here one plays again
// or goes home, or raises the reward with an advertisement, once.
class FinishPanelBase : public Component {
public:
    static inline Ref<FinishPanelBase> Instance;  // the one that appeared last

    void FinishMenu();  // shows the last match
    void OnShowAdsClick();
    void OnRestartClick();
    void CallRestart();  // without another word
    void OnLeaveClick();

protected:
    virtual void ProcessMatchResult();

private:
    Ref<Label> _labelResult, _advice;
    Ref<Sprite> _icon;                        // beside the result
    std::vector<Ref<FinishFigure>> _figures;  // the first one is large
    Ref<StoryFinish> _story;
    Ref<FinishPanelRewards> _visualRewards;
    Ref<SceneObject> _buttonAds;
    const Sound *_winSound = nullptr, *_failSound = nullptr;
    ActionList onSuccess, onFailure;  // after the first notes
    bool _isLeaving = false;

    void OnActivated() override { Instance = this; }
    void OnFirstRun() override;
    const Sound* Notes() const;
    Routine Celebrate();
    static void AdsViewSuccess(const Ref<FinishPanelBase>& panel, const MatchReward& reward);
    void JoinNext();

    DESCRIBE(FinishPanelBase, (Component), (FinishMenu, OnShowAdsClick, OnRestartClick, CallRestart, OnLeaveClick),
        (_labelResult, _advice, _icon, _figures, _story, _visualRewards, _buttonAds, _winSound, _failSound, onSuccess,
            onFailure))
};
