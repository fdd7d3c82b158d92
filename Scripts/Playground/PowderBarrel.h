#pragma once
#include "Rifle.h"

// Blows up when it is shot at, and throws about what stands near. After a while there is another one.
class PowderBarrel : public Component, public ShotNotices {
public:
    void OnShot() override;

private:
    Vector3 _place;
    void OnCreated() override { _place = Object()->Position(); }
    void Return();

    DESCRIBE(PowderBarrel, (Component), (OnShot, Return))
};
