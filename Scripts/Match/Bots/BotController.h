#pragma once
#include "AimingTurret.h"
#include "ArmorSet.h"
#include "BotEyes.h"
#include "BotVoice.h"
#include "BotWeapon.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "VirtualPlayer.h"

class Ragdoll;

enum class BotState { GO_TO_NODE, POINT_ON_TARGET, FIND_LAST_TARGET, LOOK_AROUND, DEAD, PLAYER_ON_HEAD };
enum class BotType { GUNNER, MELEE };
DESCRIBE_ENUM(BotState, (GO_TO_NODE, POINT_ON_TARGET, FIND_LAST_TARGET, LOOK_AROUND, DEAD, PLAYER_ON_HEAD))
DESCRIBE_ENUM(BotType, (GUNNER, MELEE))

// A fighter that nobody plays. He walks from node to node of the map until he sees
// somebody, goes near enough, and attacks; whom he loses he looks for where he was last.
// How strong he is stands in the table of bots; how he looks, in the template of his model.
class BotController : public Component {
public:
    BotType botType = BotType::GUNNER;
    BotState state = BotState::GO_TO_NODE;
    std::string botKey, weapon = "None";
    std::shared_ptr<::VirtualPlayer> VirtualPlayer;  // as the match knows him
    int nameId = 0;                                  // his object is called "Player" and this
    float hp = 50, maxHP = 50;
    float botAccuracy = 0.7f, damageCoeff = 1;
    float shootDistance = 1, strafeSpeed = 0.2f;
    float aims = 0;                // seconds that one sees him aim before he shoots
    bool alwaysSeePlayer = false;  // hunts this machine's player wherever he is
    Ref<BotEyes> eyes;

    ArmorSet Armor() const;
    bool Bites() const { return !weaponPoint; }  // his weapon is a part of him
    void BeginAt(const Vector3& place);          // anew, as if he came into the battle there
    void SwitchState(BotState newState);
    void GetDamage(float damageAmount, const std::string& nameWeapon);  // below 0 it heals
    // Comes before the damage of that hit.
    void FeelHit(const Vector3& place, const Vector3& from) {
        _struckAt = place;
        _struckFrom = from;
    }

    void Slow(float share) { nav->SetSpeed(walkSpeed * onTheMesh * share); }  // of his usual pace

    void ShowAttack() const;
    void ShowReload() const;
    void RunRound();                 // whom he has just bitten, by way of where that one looks
    void TakeCover(double seconds);  // behind what is near, while he can't shoot

private:
    static constexpr float onTheMesh = 0.7f;
    float walkSpeed = 9, rotateSpeed = 60;  // as figures go: 9 is 4.4 m/s; degrees a second while he looks around
    Ref<NavigationAgent> nav;
    Ref<AimingTurret> myAim;
    Ref<Animator> anim;
    Ref<BotVoice> _voice;
    Ref<SceneObject> rotator_arms;  // look where the weapon does
    Ref<SceneObject> weaponPoint;   // none: his weapon is a part of him
    Ref<Ragdoll> _ragdoll;

    Ref<BotWeapon> myWeapon;
    Vector3 target, lastTargetPosition;  // the node that he goes to; where he saw somebody
    Vector3 _stand;                      // from there, where he wants to fight; zero: as soon as he is near enough
    Vector3 _struckAt, _struckFrom;      // by the last hit
    Vector3 _where;                      // he was when he last got ahead,
    float strafeDir = 1;
    double _ready = 0, _looksUntil = 0, _calls = 0, _cries = 0;  // times of the game
    double _moved = 0;                                           // and when
    double _reached = 0;                                         // when his foe was last in reach
    double _ignores = 0, _rounds = 0, _hides = 0;                // until when he lets him be, runs round him, hides
    double _strolls = 0, _looksAgain = 0;                        // until when he hunts nobody, and looks round for none

    void OnCreated() override;
    void OnFirstRun() override;
    void OnFrame() override;

    void TakeWeapon();
    void HoldWeapon(bool raised);
    void SelectNewTarget();
    void GoTo(const Vector3& place) const;
    float ProjectedDistance() const;

    void Patrol(bool sees);
    void Fight(bool sees);
    void Search(bool sees);
    void LookAround(bool sees);
    void GetOutFromUnder();
    void AttackTarget() const;
    bool IsInReach(float away);
    bool GetsAhead();
    Vector3 ChooseStand() const;
    bool TakesHisStand(float away);
    void Strafe();
    void Die(const std::string& nameWeapon, float damage);
    Routine Leave();

    DESCRIBE(BotController, (Component),
        (botType, state, botKey, weapon, nameId, hp, maxHP, shootDistance, alwaysSeePlayer, GetDamage),
        (walkSpeed, rotateSpeed, nav, myAim, anim, _voice, eyes, rotator_arms, weaponPoint, _ragdoll))
};
