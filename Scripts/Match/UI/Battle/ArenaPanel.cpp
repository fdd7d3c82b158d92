#include "ArenaPanel.h"

#include "AdvertisingViewer.h"
#include "ArenaController.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "ModeController.h"

void ArenaPanel::OnCreated() {
    Object()->SetActive(ModeController::isArena);
    ArenaController::onScore.Add({this, [this](int score) { _scoreLabel->SetText(std::to_string(score)); }});
    ArenaController::onEnemies.Add({this, [this](int enemies) { _enemyLabel->SetText(std::to_string(enemies)); }});
    ArenaController::onWave.Add({this, &ArenaPanel::ShowWave});
    if (ModeController::isArena) ArenaController::onRespawnOffer.Add({this, &ArenaPanel::ShowOurRespawns});
}

void ArenaPanel::ShowWave(int wave) {
    const std::string text = Localization::Text("0604") + " " + std::to_string(wave);
    _wavesLabel->SetText(text);
    _currentWaveLabel->SetText(text + "!");
    if (wave > 1) _banner->SetActive(true);
}

void ArenaPanel::ShowOurRespawns(int haveRespawns, int maxRespawns) {
    _infoLabels->SetText(Localization::Text("1210", haveRespawns, maxRespawns));
    _adsOffer->SetActive(true);
}

void ArenaPanel::OnADSButton() { AdvertisingViewer::PrepareToShow(AdViewCategory::ARENA_RESPAWN, {this, &ArenaPanel::GoOn}); }

// The offer may have been declined meanwhile, or the battle left.
void ArenaPanel::GoOn() {
    if (!_adsOffer || !_adsOffer->OwnActive()) return;
    _adsOffer->SetActive(false);
    Events::BroadcastString("Replay");
}
void ArenaPanel::OnADSOfferClose() {
    if (!_adsOffer->OwnActive()) return;
    _adsOffer->SetActive(false);
    Events::MatchCompleted();
}
