#pragma once
#include "WeaponController.h"

class DamageGetter;
class GunPerk;

// What flies from a weapon until it strikes something or its time is over. It hurts only on the machine of whoever sent it off.
class Whizzbang : public Component {
public:
    // As the weapon's table says, standing at a place. None, with a line in the log, when there is no such kind.
    static Ref<Whizzbang> Make(const WeaponController& weapon, const Vector3& place);

    float damage = 100, life = 3, blastRadius = 3;
    std::string nameWeapon;
    Ref<GunPerk> MyPerk;

    void Launch(const Vector3& metersPerSecond);  // with a Rigidbody beside it, it falls and rolls as that does, and strikes nothing
    void Death() { Object()->Destroy(); }
    static void DestroyAll();

protected:
    float bounce = 0;  // share of its speed that is left after it struck something; 0: it doesn't fly on
    float gravity = 0;

    const Vector3& Velocity() const { return _velocity; }
    void Bounce(const Hit& hit, float share);
    void Stick(const Hit& hit);  // goes with it from now on

    virtual void Crush(const Hit& hit) = 0;
    virtual void OnLifeTimerComplete() { Death(); }
    void SendDamage(const Ref<DamageGetter>& receiver, const Hit& hit, float value) const;
    void OnFirstRun() override { CallLater("EndLife", life); }

private:
    Vector3 _velocity;
    bool _flies = true;

    void EndLife() { OnLifeTimerComplete(); }
    void OnPhysicsStep() override;

    DESCRIBE(Whizzbang, (Component), (damage, life, Death, EndLife), (bounce, gravity))
};
