#pragma once
#include "Engine/Engine.h"
#include "ZonePlan.h"

// The storm of a battle royale: a wall around a circle that shrinks, and hurts this machine's player while he is outside.
class StormController : public Component {
public:
    static inline Ref<StormController> instance;

    const ZoneCycles& Circle() const { return _circle; }  // that is safe now
    const ZoneCycles& Next() const { return _next; }      // that it shrinks to

private:
    ZoneCycles _circle, _next;

    void OnCreated() override { instance = this; }

    DESCRIBE(StormController, (Component), ())
};
