#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

// The groups by their names; a further one works without.
enum class AchievementType { Kill, Wins, Level, SpendCoins, CreateSkin };

struct AchievementGroup;

// One step of a group. How the platform tells and keeps it says whoever derives from it.
class Achievement {
public:
    const AchievementGroup* group = nullptr;
    int orderInGroup = 0;  // from 1
    int gemReward = 0, coinReward = 0;
    int requiredConditionValue = 0;

    virtual ~Achievement() = default;
    virtual bool isUnlocked() const = 0;
    virtual bool ProgressAchievement() = 0;  // unlocks it when that is due, and answers whether it did
    virtual std::string GetNativeId() const = 0;
    virtual std::string GetNativeName() const = 0;
    virtual std::string GetNativeDescription() const = 0;

protected:
    void GetReward() const;  // to be called in the frame in which it is marked
};

// Steps that count the same.
struct AchievementGroup {
    std::string key;                 // by which the platform's achievements of it are asked for
    std::string textureName;         // its icon
    std::vector<std::string> ids;    // of its steps
    std::function<int()> counter;    // how far the player has come
    std::vector<int> steps, reward;  // how far he has to come for each, and its gems
    bool isOpen = true;              // otherwise nobody can get on in it yet
    std::vector<std::shared_ptr<Achievement>> achievements;

    bool condition(int required) const { return counter() >= required; }
};
