#pragma once
#include <functional>
#include <vector>

#include "Engine/Time/RunState.h"

// What waits until the player is in the garage.
class GarageActions {
public:
    using Action = std::function<void()>;

    static void Add(Action action);              // now, if he is there
    static void AddForEachVisit(Action action);  // the same, and whenever he comes back

    static void Run();  // he has come, and his battle has ended

private:
    static inline std::vector<Action> _once, _each;
    BEGINS_ANEW(_once, _each)
};
