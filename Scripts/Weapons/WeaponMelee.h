#pragma once
#include "WeaponCommon.h"

// What is swung: hits a moment after the swing began, what one looks at or, failing that, one who stands close.
class WeaponMelee : public WeaponCommon {
private:
    void Shoot() override { Start(Strike()); }
    Routine Strike();
    void StrikeSomeoneNear();

    DESCRIBE(WeaponMelee, (WeaponCommon), ())
};
