#pragma once
#include <vector>

#include "Engine/Time/RunState.h"
#include "GameMode.h"

// What the last run of the story has come to, for whoever shows it in the scene behind. Only a victory counts: the
// services hear of it, and keep the best one.
class StoryResult {
public:
    static bool IsStory(GameMode mode);  // each mission has one of its own
    static constexpr size_t MostStars = 3;
    static inline std::vector<bool> Stars;  // one for each rescue, in their order: whether it was won
    BEGINS_ANEW(Stars)
};
