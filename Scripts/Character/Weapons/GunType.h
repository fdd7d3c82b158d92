#pragma once
#include "Engine/Describe/Describe.h"

// What a weapon counts as, by its table: on the island it takes over
// the rounds of another of its kind. How it fights says its template.
enum class GunType { Gun, Shotgun, Melee, Grenade, Flamethrower, Bow, RocketLauncher, Beam, Impulse };
DESCRIBE_ENUM(GunType, (Gun, Shotgun, Melee, Grenade, Flamethrower, Bow, RocketLauncher, Beam, Impulse))
