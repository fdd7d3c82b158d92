#pragma once
#include "Engine/Engine.h"

// Two bars over the screen that make a scene of what one sees, and close like eyes at its end.
class CinematicEyes : public Component {
public:
    static Ref<CinematicEyes> Instance();  // made when it is missing; none in a scene without an interface

    void SetState(bool on);
    void CloseEyes();
    void OpenEyes();

private:
    DESCRIBE(CinematicEyes, (Component), (SetState, CloseEyes, OpenEyes))
};
