#pragma once
#include "Engine/Engine.h"

// Marks an object of a scene for whoever looks for it; it does nothing.
class SetData : public Component {
    DESCRIBE(SetData, (Component), ())
};
