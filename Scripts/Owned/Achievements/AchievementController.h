#pragma once
#include <map>

#include "Achievement.h"
#include "Engine/Routines/Routine.h"
#include "ServerCopy.h"

// The goals that a player has for months, in groups. What counts for them is kept elsewhere, so whatever was done
// without the game service counts as soon as he is signed in there; each reward is his once. What he has got stands in
// a record of the account: it changes in the same frame as his gems, and the server takes both or neither.
class AchievementController : public Referable {
public:
    using Achievements = std::vector<std::shared_ptr<Achievement>>;

    static inline std::shared_ptr<AchievementController> instance;
    static inline HandlerList<> AchievementLoadEvent;  // the groups have changed
    static inline bool isAchievementsLoaded = false;
    static void Initialize();  // with the program

    AchievementController();
    virtual ~AchievementController() = default;
    virtual void ResetNative() = 0;
    virtual Achievements GetAchievements(const std::string& keyGroup) = 0;

    static const std::vector<AchievementGroup>& GetAchievementGroups();  // none without an instance
    static void FillAchievementGroups();                                 // once the platform has told what there is
    // Those of a group that are due. Answers which ones.
    static Achievements UnlockAchievement(AchievementType type);
    // All groups, as soon as the player is in the garage and can be paid.
    static void CheckSoon();
    static bool IsRewardWaiting();  // also for who isn't signed in

    // The record of what he was paid for.
    using Progress = std::map<std::string, bool>;
    static Progress GetProgress();
    static void SetProgress(const Progress& progress);
    static void SetProgress(const std::string& id, bool isUnlocked);
    static bool isPrefsAchievementUnlocked(const std::string& id);

private:
    static Routine LoadProgress();
    static Routine Check();
    static Routine Tell(Achievements earned);

    std::vector<AchievementGroup> _groups;
    static ServerCopy _copy;
    static inline Routine _check;
    BEGINS_ANEW(instance, isAchievementsLoaded, _check)
};
