/*
 * Subscribes to events of the match, the timer and the waves and writes what they bring into
 * labels, so the counters change only when something is told. The other half is the offer to go
 * on: ShowOurRespawns opens it, and it ends either through OnADSButton and GoOn, which broadcasts
 * the replay, or through OnADSOfferClose, which completes the match. Both GoOn and OnADSOfferClose
 * act only while _adsOffer is active.
 */
#include "ArenaPanel.h"

#include "AdvertisingViewer.h"
#include "ArenaController.h"
#include "BaseTimer.h"
#include "BattleController.h"
#include "ClockText.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Style.h"
#include "Engine/Interface/WidgetMotion.h"
#include "Engine/Sound/Sounds.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "ScoreSwitch.h"
#include "Waves.h"

void ArenaPanel::OnCreated() {
    // Hides the parent, which Show turns on again with the first value.
    for (const Ref<Label>& counter : {_wavesLabel, _enemyLabel, _timeLabel, _scoreLabel})
        counter->Object()->Parent()->SetActive(false);
    BaseMatchController::onScore.Add({this, [this](int score) { Show(_scoreLabel, Text::Grouped(score)); }});
    BaseTimer::onTimeLeft.Add({this, &ArenaPanel::ShowTimeLeft});
    Waves::onEnemies.Add({this, &ArenaPanel::ShowEnemies});
    Waves::onWave.Add({this, &ArenaPanel::ShowWave});
    Localization::onChanged.Add({this, &ArenaPanel::NameWave});
    ArenaController::onRespawnOffer.Add({this, &ArenaPanel::ShowOurRespawns});
}
void ArenaPanel::Show(const Ref<Label>& counter, const std::string& text) {
    counter->SetText(text);
    counter->Object()->Parent()->SetActive(true);
}

void ArenaPanel::ShowWave(int wave) {
    _wave = wave;
    NameWave();
    // Borrows the text that NameWave has just written, so it must come after it.
    _currentWaveLabel->SetText(_wavesLabel->Text() + "!");
    if (wave > 1) _banner->SetActive(true);
    Sounds::Play(wave > 1 ? _clipWave : _clipBegins);
}
void ArenaPanel::NameWave() {
    // A change of language also leads here, perhaps before the first wave, when _wave is still 0
    // and the counter must stay hidden.
    if (_wave) Show(_wavesLabel, Localization::Text("0604") + " " + std::to_string(_wave));
}

void ArenaPanel::ShowEnemies(int enemies) {
    Show(_enemyLabel, std::to_string(enemies));
    if (enemies > 0) return;
    _currentWaveLabel->SetText(Localization::Text("arena.cleared", _wave));
    _banner->SetActive(true);
}

void ArenaPanel::ShowTimeLeft(int64_t seconds) {
    constexpr int64_t last = 20;
    Show(_timeLabel, ClockText(seconds));
    // Exactly 20 still counts as near, so the motion plays at each report from 20 down.
    if (seconds > last) return;
    _timeLabel->SetColor(Style::ColorOf("danger"));
    _timeLabel->Object()->GetOrAdd<WidgetMotion>()->Play("second passes");
}

// Both stand above the sight: what is announced waits for his answer.
void ArenaPanel::OnFrame() { _announcements->SetActive(!_adsOffer->OwnActive()); }
void ArenaPanel::ShowOurRespawns(int haveRespawns, int maxRespawns) {
    _infoLabels->SetText(Localization::Text("1210", haveRespawns, maxRespawns));
    _adsOffer->SetActive(true);
    ScoreSwitch::Close();
}

void ArenaPanel::OnADSButton() {
    AdvertisingViewer::PrepareToShow(AdViewCategory::ARENA_RESPAWN, {this, &ArenaPanel::GoOn});
}

// The offer may have been declined meanwhile, or the battle left.
void ArenaPanel::GoOn() {
    if (!_adsOffer || !_adsOffer->OwnActive()) return;
    // Closing it before the broadcast makes a second answer find it inactive and do nothing.
    _adsOffer->SetActive(false);
    Events::BroadcastString("Replay");
}
void ArenaPanel::OnADSOfferClose() {
    if (!_adsOffer->OwnActive()) return;
    _adsOffer->SetActive(false);
    if (const Ref<BaseMatchController> match = BattleController::GetController()) match->ForceCompleteMatch();
}
