#pragma once
#include <vector>

#include "Engine/Input/Touch.h"

// Tells somebody in a battle of the fingers that are on the screen. He may have been away, as during a scene or while
// the player was dead: fingers that came meanwhile and have stayed are new to him then.
class Thumbs {
public:
    std::vector<Touch> TakeNew();          // since he last asked
    static const Touch* Find(int finger);  // none: it has left

private:
    int _newest = -1;
};
