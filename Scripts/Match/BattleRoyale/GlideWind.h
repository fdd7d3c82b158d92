#pragma once
#include "Engine/Engine.h"

// The air round an open glider or parachute: the faster it goes and the sharper it turns, the more its cloth and wires are heard.
class GlideWind : public Component {
private:
    Ref<AudioSource> _air, _rush;
    Vector3 _place;
    float _yaw = 0, _strain = 0;  // degrees; 0 to 1

    void OnActivated() override;
    void OnFrame() override;
    float Strain();

    DESCRIBE(GlideWind, (Component), (), (_air, _rush))
};
