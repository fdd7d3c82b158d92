#pragma once
#include "DroneFlight.h"
#include "DroneGun.h"
#include "ShipMoods.h"
#include "VirtualPlayer.h"

class Hostage;
class SavePeople;
class SpecialDamageGetter;

// A small ship that comes for people: it lowers itself over one, pulls him up and flies off
// with him. Where nobody is left to take it fights the soldier, the player or a turret.
// Whoever it carries above a third of the way is lost, and it can't be hurt any more.
class Drone : public Component {
public:
    enum class State { IDLE, SEARCH_TARGET, MOVE_TO_HOSTAGE, KIDNAP, ATTACK_TARGET, FLY_UP, FLY_OUT, FLY_IN };
    enum class TargetType { SOLDIER, PLAYER, TURRET, HOSTAGE };

    int group = 0;  // its rescue, or for those of the boss the turret that it goes for
    float hp = 70;
    Ref<SceneObject> spaceShip;     // what one sees and hits
    Ref<SceneObject> kidnapToBase;  // where it carries people, far out; none: away

    static const std::vector<Ref<Drone>>& AllInScene() { return allInScene; }

    void SetupSpecs(float faster = 1);  // as strong as the raid that one plays
    void SwitchState(State newState);
    void CarryOff(const Ref<SceneObject>& somebody);  // it has him already, and nobody can free him
    void SetTarget(const Ref<SceneObject>& newTarget, TargetType kind);
    float Hitted(float damage, const Vector3& where, const std::string& weapon = "");  // answers what it has taken
    State Now() const { return state; }
    TargetType Aim() const { return targetType; }
    const Ref<SceneObject>& Target() const { return target; }
    bool IsShielded() const { return _shielded; }

    static constexpr float Fatal = 10000;  // a hit that nobody has earned

private:
    static inline std::vector<Ref<Drone>> allInScene;
    BEGINS_ANEW(allInScene)

    // Heights over the ground of its rescue, or else over what is below it.
    float heightOnStart = 30, heightOnTarget = 5, heightFlyToBase = 50;
    float distToKidnap = 0.5f, distHostageToShip = 3.5f, distShoot = 8;
    float distHunt = 13;       // from there it shoots at the player above the streets: he runs faster than it flies
    float speedKidnap = 0.6f;  // meters a second, while it pulls somebody up
    Ref<DroneFlight> _flight;
    Ref<DroneGun> _gun;
    Ref<ShipMoods> _moods;
    Ref<SceneObject> _lamp;  // shines on whom it wants

    State state = State::IDLE;
    TargetType targetType = TargetType::SOLDIER;
    Ref<SceneObject> target;
    Ref<SavePeople> myMission;
    int nameId = 0;
    float damage = 25;
    float _side = 1;  // the way round its foe
    Vector3 _post;    // where it begins its search
    bool _shielded = false, _hurries = false;
    std::shared_ptr<VirtualPlayer> _record;

    void OnCreated() override;
    void OnFrame() override;
    void OnAfterUpdates() override;
    void OnDestroyed() override;

    Routine Search();
    Ref<Hostage> NearestFree() const;
    void ChooseFoe();
    void FlyIn();
    void Fetch();
    void Attack();
    void FlyUp();
    void FlyOut();
    void Strike(bool hits);
    void TurnOnPlayer();
    void Shield(bool on);
    void Carry();
    void Release();
    void TakeHit(float& much, const Vector3& where, const std::string& weapon) { much = Hitted(much, where, weapon); }
    void Die(bool isEarned, const Vector3& where, const std::string& weapon);

    DESCRIBE(Drone, (Component),
        (group, hp, spaceShip, kidnapToBase, SetupSpecs, SwitchState, CarryOff, Hitted, Now, IsShielded),
        (heightOnStart, heightOnTarget, heightFlyToBase, distToKidnap, distHostageToShip, distShoot, distHunt,
            speedKidnap, _flight, _gun, _moods, _lamp))
};
DESCRIBE_ENUM(Drone::State, (IDLE, SEARCH_TARGET, MOVE_TO_HOSTAGE, KIDNAP, ATTACK_TARGET, FLY_UP, FLY_OUT, FLY_IN))
DESCRIBE_ENUM(Drone::TargetType, (SOLDIER, PLAYER, TURRET, HOSTAGE))
