#pragma once
#include "Grenade.h"

// Thrown at this machine's player by something that isn't one: it hurts
// nobody else. Where a part of it can be hit, one can let it burst before.
class EvilGrenade : public Grenade {
public:
    int owner = 0;  // the number of who threw it

protected:
    virtual void Hitted(float& damage, const Vector3& where);
    void OnFirstRun() override;

private:
    void HurtAll() override;

    DESCRIBE(EvilGrenade, (Grenade), (owner, nameWeapon))
};
