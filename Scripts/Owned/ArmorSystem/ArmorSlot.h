#pragma once
#include "Engine/Describe/Describe.h"

enum class ArmorSlot { Head, Body, Arms, Legs, None };
DESCRIBE_ENUM(ArmorSlot, (Head, Body, Arms, Legs, None))
