#pragma once
#include "Engine/Drawing/Surroundings.h"

// The evening of the story: it gets a little darker while one plays, and night as soon as the flagship has fallen. The
// sun's light goes, the sky follows, and lamps count more.
class Nightfall : public Component {
public:
    void SetDark(float share);  // from the light of the map, 0, to that of the night, 1

private:
    Ref<Surroundings> _air;
    float _dark = 0;

    void OnFrame() override;

    DESCRIBE(Nightfall, (Component), (SetDark), (_air))
};
