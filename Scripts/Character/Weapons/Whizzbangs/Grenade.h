#pragma once
#include "Whizzbang.h"

// Ends in a blast, which hurts everyone once, the less the further off he
// stands. One that bounces waits for its time, but bursts at whom it hits.
class Grenade : public Whizzbang {
public:
    void Boom();
    void Burst(const Vector3& place);  // what is seen, heard and felt of it
    // A blast of this machine's player, at once and without anything that flies. The template says how it looks.
    static void Explode(const Vector3& place, float damage, float radius, const std::string& weapon,
        const std::string& source = "Whizzbangs/InstantExplosion");

protected:
    std::string explosion = "explosion-small", scorch = "scorch-small";  // effects; the second one stays on the ground

    void Crush(const Hit&) override { Boom(); }
    void OnLifeTimerComplete() override { Boom(); }
    virtual float GetTotalDamage(float distance) const;
    virtual bool IsFor(const DamageGetter&) const { return true; }
    virtual void HurtAll();

private:
    float _whole = 1;  // meters around it that suffer all of its damage
    bool _isOver = false;

    DESCRIBE(Grenade, (Whizzbang), (Boom, Burst), (explosion, scorch, _whole))
};

// Sticks where it lands, also to people, and bursts when its time
// is over, counted from there. Its lamp tells friends from foes.
class VelcroGrenade : public Grenade {
protected:
    void Crush(const Hit& hit) override;

private:
    Ref<SceneObject> friendlyObj, enemyObj;  // one of them is there

    void OnFrame() override;
    bool IsFriendly() const;

    DESCRIBE(VelcroGrenade, (Grenade), (), (friendlyObj, enemyObj))
};

// Lies in wait for whoever comes near, and bursts at once when
// it is shot at. It doesn't stick to people: enemies set it off.
class MineGrenade : public VelcroGrenade {
private:
    float _sensor = 1.8f;  // meters

    void Crush(const Hit& hit) override;
    float GetTotalDamage(float) const override { return damage; }
    Routine Watch();

    DESCRIBE(MineGrenade, (VelcroGrenade), (), (_sensor))
};

// Hurts whoever is near, or heals its thrower and his mates, again and again, for as long as it lies there. What hurts
// bounces until it comes to lie on the ground.
class SphereGrenade : public VelcroGrenade {
protected:
    void Crush(const Hit& hit) override;
    void Settle(const Hit& hit);  // there it works from now on

private:
    std::string _cloud;  // the effect that shows it

    void Landed() override;
    float GetTotalDamage(float) const override;
    bool IsFor(const DamageGetter& somebody) const override;
    void OnLifeTimerComplete() override { Death(); }
    bool Heals() const;
    void HealThrower() const;
    Routine Work();

    DESCRIBE(SphereGrenade, (VelcroGrenade), (), (_cloud))
};

// Breaks on the first thing that it meets and burns there: on a wall too, and at somebody's feet.
class ExsplosionGrenade : public SphereGrenade {
    void Crush(const Hit& hit) override;

    DESCRIBE(ExsplosionGrenade, (SphereGrenade), ())
};

// Bursts into splinters that fly on from where it struck, each of which hurts
// by itself. Everybody sees the same fan, the wider the longer it flew.
class CannonGrenade : public Grenade {
public:
    void Scatter(const Vector3& from, const Vector3& direction, float degrees) const;

private:
    double _sentOff = Time::Now();

    float Opened() const;
    void Crush(const Hit& hit) override;

    DESCRIBE(CannonGrenade, (Grenade), (Scatter))
};
