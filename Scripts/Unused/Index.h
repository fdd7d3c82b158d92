#pragma once
#include "Engine/Engine.h"

// The place of its object in a list.
class Index : public Component {
public:
    int index = 0;

private:
    DESCRIBE(Index, (Component), (index))
};
