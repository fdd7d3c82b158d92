#pragma once
#include "BossFight.h"
#include "HamsterAttackData.h"
#include "MatchResult.h"
#include "SavePeople.h"

// Directs the story: its opening, one rescue after the other, the boss, its end. What all who play in it need to know stands here.
class HamsterInvasionController : public Component {
public:
    static inline Ref<HamsterInvasionController> instance;
    static inline Ref<SavePeople> currentMission;  // none: the last one is over, or the boss has come
    static inline HamsterAttackData data;
    static inline int allSaved = 0, allKidnapped = 0, allCards = 0, allKills = 0, allHostagesOnStart = 0;
    static inline MatchResult currentResult = MatchResult::Leave;  // until somebody has won
    static inline float timeOfMatch = 0;                           // seconds
    BEGINS_ANEW(data, allSaved, allKidnapped, allCards, allKills, allHostagesOnStart, currentResult, timeOfMatch)

    static Ref<BossFight> Fight() { return instance ? instance->bossFight : nullptr; }
    static bool HasFightBegun() { return Fight() && Fight()->started; }

    // Called by places of the scene that the player reaches
    void TriggerStartMission(int ind);
    void TriggerLeaveMission() {}
    void TriggerStartBossFight();

    void DeactivateGame(bool activateDeathCam);  // nobody fights any more
    void EndGame();
    static std::string GetTimeOfRound();  // ends it

private:
    std::vector<Ref<SavePeople>> saveMissions;
    Ref<BossFight> bossFight;

    DESCRIBE(HamsterInvasionController, (Component), (TriggerStartMission, TriggerLeaveMission, TriggerStartBossFight, EndGame), (saveMissions, bossFight))
};
