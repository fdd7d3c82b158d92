#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// The corners of the screen flash when the player is hurt, and
// glow when he is healed. One that still does isn't begun again.
class ScreenCorners : public Component {
public:
    void ShowSpecialAngles(bool isBlood);

private:
    Ref<Widget> bloodyAngles, healthAngles;

    void OnCreated() override;
    Routine Flash();
    Routine Glow();

    DESCRIBE(ScreenCorners, (Component), (ShowSpecialAngles), (bloodyAngles, healthAngles))
};
