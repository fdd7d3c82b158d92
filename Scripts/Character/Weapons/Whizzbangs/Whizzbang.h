#pragma once
#include "Engine/Rooms/NetworkView.h"
#include "WeaponController.h"

class DamageGetter;
class GunPerk;

// What flies from a weapon until it strikes something or its time is over. All games in the room show it. That of
// whoever sent it off decides what it strikes and hurts; in the others it flies the same way, and they are told what
// they can't know: whom it met, and how it ends.
class Whizzbang : public Component {
public:
    // As the weapon's table says, on its way from a place. None, with a line in the log, when there is no such kind.
    static Ref<Whizzbang> Make(const WeaponController& weapon, const Vector3& place, const Vector3& metersPerSecond);

    float damage = 100, life = 3, blastRadius = 3;
    std::string nameWeapon;
    Ref<GunPerk> MyPerk;
    bool isMine = true;  // this machine's player has sent it off

    // With a Rigidbody beside it, it falls and rolls as that does, and strikes nothing.
    void Launch(const Vector3& metersPerSecond) { _velocity = metersPerSecond; }
    void Death();
    static void DestroyAll();

    // --- Told to the other games
    void Fly(const Vector3& place, const Vector3& metersPerSecond);
    // Place and angles as he or, at player 0, the world sees them.
    void StickTo(const Vector3& place, const Vector3& angles, int player, const std::string& part);

protected:
    float bounce = 0;  // share of its speed that is left after it struck a wall or the ground; 0: it doesn't fly on
    float gravity = 0;
    const Sound* _lands = nullptr;  // heard when it sticks to something

    const Vector3& Velocity() const { return _velocity; }
    static Ref<DamageGetter> Somebody(const Hit& hit);  // none where it struck a wall, a box or the like
    void Bounce(const Hit& hit, float share);
    void Stick(const Hit& hit);  // goes with it from now on, and ends with what breaks
    // Calls an operation of its own in all games, also in this one.
    void Everywhere(const std::string& operation, const std::vector<Value>& arguments) {
        _view->Call(operation, NetworkView::Target::All, arguments);
    }

    virtual void Crush(const Hit& hit) = 0;
    virtual void Landed() {}  // it sticks, in whichever game
    virtual void OnLifeTimerComplete() { Death(); }
    void SendDamage(const Ref<DamageGetter>& receiver, const Hit& hit, float value) const;
    void OnFirstRun() override;

private:
    Ref<NetworkView> _view;  // none: each game has its own, as with splinters
    Vector3 _velocity;
    bool _wasInHand = false;  // it is the weapon itself, and looks like it
    bool _flies = true;
    bool _lies = false;  // on something that can be broken
    Ref<SceneObject> _ground;

    void OnCreated() override;
    void Begin(const std::string& weapon);
    bool IsToldHowItEnds() const { return _view && !isMine; }
    LayerMask Meets() const;
    void EndLife() { OnLifeTimerComplete(); }
    void HearBounce() const;
    void Vanish() { Object()->SetActive(false); }
    void OnPhysicsStep() override;

    DESCRIBE(Whizzbang, (Component), (damage, life, Death, EndLife, Vanish, Fly, StickTo),
        (bounce, gravity, _lands, _wasInHand))
};
