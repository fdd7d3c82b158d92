#pragma once
#include "SoftTask.h"

namespace SoftTasks {
    // Keeps the player's quests.
    class SoftTaskController {
    public:
        // Whatever quests could count is told here. In this edition nobody plays by it: the lists that it would move are not shown.
        static void ProgressTask(SoftTask::Type, int /*addProgress*/, const SoftTask::Data& /*additionalData*/ = {}) {}
    };
}
