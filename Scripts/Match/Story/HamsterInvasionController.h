#pragma once
#include "BossFight.h"
#include "Cutscene.h"
#include "HamsterAttackData.h"
#include "MatchResult.h"
#include "SavePeople.h"

// Directs the story: its opening, one rescue after the other, the
// boss, its end. What all who play in it need to know stands here.
class HamsterInvasionController : public Component {
public:
    static inline Ref<HamsterInvasionController> instance;
    static inline Ref<SavePeople> currentMission;  // none: the last one is over, or the boss has come
    static inline HamsterAttackData data;
    static inline int allSaved = 0, allKidnapped = 0, allCards = 0, allKills = 0, allHostagesOnStart = 0;
    static inline MatchResult currentResult = MatchResult::Leave;  // until it is decided
    static inline float timeOfMatch = 0;                           // seconds, from the first rescue to the end
    BEGINS_ANEW(data, allSaved, allKidnapped, allCards, allKills, allHostagesOnStart, currentResult, timeOfMatch)

    static inline HandlerList<const std::string&> onSay;  // what the player is told
    static inline HandlerList<> onDecided;                // he has won or lost

    static Ref<BossFight> Fight() { return instance ? instance->bossFight : nullptr; }
    static std::vector<bool> WonMissions();                           // each in its place; empty outside the story
    static int Number() { return instance ? instance->_number : 1; }  // of this story among those that one can choose
    static bool HasFightBegun() { return Fight() && Fight()->started; }
    static bool IsRunning() { return instance && instance->_clockRuns; }  // the player can do something
    static bool IsDecided() { return currentResult != MatchResult::Leave; }
    static std::string GetTimeOfRound();

    // In the order in which one comes to them.
    const std::vector<Ref<SavePeople>>& Missions() const { return saveMissions; }
    // Where the player is to go; none while he is where he is needed.
    Ref<SceneObject> Goal() const;

    // Called by places of the scene that the player reaches
    void TriggerStartMission(int ind);
    void TriggerLeaveMission() {}
    void TriggerStartBossFight();

    void EndGame();         // the boss is down
    void Lose();            // the player is dead
    void DeactivateGame();  // whoever threatens him is gone

private:
    std::vector<Ref<SavePeople>> saveMissions;
    // What the player comes to after the first one, in this order; off once he has been there.
    std::vector<Ref<SceneObject>> waysOn;
    Ref<BossFight> bossFight;
    Ref<Cutscene> cutsceneStart, cutsceneEnd;
    int _number = 1;
    bool _clockRuns = false;

    void OnCreated() override;
    void OnFirstRun() override { Start(Tell()); }
    void OnFrame() override;
    void Prepare();
    Routine Tell();
    Routine Close();
    bool Decide(MatchResult result);
    void LeaveMission();

    DESCRIBE(HamsterInvasionController, (Component),
        (TriggerStartMission, TriggerLeaveMission, TriggerStartBossFight, EndGame, GetTimeOfRound, allSaved,
            allKidnapped, allCards, allKills),
        (saveMissions, waysOn, bossFight, cutsceneStart, cutsceneEnd, _number))
};
