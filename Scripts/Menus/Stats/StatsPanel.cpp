/*
 * Pairs localized captions with the player's name, level, score, wins and number. The values are
 * read once for each call, so later changes show only after FillPersonalInfo runs again.
 */
#include "StatsPanel.h"

#include "ArenaController.h"
#include "Dal/DAL/Settings.h"
#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "UserData.h"
#include "UserStatistic.h"

void StatsPanel::FillPersonalInfo() {
    _nameField->SetData(Localization::Text("0137"), UserData::Name);
    _levelField->SetData(Localization::Text("0103"), std::to_string(UserData::Level));
    _scoreField->SetData(Localization::Text("0101"), Text::Grouped(UserData::Score));
    const int score = UserStatistic::MaxScoreArena;
    // With 0 wins and an arena score the field shows the wave reached; a single win brings the
    // wins back.
    const bool isOnlyInArena = !UserStatistic::Wins && score > 0;  // nobody wins there
    if (isOnlyInArena)
        _winsField->SetData(Localization::Text("stats.wave"), std::to_string(ArenaController::WaveAt(score)));
    else _winsField->SetData(Localization::Text("0102"), Text::Grouped(UserStatistic::Wins));
    _idField->SetData(Localization::Text("0355"), std::to_string(DAL::Settings::UserId()));
}
