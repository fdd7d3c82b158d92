#pragma once
#include "Engine/Interface/Interface.h"

// What records the screen on devices that can, and shares the video.
struct ScreenRecorder {
    virtual ~ScreenRecorder() = default;
    virtual void Record() = 0;  // begins, or goes on after a pause
    virtual void Pause() = 0;
    virtual void Stop() = 0;
    virtual void Share() = 0;  // asks the player with whom
};

// The buttons with which a player records what he plays. Here nothing records, so they aren't there. A recording goes
// on from scene to scene. For a video of half a minute that he has shared he gets a gem, up to three times a day.
class EveryplayButtonsController : public Component {
public:
    enum class EveryplayState { Idle, Rec, RecPause, RecResume, RecFin, Disabled };
    static inline std::shared_ptr<ScreenRecorder> Recorder;
    static constexpr int UPLOAD_REWARD = 1;  // gems

    void Record();
    void Pause();
    void Stop();
    void OnShareBtnClick() { Recorder->Share(); }
    void OnUploadStart();  // he has shared it

private:
    static inline EveryplayState _state = EveryplayState::Idle;
    static inline double _since = 0;
    static inline double _recTotalTime = 0;  // seconds of the present recording, until `_since`
    static inline double _recLastTime = 0;   // and of the last one
    BEGINS_ANEW(Recorder, _state, _since, _recTotalTime, _recLastTime)

    Ref<SceneObject> recordButton, pauseButton, stopButton, shareButton;
    Ref<SceneObject> recLabel, reward;  // what the buttons are for; what is paid today
    Ref<Label> timerLabel, rewardLabel;

    void OnCreated() override;
    void OnFrame() override;
    void SetState(EveryplayState state);
    void Show();
    static double RecordedTime();
    static int GetTodayReward();  // how often it is still paid

    DESCRIBE(EveryplayButtonsController, (Component), (Record, Pause, Stop, OnShareBtnClick),
        (recordButton, pauseButton, stopButton, shareButton, recLabel, reward, timerLabel, rewardLabel))
};
