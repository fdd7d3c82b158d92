#pragma once
#include "DamageGetter.h"

// Blows up when it is hit, and hurts and throws about whatever stands near. After a while there is another one.
class PowderBarrel : public DamageGetter {
public:
    void Explode();
    bool IsThing() const override { return true; }

private:
    Vector3 _place;
    void OnCreated() override { _place = Object()->Position(); }
    void Pass(float, const Killer&, const std::string&) override { Explode(); }
    void Return();

    DESCRIBE(PowderBarrel, (DamageGetter), (Explode, Return))
};
