#pragma once
#include "Engine/Engine.h"

class Weapon;

// Fires for the player while he looks at an enemy, when he has switched that on: with guns after a moment, with sniper
// rifles through the scope and each time that a ring round the crosshair is full.
class AutofireController : public Component {
public:
    static inline bool activated = false;
    BEGINS_ANEW(activated)
    static inline HandlerList<float> onSniperLoading;  // how full the ring is, from 0 to 1; 0: there is none

    static void LoadStateFromPrefs();
    static void SaveStateToPrefs(bool on);

private:
    float AutoFireDelay = 0;
    float _loading = 0;  // seconds on the enemy

    void OnCreated() override;
    void OnFrame() override;
    void OnDeactivated() override { Stop(); }
    void Stop();
    void BeginAnew();
    static Ref<Weapon> WeaponThatMay();
    static bool SeesEnemy(const Weapon& weapon);

    DESCRIBE(AutofireController, (Component), (activated, LoadStateFromPrefs, SaveStateToPrefs), ())
};
