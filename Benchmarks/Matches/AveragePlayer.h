#pragma once
#include "BotController.h"
#include "PlayerManager_2.h"

// Plays this machine's character as a person of middling skill does, and has no more than the controls: he needs a moment until he acts on
// what he sees or feels, aims a little beside it, seldom stands still, backs away from what bites, and takes what lies around when he lacks it.
class AveragePlayer : public Component {
public:
    float reaction = 0.3f;  // seconds
    float error = 1;        // degrees that his aim is off
    float haste = 320;      // degrees a second that he turns at most

private:
    Ref<PlayerManager_2> _me;
    Ref<BotController> _enemy;
    double _acts = 0, _looks = 0, _aims = 0, _turns = 0, _plans = 0, _stuck = 0;  // times of the game
    Vector3 _miss, _nextMiss;                                                     // of his aim, in degrees
    float _side = 1;
    std::vector<Vector3> _way;  // its corners, the next one last
    Vector3 _where;             // he was when he last got ahead

    void OnFirstRun() override;
    void OnFrame() override;
    void Feel();
    void Notice();
    bool Sees(const BotController& bot) const;
    void Fight();
    void Walk();
    void Plan();
    Vector3 Goal() const;
    void TakeBestWeapon(float away) const;
    float Turn(const Vector3& toward) const;  // answers how many degrees are missing
    bool CanStep(const Vector3& direction) const;

    DESCRIBE(AveragePlayer, (Component), (reaction, error, haste))
};
