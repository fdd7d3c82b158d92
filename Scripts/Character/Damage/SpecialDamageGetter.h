#pragma once
#include "DamageGetter.h"

// A part of something that deals with its hits by itself, whoever has made them.
class SpecialDamageGetter : public DamageGetter {
public:
    HandlerList<float, const Vector3&> onHitted;  // as strong as it was sent, and where

private:
    void TakeDamage(float damage, const Killer&, const Hit& hit, const std::string&) override { onHitted(damage, hit.point); }

    DESCRIBE(SpecialDamageGetter, (DamageGetter), ())
};
