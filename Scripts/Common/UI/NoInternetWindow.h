#pragma once
#include "Engine/Engine.h"

// Stands on the window that says that there is no network, so that drives and tests find it.
class NoInternetWindow : public Component {
private:
    DESCRIBE(NoInternetWindow, (Component), ())
};
