#pragma once
#include "Engine/Describe/Describe.h"

namespace Marrow::Common {
    // What is known by a number. That stands last in its JSON text.
    struct Item {
        int16_t Id = 0;

        DESCRIBE(Item, (), (Id))
    };
}
