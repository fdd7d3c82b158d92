#pragma once
#include "Engine/Interface/Widget.h"

// Says that there is no connection, and why. Menus would cover that: over them it is only named, at the upper edge,
// where nothing can be pressed, and beside the balances.
class NoConnectionStrip : public Component {
    Ref<SceneObject> _whole;
    Ref<Widget> _short;

    void OnFrame() override;

    DESCRIBE(NoConnectionStrip, (Component), (), (_whole, _short))
};
