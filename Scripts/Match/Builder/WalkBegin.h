#pragma once
#include "Engine/Maths/Pose.h"

// Where somebody begins who walks through the map that he builds: some steps outside of the building that he sees in
// the middle of the screen, with free sight of it. Where nothing stands he begins at what he sees, and looks as he did.
class WalkBegin {
public:
    static Pose Find();
};
