#pragma once
#include "Engine/Engine.h"

// What strikes far away is seen at once and heard later: the sound has to come all the way.
class FarBang {
public:
    static void Play(const Sound* sound, const Vector3& place);
};
