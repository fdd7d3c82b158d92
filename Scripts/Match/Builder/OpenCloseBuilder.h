#pragma once
#include "Engine/Engine.h"

// The ways into the map builder and out of it.
class OpenCloseBuilder : public Component {
public:
    static void Open();
    static void Close();

    DESCRIBE(OpenCloseBuilder, (Component), (Open, Close))
};
