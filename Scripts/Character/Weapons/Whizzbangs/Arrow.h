#pragma once
#include "Whizzbang.h"

// Stays in what it has hit.
class Arrow : public Whizzbang {
protected:
    void Crush(const Hit& hit) override;

private:
    DESCRIBE(Arrow, (Whizzbang), ())
};
