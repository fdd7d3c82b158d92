#pragma once
#include "Engine/Drawing/StandsOut.h"
#include "Engine/Engine.h"

class AimingTurret;
class Drone;
class NavigationAgent;
class SavePeople;
class WeaponController;

// Fights beside the player where people are to be rescued: walks about, aims at drones, misses some, reloads. He draws
// their fire; what he hits he doesn't hurt. Before and after the fight he looks at the player.
class Soldier : public Component, public StandsOut {
public:
    enum class State { WAKE, ATTACK_TARGET, GO_TO_NODE, LOOK_AT_PLAYER };

    Ref<SceneObject> target;  // what he aims at; a drone that shoots at him sets its own ship

    static const std::vector<Ref<Soldier>>& AllInScene() { return allInScene; }

    void SwitchState(State newState);
    State Now() const { return state; }
    int Rounds() const { return ammoCurrent; }  // left in his magazine
    bool IsReloading() const { return _reloading.IsRunning(); }

private:
    static inline std::vector<Ref<Soldier>> allInScene;
    BEGINS_ANEW(allInScene)

    std::string weapon = "None";
    float shootDistance = 15;
    float rapidDefault = 0.2f;  // seconds between shots
    int ammoDefault = 20;
    Ref<SceneObject> waypointsParent;  // he walks between what lies below it
    Ref<SceneObject> weaponPoint, rotator_arms;
    Ref<Animator> anim;
    Ref<NavigationAgent> nav;
    Ref<AimingTurret> aim;

    State state = State::WAKE;
    Ref<WeaponController> _gun;
    Ref<SceneObject> _chosen;  // the target that he has found by himself
    int ammoCurrent = 0;
    float rapidCurrent = 0;
    double _calls = 0;  // when he may again
    Routine _reloading;

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override { std::erase(allInScene, this); }

    Ref<SavePeople> Mission() const;
    void Fight();
    void Walk();
    void ChooseTarget();
    bool MayShoot() const;
    void Shoot();
    Routine Reload();
    void AimAtTarget();
    void Greet();
    void Call(const std::string& what);

    DESCRIBE(Soldier, (Component), (SwitchState, Now, Rounds, IsReloading),
        (weapon, shootDistance, rapidDefault, ammoDefault, waypointsParent, weaponPoint, rotator_arms, anim, nav, aim))
};
DESCRIBE_ENUM(Soldier::State, (WAKE, ATTACK_TARGET, GO_TO_NODE, LOOK_AT_PLAYER))
