#pragma once
#include "WeaponController.h"

class DamageGetter;
class GunPerk;

// What all weapons have in common: rounds, reloading, the scope, and how they look and sound in a hand. It sits beside
// its WeaponController in the weapon's template, whose class says how it fights. In the hands of others' characters it
// only shows what they do, and in those of bots it sleeps.
class Weapon : public Component {
public:
    bool autoAim = true, autoFire = true;             // whether these may help with it
    bool IsArmed = false;                             // in the hand of this machine's player
    float ScopeSpeedCoef = SCOPE_SPEED_COEF_DEFAULT;  // of the player's speed, while he looks through the scope
    static constexpr float SCOPE_SPEED_COEF_DEFAULT = 0.5f;
    bool IsReload() const { return _reloading.IsRunning(); }
    bool IsScopeEnabled() const { return _scoped; }

    const Ref<PlayerManager_2>& Player() const { return _player; }
    const Ref<WeaponController>& Controller() const { return _controller; }
    int Slot() const;  // from 1
    static LayerMask LayersToHit();
    static LayerMask LayersOfOthers();  // without this machine's character
    // Asks for each part of all around a place whether it is struck. Whoever was isn't asked about again, so everybody
    // suffers once. These hits have no normal: nobody has aimed them at his head.
    static void StrikeAround(
        const Vector3& place, float radius, const std::function<bool(const Ref<DamageGetter>&, const Hit&)>& strike);

    virtual bool Shoots() const { return false; }               // or strikes; with others one builds
    virtual bool HasMagazine() const { return TakesRounds(); }  // which he can change when he wants to
    int AmmoAll() const;                                        // in the pocket
    int AmmoInClip() const;
    void SetAmmoInClip(int count);
    void FillClip();  // from the pocket

    virtual void Init(const Ref<PlayerManager_2>& player, const Ref<WeaponController>& controller);
    virtual void Armed(const Ref<SceneObject>& hand);
    virtual void Disarmed(const Ref<SceneObject>& container);
    virtual void Reload();
    virtual void ShootAnimation();
    virtual void StopShootAnimation();
    void ReloadAnimation();
    void BreakOff();                             // a stroke or a reload that was begun comes to nothing
    void PutInto(const Ref<SceneObject>& hand);  // another one, such as when the view changes

    void Scope();         // looks through it, or no longer; then he is seen from outside again, if he was before
    void TurnOffScope();  // at once

    virtual float ModifiedDamage() const;

    // --- One ray for all that goes straight on
    // It begins at his eyes or, seen from outside, beside them: whoever stands behind his back isn't on its way.
    float Range() const;   // in meters, farther through the scope
    float Spread() const;  // in units of a screen 720 high, as the crosshair shows it
    bool IsBehindSight() const { return _scope == 1; }
    // Where this machine's player aims, or so far beside it, in the same units.
    struct Ray Sight(const Vector3& aside = {}) const;
    std::optional<Hit> Meets(const struct Ray& ray, float length) const;  // whoever shoots is never in his own way
    std::optional<Hit> AimsAt() const;                                    // what a shot would hit now

    static inline HandlerList<float> onRecoil;  // this machine's player has shot: how far the crosshair jumps

protected:
    GunPerk& MyPerk() const;
    bool TakesRounds() const { return _controller->AmmoMax != -1; }
    bool IsEmpty() const { return TakesRounds() && AmmoInClip() == 0 && AmmoAll() == 0; }
    Ref<SceneObject> FirePoint() const;
    void ShowShot() const;  // what is seen and heard of the weapon itself
    // What comes from the muzzle for as long as one shoots. Only the weapon starts it: whenever that is taken into a
    // hand, it would begin by itself.
    Ref<Particles> MakeStream(const std::string& effect) const;
    void Hurt(const Ref<DamageGetter>& getter, const Hit& hit);
    void HitGround(const Hit& hit);
    static void ShowOnGround(const Hit& hit);
    void SpawnTrail(const Vector3& target) const;

    Routine _reloading;

private:
    Ref<PlayerManager_2> _player;
    Ref<WeaponController> _controller;
    bool _scoped = false, _wasOutside = false;
    bool _backhand = true;  // the last stroke was one
    float _scope = 0;       // 0 to 1: how far it has come to the eye
    float _idle = 0;        // seconds in which he has done nothing with it
    Vector2 _view;          // how somebody else looked a frame ago

    void OnFrame() override;
    void OnDestroyed() override;
    virtual void FrameUpdate() {}  // while no pause stops the battle
    void TakeBackHelp() const;     // what it gives its player for as long as he holds it
    void SetScoped(bool aims);     // what begins and ends with it, however it does
    void ShowScope();
    void LookFromOutsideAgain();
    Routine Reloading();
    Routine PlayWithIt();
    bool StandsStill();
    std::string NextStroke();

    DESCRIBE(Weapon, (Component),
        (autoAim, autoFire, IsArmed, IsReload, IsScopeEnabled, AmmoAll, AmmoInClip, Reload, Scope, TurnOffScope))
};
