#include "StoryResult.h"

#include "Dal/DAL/Api/ProgressAPI.h"
#include "Deeds.h"
#include "GameMode.h"
#include "HamsterInvasionController.h"

static void Keep(const Deeds::MatchEnded& match) {
    constexpr uint8_t mission = 1;
    if (match.mode != GameMode::HamsterInvasion) return;
    StoryResult::Stars = HamsterInvasionController::WonMissions();
    StoryResult::Stars.resize(StoryResult::MostStars);
    const bool hasAccount = DAL::Settings::HasWebHost();
    if (match.result == MatchResult::Win && hasAccount) DAL::Legacy::QuestsAPI::End(mission, int(HamsterInvasionController::timeOfMatch), StoryResult::Stars);
}
static const Deeds::Listener<Deeds::MatchEnded> ended(&Keep);
