#pragma once
#include "Engine/Engine.h"
#include "Engine/Sound/SoundWalls.h"

// The player hears whether there is a wall between him and what sounds: it is dull then, and softer.
class Hearing : public Component {
private:
    static bool IsBehindWall(const Vector3& ears, const Vector3& place);
    void OnCreated() override { SoundWalls::isBetween = &Hearing::IsBehindWall; }

    DESCRIBE(Hearing, (Component), ())
};
