#pragma once
#include "Engine/Describe/Describe.h"

// How a picture or texture of which only a share is there is filled.
enum class FillDirection { Right, Left, Up, Down, Round };
DESCRIBE_ENUM(FillDirection, (Right, Left, Up, Down, Round))
