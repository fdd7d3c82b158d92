#pragma once
#include "RatingController.h"
#include "UserData.h"

// The squad that goes into rooms together. So far everybody is alone.
class GroupController {
public:
    static bool IsLeader() { return false; }
    static int Size() { return 1; }
    static int GetMaxLevel() { return UserData::Level; }
    static int GetMaxRating() { return RatingController::Instance().PlayerRating(); }
    static std::vector<std::string> GetIdsForRelay() { return {}; }  // of the others, whose places are kept
};
