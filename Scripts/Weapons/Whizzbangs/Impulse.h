#pragma once
#include "Whizzbang.h"

// A charge that flies straight on and bursts where it strikes. It hurts only whom it touches.
class Impulse : public Whizzbang {
private:
    std::string explosion;  // the effect, which also leaves the hole

    void Crush(const Hit& hit) override;

    DESCRIBE(Impulse, (Whizzbang), (), (explosion))
};
