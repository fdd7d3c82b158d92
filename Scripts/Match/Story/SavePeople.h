#pragma once
#include "Engine/Engine.h"

class Drone;
class Hostage;
class Soldier;

// One place of the story where people are carried off: on the object that holds its drones, its people and its soldier.
// It is won when all drones are gone and somebody is still there. The ground of its fight is the height of its object.
class SavePeople : public Component {
public:
    enum class State { PROCESS, WIN, FAIL };

    State state = State::FAIL;  // until it begins
    int kidnappedPeople = 0, killedDrones = 0;

    void PrepareMission();  // collects who is there, once
    void StartMission();    // once
    void CheckMission();    // whoever lifts somebody or leaves says so here
    void LeaveMission();    // the player gives up who is still there
    void Stop();            // nobody wins or loses it any more

    bool HasBegun() const { return _begun; }
    const std::vector<Ref<Drone>>& Drones() const { return drones; }
    const std::vector<Ref<Hostage>>& Hostages() const { return hostages; }
    const Ref<Soldier>& Ally() const { return soldier; }
    float Ground() const { return Object()->Position().y; }  // heights of drones count from here

private:
    std::vector<Ref<Drone>> drones;
    std::vector<Ref<Hostage>> hostages;
    Ref<Soldier> soldier;
    std::string textStartMission, textCompleteKey, textFailKey;  // keys of texts
    bool _prepared = false, _begun = false;
    Routine _wave;

    Routine SendDrones();
    bool HasRoomInTheAir() const;
    int Remaining() const { return int(hostages.size()) - kidnappedPeople; }
    void Win();
    void Fail();
    void End(State how);

    DESCRIBE(SavePeople, (Component), (state, kidnappedPeople, killedDrones, StartMission, LeaveMission, HasBegun),
        (textStartMission, textCompleteKey, textFailKey))
};
DESCRIBE_ENUM(SavePeople::State, (PROCESS, WIN, FAIL))
