#pragma once
#include "Engine/Describe/Describe.h"

// How a weapon fights. The tables name it, and WeaponController.cpp says which class does it.
enum class GunType { Gun, Shotgun, Melee, Grenade, Flamethrower, Bow, RocketLauncher, Beam, Impulse, Tool };
DESCRIBE_ENUM(GunType, (Gun, Shotgun, Melee, Grenade, Flamethrower, Bow, RocketLauncher, Beam, Impulse, Tool))
