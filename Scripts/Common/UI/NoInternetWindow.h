#pragma once
#include "Engine/Engine.h"

// Stands on the window that says that there is no network. What would show through it, such as the figure of the shop, is told to go and to come back.
class NoInternetWindow : public Component {
public:
    static inline HandlerList<bool> onShown;  // false: it is gone

private:
    void OnFirstRun() override { onShown(true); }
    void OnDestroyed() override { onShown(false); }

    DESCRIBE(NoInternetWindow, (Component), ())
};
