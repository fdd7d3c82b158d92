#pragma once
#include "GunPerk.h"
#include "WeaponController.h"

class DamageGetter;

// What flies from a weapon until it strikes something or its time is over. It hurts only on the machine of whoever sent it off.
class Whizzbang : public Component {
public:
    // As the weapon's table says, standing at a place. None, with a line in the log, when there is no such kind.
    static Ref<Whizzbang> Make(const WeaponController& weapon, const Vector3& place);

    float damage = 100, life = 3, blastRadius = 3;
    std::string nameWeapon;
    std::shared_ptr<GunPerk> MyPerk;

    void Launch(const Vector3& metersPerSecond) { _velocity = metersPerSecond; }
    void Death() { Object()->Destroy(); }
    static void DestroyAll();

protected:
    float bounce = 0;  // share of its speed that is left after it struck something; 0: it doesn't fly on
    float gravity = 0;
    Vector3 _velocity;
    bool _flies = true;

    virtual void Crush(const Hit& hit) = 0;
    virtual void OnLifeTimerComplete() { Death(); }
    void SendDamage(const Ref<DamageGetter>& receiver, const Hit& hit, float value) const;

private:
    void OnFirstRun() override { CallLater("EndLife", life); }
    void EndLife() { OnLifeTimerComplete(); }
    void OnPhysicsStep() override;

    DESCRIBE(Whizzbang, (Component), (damage, life, Death, EndLife), (bounce, gravity))
};

// Ends in a blast, which hurts everyone once, the less the further off he stands. One that bounces waits for its time.
class Grenade : public Whizzbang {
public:
    void Boom();

protected:
    void Crush(const Hit&) override { Boom(); }
    void OnLifeTimerComplete() override { Boom(); }

private:
    std::string explosion = "explosion-small";

    DESCRIBE(Grenade, (Whizzbang), (Boom), (explosion))
};

// Stays in what it has hit.
class Arrow : public Whizzbang {
private:
    void Crush(const Hit& hit) override;

    DESCRIBE(Arrow, (Whizzbang), ())
};
