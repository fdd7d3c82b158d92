/*
 * Fills the story's part of the result from the last match and the invasion's totals, or hides it
 * after other modes. After a victory a routine then lights the earned stars one after another.
 */
#include "StoryFinish.h"

#include "BattleResults.h"
#include "Engine/Data/Localization.h"
#include "HamsterInvasionController.h"
#include "StoryResult.h"

void StoryFinish::Show() {
    for (const Ref<SceneObject>& star : _stars) star->SetActive(false);  // each one that comes is heard
    Object()->SetActive(StoryResult::IsStory(BattleResults::LastGameMode));
    if (!Object()->IsActive()) return;
    const bool isWon = BattleResults::MatchResult == MatchResult::Win;
    _line->SetText(Localization::Text(isWon ? "story.won" : "story.lost"));
    _saved->SetText(std::to_string(HamsterInvasionController::allSaved));
    _carriedOff->SetText(std::to_string(HamsterInvasionController::allKidnapped));
    _time->SetText(HamsterInvasionController::GetTimeOfRound());
    _noStars->SetActive(!isWon);
    if (isWon) Start(ShowStars());
}

Routine StoryFinish::ShowStars() {
    constexpr float first = 0.8f, next = 0.5f;  // seconds
    co_await Seconds(first);
    // The shorter of both lists sets the end, and a star not earned costs no time: with the first
    // and third earned, they come after 0.8 and 1.3 seconds.
    for (size_t i = 0; i < _stars.size() && i < StoryResult::Stars.size(); i++) {
        if (!StoryResult::Stars[i]) continue;
        _stars[i]->SetActive(true);
        co_await Seconds(next);
    }
}
