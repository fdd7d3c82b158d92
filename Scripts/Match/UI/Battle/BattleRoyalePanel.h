#pragma once
#include "BattleRoyaleTimer.h"
#include "Engine/Interface/Interface.h"

// What the screen of a battle has more in a battle royale: the wait for the take-off
// and who is there, then how many live, where the storm is in its course, and what
// the jump key does in the air. Match, flight and storm tell it; nothing hangs on it.
class BattleRoyalePanel : public Component {
public:
    void Jump();  // for who touches the button

private:
    Ref<SceneObject> _warmUp;
    Ref<Label> _takeOff, _gathered, _lastSeconds;
    std::vector<Ref<SceneObject>> _stats;  // from the take-off to the end
    Ref<Label> _labelTimer, _lastPlayers;  // until all is storm; who live
    Ref<SceneObject> _storm, _course;      // the course has a bar for each circle, the first one is copied
    Ref<Label> _stateLabel;
    Ref<SceneObject> _buttonOut, _beforeJump;
    Ref<Label> _untilJump;
    Ref<Label> _deed;
    const Sound *_clipBegins = nullptr, *_clipHint = nullptr, *_clipSecond = nullptr;
    const Sound *_clipCircle = nullptr, *_clipStorm = nullptr;
    BattleRoyaleTimer::StormState _state = BattleRoyaleTimer::StormState::WAITPLAYERS;
    int64_t _lasts = 0;      // seconds
    int64_t _timeLeft = -1;  // of it
    bool _isFew = true;      // unless there are more
    float _floats = 0;       // seconds high up under the glider

    void OnCreated() override;
    void OnFrame() override;
    void ShowJump() const;
    void ShowWaitForLand() const;
    void WarnOfLast(int alive);
    void WarmUpOver();
    void HelpNewcomer();
    void HelpWhoFloats();
    void UpdateState(BattleRoyaleTimer::StormState state, int64_t seconds);
    void ShowTimeLeft(int64_t seconds);
    void CountDown(bool hasPassed) const;
    void ShowCourse(const ZoneCycles& from, const ZoneCycles& to, float share);

    DESCRIBE(BattleRoyalePanel, (Component), (Jump),
        (_warmUp, _takeOff, _gathered, _lastSeconds, _stats, _labelTimer, _lastPlayers, _storm, _course, _stateLabel,
            _buttonOut, _beforeJump, _untilJump, _deed, _clipBegins, _clipHint, _clipSecond, _clipCircle, _clipStorm))
};
