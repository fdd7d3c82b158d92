#pragma once
#include <memory>
#include <vector>

#include "SoftTask.h"

// The prizes of the marathon, one for each day, as the configuration has them.
namespace SoftTasks::Marathon {
    std::vector<std::shared_ptr<SoftTask>> GetAllMarathonTasks();
    // For something that the player has already: he gets what it is worth, in coins or gems, and never less than a
    // little. Which of them, chance says; but for each place in a list always the same, whenever and wherever he looks.
    void ReplacePrize(SoftTask& task, int place);
}
