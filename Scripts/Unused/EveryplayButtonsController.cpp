/*
 * Runs the recording buttons as a state machine. Each button first commands the recorder, then
 * SetState settles the recorded time and Show sets the buttons by the new state. State and times
 * are static, so they outlast the component of a single scene. The daily reward is counted in the
 * stored settings of the account and paid in OnUploadStart.
 */
#include "EveryplayButtonsController.h"

#include "AddToPlayer.h"
#include "ConfigurationValues.h"
#include "Currency.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Text/Text.h"
#include "GetServerDateTime.h"
#include "InterfaceSoundController.h"
#include "Messages.h"

using enum EveryplayButtonsController::EveryplayState;

static constexpr int MIN_VIDEO_DURATION = 30, REWARD_MAX_CNT = 3;
static constexpr const char *rewardDate = "EveryplayRewDate", *rewardsLeft = "EveryplayRewCnt";

void EveryplayButtonsController::OnCreated() {
    // Checked again in each scene: Disabled can become Idle, while a recording under way keeps its
    // state.
    const bool isThere = Recorder && ConfigurationValues::GetConfigBool("EveryplayActive");
    if (!isThere) _state = Disabled;
    else if (_state == Disabled) _state = Idle;
    Show();
}
void EveryplayButtonsController::OnFrame() {
    // Fractions are dropped: 75.8 seconds show as 01:15.
    const int seconds = int(RecordedTime());
    timerLabel->SetText(Text::Format("{0:00}:{1:00}", seconds / 60, seconds % 60));
}

double EveryplayButtonsController::RecordedTime() {
    // Earlier stretches plus the running one: 20 seconds before a pause and 5 after it give 25.
    // While paused only the total counts.
    return _recTotalTime + (_state == Rec || _state == RecResume ? Time::Real() - _since : 0);
}
void EveryplayButtonsController::SetState(EveryplayState state) {
    // Must come before `_since` and `_state` change, because RecordedTime reads both.
    _recTotalTime = RecordedTime();
    // Kept before the total is cleared, since Stop and OnUploadStart judge the video by it.
    if (state == RecFin) _recLastTime = _recTotalTime;
    if (state == RecFin || state == Idle) _recTotalTime = 0;
    _since = Time::Real();
    _state = state;
    Show();
}
void EveryplayButtonsController::Show() {
    Object()->SetActive(_state != Disabled);
    if (_state == Disabled) return;
    const bool isRunning = _state == Rec || _state == RecResume, isOpen = isRunning || _state == RecPause;
    recordButton->SetActive(!isRunning);
    pauseButton->SetActive(isRunning);
    stopButton->SetActive(isOpen);
    shareButton->SetActive(_state == RecFin);
    recLabel->SetActive(_state == Idle);
    timerLabel->Object()->SetActive(isOpen);
    reward->SetActive(GetTodayReward() > 0);
    rewardLabel->SetText("+" + std::to_string(UPLOAD_REWARD));
}

void EveryplayButtonsController::Record() {
    Recorder->Record();
    SetState(_state == RecPause ? RecResume : Rec);
}
void EveryplayButtonsController::Pause() {
    Recorder->Pause();
    SetState(RecPause);
}
void EveryplayButtonsController::Stop() {
    Recorder->Stop();
    SetState(RecFin);
    // With no reward left today, neither message about the length appears.
    if (!GetTodayReward()) return;
    if (_recLastTime >= MIN_VIDEO_DURATION) Messages::Show(Localization::Text("0625"), 3);
    else Messages::Show(Localization::Text("0627", MIN_VIDEO_DURATION), 6);
}

int EveryplayButtonsController::GetTodayReward() {
    StoredSettings& stored = StoredSettings::Account();
    const std::string today = GetServerDateTime::dtm.Print("dd:MM:yyyy");
    // Asking also refills: the first call on another server date stores that date together with a
    // full count of 3.
    if (stored.Get(rewardDate, "") != today) stored.Change({{rewardDate, today}, {rewardsLeft, REWARD_MAX_CNT}});
    return stored.Get(rewardsLeft, 0);
}
void EveryplayButtonsController::OnUploadStart() {
    const int left = GetTodayReward();
    // The length isn't rounded, so 29.5 seconds earn nothing.
    if (_recLastTime >= MIN_VIDEO_DURATION && left > 0) {
        StoredSettings::Account().Set(rewardsLeft, left - 1);
        AddToPlayer::AddEnergy(UPLOAD_REWARD);
        LogCurrency::Write(UPLOAD_REWARD, CurrencyLogCategory::EVERYPLAY, *Currency::Energy);
        InterfaceSoundController::PlaySound(Sound::Find("interface/reward"));
    }
    SetState(Idle);
}
