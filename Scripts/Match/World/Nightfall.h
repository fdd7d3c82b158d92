#pragma once
#include "Engine/Drawing/Surroundings.h"

// It gets dark while one plays: the sun's light goes, the sky follows, and lamps count more. Shadows stay where they are, as the sun seems to.
class Nightfall : public Component {
public:
    void SetDark(float share);  // from the light of the map, 0, to that of the night, 1

private:
    Ref<Surroundings> _air;
    float _length = 600;  // seconds until it is as dark as it gets by itself
    float _darkest = 0.2f;
    float _dark = 0;

    void OnFrame() override;

    DESCRIBE(Nightfall, (Component), (SetDark), (_air, _length, _darkest))
};
