#pragma once
#include "Engine/Data/Json.h"
#include "Engine/Describe/Describe.h"

// The small questions of an older sign-in, and their answer.
namespace AuthoriData {
    struct Demand {
        std::string entity;
        int sender = 0;

        DESCRIBE(Demand, (), (entity, sender))
    };
    struct DemandItem : Demand {
        int id = 0;

        DESCRIBE(DemandItem, (Demand), (id))
    };
    struct Answer {
        int error = 0;
        bool IsSucces() const { return error == 0; }
    };
}
