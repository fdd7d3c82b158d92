#pragma once
#include "ShipFlight.h"
#include "ShipMoods.h"
#include "VirtualPlayer.h"

class Drone;

// The ship that has sent the drones. It cruises over the water, throws wind-up crabs,
// lets others glide down, and calls drones each time that it has lost a fifth; until
// they have left it nothing hurts it. Many light hits do more than a heavy one.
class Boss : public Component {
public:
    enum class State { IDLE, COMBAT, SPAWN_DRONES, DIED };

    float hp = 0;
    Ref<SceneObject> spaceShip;  // what one sees and hits

    void SetupSpecs();
    void ForceEnable() { SwitchState(State::COMBAT); }
    void SwitchState(State newState);
    void TurretAttack(const Vector3& hitPoint);
    float Hitted(float damage, const Vector3& where, const std::string& weapon = "");  // answers what it has taken
    bool IsImmortal() const { return immortal; }
    State Now() const { return state; }

private:
    float rapidHamsters = 9, rapidParaHamsters = 17;  // seconds between volleys
    float damageHamsters = 14, damageParaHamsters = 8, damageFromTurrets = 28;
    float distToSlowdown = 10, flySpeedHor = 3;
    Ref<SceneObject> waypointsParent;  // it cruises between what is below
    std::vector<Ref<SceneObject>> paraHamstersPoints;
    Ref<SceneObject> gunBarrel, _bay;  // where crabs and drones come out
    Ref<ShipFlight> _flight;
    Ref<ShipMoods> _moods;

    State state = State::IDLE;
    bool immortal = false;
    std::vector<float> hpBarriers;  // each calls drones once, the next one at the end
    Ref<SceneObject> targetWaypoint;
    float rapidHamstersCur = 0, rapidParaHamstersCur = 0;
    Routine _hamsters, _paraHamsters;
    int nameId = 0;
    std::shared_ptr<VirtualPlayer> _record;

    void OnCreated() override;
    void OnFrame() override;
    void ChooseWaypoint();
    void Cruise();
    void SetImmortal(bool on);

    Routine ShootHamsters();
    Routine ShootParaHamsters();
    void SpawnHamster();
    void SpawnParaHamster();
    Routine LaunchDrones(int count);
    void SpawnDrone(int group);
    void Die(const std::string& weapon);
    void TakeHit(float& much, const Vector3& where, const std::string& weapon) { much = Hitted(much, where, weapon); }
    Routine Sink();

    DESCRIBE(Boss, (Component), (hp, spaceShip, SetupSpecs, ForceEnable, SwitchState, Hitted, IsImmortal, Now),
        (waypointsParent, paraHamstersPoints, gunBarrel, _bay, _flight, _moods, distToSlowdown, flySpeedHor))
};
DESCRIBE_ENUM(Boss::State, (IDLE, COMBAT, SPAWN_DRONES, DIED))
