#pragma once
#include "Engine/Engine.h"
#include "VirtualPlayer.h"

// Something that can be hurt, or a part of someone. Whoever hits its collider tells it; it decides whether that counts
// and how much it is, passes it on to the one it belongs to, and shows it. Damage below 0 heals.
class DamageGetter : public Component {
public:
    // This machine's player has hit something: with what, on the head or not, from how far.
    static inline HandlerList<const std::string&, bool, float> onMyHit;

    void TakeDeflectDamage(
        float damage, const std::shared_ptr<RelayPlayer>& killer, const Hit& hit, const std::string& weapon);

    virtual bool IsEnemy() const { return !IsDead(); }  // of this machine's player
    virtual bool IsDead() const { return false; }
    virtual bool IsMine() const { return false; }
    virtual bool IsThing() const { return false; }  // a wall, a box: what is thrown lands on it as on the ground
    // The character or bot that it is a part of: a blast hits each only once.
    virtual Ref<SceneObject> Whole() const { return Object(); }
    // Somebody else has hit it. What that does his own game says; here it is only seen.
    virtual void SeeHit() {}
    bool IsSameCharacter(const DamageGetter& other) const { return Whole() == other.Whole(); }

protected:
    using Killer = std::shared_ptr<VirtualPlayer>;
    virtual void TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon);
    // The rules of the mode for what hurts or heals.
    virtual bool Counts(float /*damage*/, const VirtualPlayer& /*killer*/) const { return true; }
    virtual void Pass(float /*damage*/, const Killer& /*killer*/, const std::string& /*weapon*/) {}
    virtual bool HasArmor() const { return false; }
    // Newly back to life. His own game decides that; here it is
    // only shown, so that nobody reads of damage that wasn't done.
    virtual bool IsSafe() const { return false; }

private:
    bool IsHeadShot(const Hit& hit) const;
    static float Modify(float damage, const std::string& weapon, bool onHead);
    void Show(float damage, const Hit& hit, bool onHead) const;

    DESCRIBE(DamageGetter, (Component), (IsEnemy, IsDead, IsMine))
};
