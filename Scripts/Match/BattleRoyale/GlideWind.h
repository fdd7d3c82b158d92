#pragma once
#include "Engine/Engine.h"

// The air round an open glider or parachute: the faster it goes and
// the sharper it turns, the more its cloth and wires are heard.
class GlideWind : public Component {
private:
    Ref<AudioSource> _air, _rush;
    Vector3 _place;
    float _yaw = 0;
    float _speed = 0, _turn = 0;  // meters and degrees a second, as it has felt them of late

    void OnActivated() override;
    void OnFrame() override;
    void Feel();
    float Strain() const;

    DESCRIBE(GlideWind, (Component), (), (_air, _rush))
};
