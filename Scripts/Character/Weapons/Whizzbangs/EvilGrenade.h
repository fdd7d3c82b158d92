#pragma once
#include "Grenade.h"

// Thrown at this machine's player by something that isn't one: it hurts nobody else.
class EvilGrenade : public Grenade {
private:
    DESCRIBE(EvilGrenade, (Grenade), ())
};
