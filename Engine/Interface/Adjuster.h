#pragma once
#include "Engine/Describe/Value.h"
#include "Engine/Events/ActionList.h"

// What the player changes a value with: a slider, a toggle, a choice, an input. A setting can be bound to it.
class Adjuster {
public:
    ActionList onChange;

    virtual Value Adjusted(const Type& kind) const = 0;  // for a setting of that kind
    virtual void Adjust(const Value& value) = 0;

protected:
    ~Adjuster() = default;
};
