#pragma once
#include "Engine/Engine.h"
#include "Engine/Physics/Motor.h"
#include "Engine/Rooms/NetworkView.h"
#include "Life.h"
#include "Trigger.h"

class PlayerEyes;
class PlayerHealth;
class PlayerStream;
class PlayerSuit;
class Ragdoll;
class Weapon;

// A player's character. That of this machine's player does what the controls ask; those of others do what they are
// told. What it sees is the matter of PlayerEyes, what it suffers that of PlayerHealth, how it looks that of
// PlayerInit, where those of others are that of PlayerStream.
class PlayerManager_2 : public Component {
public:
    enum CameraMode { FirstPerson = 1, ThirdPerson = 2 };
    int camera_mode = FirstPerson;

    const std::shared_ptr<Life> life = std::make_shared<Life>();  // what it has to lose
    bool dead() const { return life->isOver; }
    bool finished = false;  // the match is over for it
    bool isShoot = false;   // written by its weapon; others see it
    Trigger trigger;        // says when it may be
    bool hasArmorPoints = false;
    bool emotionEnabled = false;  // it dances, and so can't walk
    bool isFlying = false;        // between the carrier and the ground
    Ref<PlayerSuit> playerSuit;   // its body
    Ref<Weapon> currWeapon;       // in its hand, or the last one that was

    static Ref<PlayerManager_2> Mine();                         // that of this machine's player; none while he has none
    static void ShowOnMine(std::string_view effect);            // while he sees it
    static inline HandlerList<const PlayerManager_2&> onOther;  // the character of somebody else has come

    bool isMine() const { return _view->IsMine(); }
    const std::shared_ptr<RelayPlayer>& Owner() const { return _owner; }

    // --- Moving
    void SetMoveDirection(const Vector3& move);  // in the world; at most 1 long
    void Jump();
    void EndJump() { _motor->inputJump = false; }
    void SetFlying(bool flies);  // his hands hold nothing then, and he sees himself from outside
    Vector3 ViewDirection() const;
    Vector3 EyePosition() const { return Object()->Position() + Vector3::Up * 1.62f; }
    void SetView(CameraMode view);  // as long as nothing holds the one that he has
    void SwitchCameras(int mode);   // away from this one: SetView names the one that comes
    void ShowBody() const;          // as its view asks, with the weapon in the hand that is seen

    // --- The weapon in the hand
    void WeaponName(const std::string& weapon);
    bool HoldsWeapon() const;
    void Disarm();
    void Reloading();
    bool IsNoAmmo() const;
    Ref<SceneObject> WeaponPoint() const;          // of the hand that is seen
    void HoldLike(const std::string& hold) const;  // as a rifle is held; empty: nothing
    void PlayInHands(const std::string& state) const;
    void ReloadInHands(float seconds) const;
    void Kick(float degrees) const;
    void Zoom(float fieldOfView, float aimCoef) const;  // shares of the usual one

    // --- Life
    void SendDamage(float damage, int playerId, const std::string& weapon);     // to whoever it belongs to
    void GetDamage(float damage, int playerId, const std::string& nameWeapon);  // below 0 it heals
    // Dead, pushed by so many meters a second. It lies there until its rebirth.
    void FallDown(const Vector3& push);
    void SetHasArmor(bool has) { hasArmorPoints = has; }
    void Rebirth(bool firstTime);
    void GoToStart();  // to a free place to begin, at once in all games
    void Finish();

private:
    Ref<NetworkView> _view;
    Ref<Motor> _motor;
    Ref<PlayerEyes> _eyes;
    Ref<PlayerHealth> _health;
    Ref<PlayerStream> _stream;
    std::shared_ptr<RelayPlayer> _owner;
    Ref<Ragdoll> _ragdoll;
    double _jumpsUntil = 0;      // as soon as he stands, by a press that came a little early
    Ref<SceneObject> container;  // keeps the weapons that are not in the hand; switched off

    void OnCreated() override;
    void OnFirstRun() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void CatchString(const std::string& word);
    void CheckHasArmor();
    void FallOutOfMap();
    void ChooseSlot(int slot);
    void TakeChosenWeapon();
    Ref<Weapon> Prepare(const std::string& weapon);  // among those that he keeps, made if it isn't there yet
    std::vector<Ref<Animator>> Hands() const;
    bool SeesThroughHisEyes() const;

    DESCRIBE(PlayerManager_2, (Component),
        (camera_mode, dead, finished, isShoot, hasArmorPoints, isMine, Jump, EndJump, SwitchCameras, WeaponName, Disarm,
            Reloading, GetDamage, SetHasArmor, Rebirth, Finish),
        (_view, _motor, _eyes, _health, _stream, _ragdoll, container))
};
