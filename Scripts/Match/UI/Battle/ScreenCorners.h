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
    void OnActivated() override;  // a scene of the story may have ended a flash in its midst
    Routine Flash();
    Routine Glow();

    DESCRIBE(ScreenCorners, (Component), (ShowSpecialAngles), (bloodyAngles, healthAngles))
};
