#pragma once
#include "Engine/Engine.h"

class AimingTurret;
class Drone;
class FaceTarget;

// The harbor's battery for the fireworks of its feasts. Once a card has woken it, it opens and fires at the boss.
// Drones that shoot at it make it close until they are all gone; its vane shows where they are.
class Turret : public Component {
public:
    enum class State { DISABLED, ENABLED, ENABLING, ATTACKED_BY_DRONE };

    void SwitchState(State newState);
    void ForceEnable() { SwitchState(State::ENABLING); }
    void CheckPlayerHasCard();
    void AttackedBy(const Ref<Drone>& drone);
    State Now() const { return state; }

private:
    Ref<AimingTurret> turret;  // the part that turns, with its barrels
    Ref<FaceTarget> vane;
    Ref<ClipPlayer> anim;   // its card, its shots
    Ref<ClipPlayer> cover;  // the boat over it
    Ref<SceneObject> gunBarrel;

    State state = State::DISABLED;
    std::vector<Ref<Drone>> drones;  // that have shot at it
    float rapidCurrent = 0;          // seconds to its next shot
    bool _isOpen = false;

    void OnFrame() override;

    Routine Wake();
    Routine Alarm();
    void Fire();
    void SetOpen(bool open);
    Ref<SceneObject> Attacker();
    static Ref<SceneObject> BossShip();
    void Hear(const std::string& what) const;

    DESCRIBE(Turret, (Component), (ForceEnable, SwitchState, CheckPlayerHasCard, Now),
        (turret, vane, anim, cover, gunBarrel))
};
DESCRIBE_ENUM(Turret::State, (DISABLED, ENABLED, ENABLING, ATTACKED_BY_DRONE))
