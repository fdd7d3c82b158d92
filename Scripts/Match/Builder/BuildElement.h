#pragma once
#include "Engine/Engine.h"

// A block or a special point on the map that is being built.
class BuildElement : public Component {
public:
    void Init() {}
    void TakeOffBlock() { Object()->Destroy(); }

    DESCRIBE(BuildElement, (Component), (TakeOffBlock))
};
