#pragma once
#include "Whizzbang.h"

// Stays in what it has hit.
class Arrow : public Whizzbang {
private:
    void Crush(const Hit& hit) override;

    DESCRIBE(Arrow, (Whizzbang), ())
};
