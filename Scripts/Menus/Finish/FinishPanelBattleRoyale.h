#pragma once
#include "Engine/Interface/Label.h"
#include "FinishPanelRewards.h"
#include "MenuBase.h"

// How a battle royale ended for the player, and what it brought.
// While others still fight he may look on, and come back to this.
class FinishPanelBattleRoyale : public MenuBase {
public:
    void Close() override;
    void Back() override;

    void Observe();
    void NextPlayer();
    void HideObserve();     // back to the result
    void OnRestartClick();  // looks for the next match at once
    void OnLeaveClick();

private:
    Ref<SceneObject> _result, _watching;
    Ref<Label> _title, _labelPosition, _labelKills, _labelBuilt, _labelMined, _labelPlayers, _labelWatched, _advice;
    Ref<FinishPanelRewards> _visualRewards;
    Ref<SceneObject> _buttonSpectate;
    std::vector<Ref<SceneObject>> _honors;  // only a winner sees them
    const Sound* _failSound = nullptr;
    bool _isLeaving = false;

    void OnShow() override;
    void OnFrame() override;
    Routine PlayTune(bool isWon);
    void EndObserving();
    void Watch(bool looksOn);

    DESCRIBE(FinishPanelBattleRoyale, (MenuBase), (Observe, NextPlayer, HideObserve, OnRestartClick, OnLeaveClick),
        (_result, _watching, _title, _labelPosition, _labelKills, _labelBuilt, _labelMined, _labelPlayers,
            _labelWatched, _advice, _visualRewards, _buttonSpectate, _honors, _failSound))
};
