/*
 * Keeps the arena's numbers on the screen up to date: OnCreated ties the labels to the events of
 * ArenaController, and ShowWave writes the wave in two places.
 */
#include "ArenaPanel.h"

#include "ArenaController.h"
#include "Engine/Data/Localization.h"
#include "ModeController.h"

void ArenaPanel::OnCreated() {
    Object()->SetActive(ModeController::isArena);
    ArenaController::onScore.Add({this, [this](int score) { _scoreLabel->SetText(std::to_string(score)); }});
    ArenaController::onEnemies.Add({this, [this](int enemies) { _enemyLabel->SetText(std::to_string(enemies)); }});
    ArenaController::onWave.Add({this, &ArenaPanel::ShowWave});
}

// The second label, with its exclamation mark, is filled for wave 1 too, but the banner is
// switched on only from wave 2.
void ArenaPanel::ShowWave(int wave) {
    const std::string text = Localization::Text("0604") + " " + std::to_string(wave);
    _wavesLabel->SetText(text);
    _currentWaveLabel->SetText(text + "!");
    if (wave > 1) _banner->SetActive(true);
}
