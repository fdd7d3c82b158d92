/*
 * From static initialisation on, a listener hears of ended matches; for those of the story it
 * refreshes Stars, and a win is also sent to the services if there is a web host.
 */
#include "StoryResult.h"

#include "Dal/DAL/Api/ProgressAPI.h"
#include "Deeds.h"
#include "HamsterInvasionBattleController.h"
#include "HamsterInvasionController.h"
#include "ModeRules.h"

bool StoryResult::IsStory(GameMode mode) {
    return ModeRules::Of(mode).match == &ClassOf<HamsterInvasionBattleController>();
}

static void Keep(const Deeds::MatchEnded& match) {
    if (!StoryResult::IsStory(match.mode)) return;
    StoryResult::Stars = HamsterInvasionController::WonMissions();
    // Pads missing rescues with false and cuts off extra ones, so that after a story match, won or
    // lost, exactly three entries stand here.
    StoryResult::Stars.resize(StoryResult::MostStars);
    const bool hasAccount = DAL::Settings::HasWebHost();
    if (match.result != MatchResult::Win || !hasAccount) return;
    const auto story = uint8_t(HamsterInvasionController::Number());
    DAL::Legacy::QuestsAPI::End(story, int(HamsterInvasionController::timeOfMatch), StoryResult::Stars);
}
static const Deeds::Listener<Deeds::MatchEnded> ended(&Keep);
