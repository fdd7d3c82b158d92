#pragma once
#include "Engine/Engine.h"

// Somebody of the harbor whom the drones want: runs about in fear, hangs below a ship, falls and runs again, and thanks when it is over.
class Hostage : public Component {
public:
    enum class State { IDLE, PANIC_RUN, KIDNAPPED };
    enum class Type { MAN, CAT };

    Type type = Type::MAN;
    bool kidnapped = false, targeted = false;  // held by a drone; chosen by one

    static const std::vector<Ref<Hostage>>& AllInScene() { return allInScene; }

    void SwitchState(State newState);
    State Now() const { return state; }

private:
    static inline std::vector<Ref<Hostage>> allInScene;
    BEGINS_ANEW(allInScene)

    State state = State::IDLE;

    DESCRIBE(Hostage, (Component), (type, kidnapped, targeted, SwitchState), ())
};
DESCRIBE_ENUM(Hostage::State, (IDLE, PANIC_RUN, KIDNAPPED))
DESCRIBE_ENUM(Hostage::Type, (MAN, CAT))
