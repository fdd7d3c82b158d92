#pragma once
#include "BattleRoyaleBoxes.h"
#include "ConfigurationValues.h"
#include "Engine/Interface/Interface.h"
#include "Events.h"

// What is left of the thing that the player strikes at, for a moment after each blow. Whoever shoots at what only a
// tool breaks is shown that, but not while he fights somebody: then it was a stray round.
class StruckThing : public Component {
    Ref<ProgressBar> _life;
    Ref<SceneObject> _tool;
    Routine _leaving;
    double _fought = -1000;  // when the player last hit somebody

    void OnCreated() override {
        if (ConfigurationValues::GetConfigBool("BreakingValueBar_"))
            BuildInGameDamage::onHit.Add({this, &StruckThing::ShowLife});
        BattleRoyaleBoxes::onVain.Add({this, &StruckThing::ShowTool});
        const auto noteFight = [this](const Vector3&, float, bool, bool) {
            _fought = Time::Now();
            _tool->SetActive(false);
        };
        Events::onAddHitLabel.Add({this, noteFight});
    }
    void OnActivated() override { Hide(); }
    void Hide() const {
        _life->Object()->SetActive(false);
        _tool->SetActive(false);
    }

    void ShowTool() {
        constexpr double fight = 4;  // seconds since the last hit
        if (Time::Now() > _fought + fight) Show(_tool, 1.5f);
    }
    void ShowLife(float before, float left, float most) {
        if (!_life->Object()->OwnActive()) {
            _life->SetValue(before / most);
            _life->SetLoss(0);
        }
        Show(_life->Object(), left > 0 ? 1.5f : 0.3f);
        _life->SetValue(left / most);
    }
    void Show(const Ref<SceneObject>& part, float seconds) {
        if (!IsActive()) return;
        if (!part->OwnActive()) Hide();
        part->SetActive(true);
        _leaving.Stop();
        _leaving = Start(Leave(seconds));
    }
    Routine Leave(float seconds) {
        co_await Seconds(seconds);
        Hide();
    }

    DESCRIBE(StruckThing, (Component), (), (_life, _tool))
};
