#pragma once
#include "BuildInGameDamage.h"
#include "Engine/Interface/Interface.h"

// What is left of the thing that the player strikes at, for a moment after each blow.
class StruckThing : public Component {
    Ref<ProgressBar> _life;
    Routine _leaving;

    void OnCreated() override { BuildInGameDamage::onHit.Add({this, &StruckThing::Show}); }
    void OnActivated() override { _life->Object()->SetActive(false); }
    void Show(float before, float left, float most) {
        if (!IsActive()) return;
        if (!_life->Object()->OwnActive()) _life->SetValue(before / most), _life->SetLoss(0);
        _life->Object()->SetActive(true);
        _life->SetValue(left / most);
        _leaving.Stop();
        _leaving = Start(Leave(left > 0 ? 1.5f : 0.3f));
    }
    Routine Leave(float after) {
        co_await Seconds(after);
        _life->Object()->SetActive(false);
    }

    DESCRIBE(StruckThing, (Component), (), (_life))
};
