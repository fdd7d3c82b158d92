#pragma once
#include <optional>

#include "Dal/Marrow/Enums.h"

namespace Marrow::Common {
    // What the backend answers. Without an error code in its text it counts as failed.
    struct Response {
        Enums::ErrorCode Error = Enums::ErrorCode::NotQuery;

        bool NoError() const { return Error == Enums::ErrorCode::NotError; }
        bool IsError() const { return !NoError(); }

        DESCRIBE(Response, (), (Error))
    };

    template <class TValue>
    struct AloneValueResponse : Response {
        std::optional<TValue> Value;  // none when the answer has no value

        DESCRIBE(AloneValueResponse, (Response), (Value))
    };

    template <class TItemType>
    struct ListItemResponse : Response {
        std::optional<std::vector<TItemType>> Items;  // none when the answer has no list

        DESCRIBE(ListItemResponse, (Response), (Items))
    };

    // A change that the backend has made by itself.
    struct Outcome {
        int16_t Type = 0;
        int64_t Value = 0;
        int16_t Context = 0, Id = 0;

        DESCRIBE(Outcome, (), (Type, Value, Context, Id))
    };

    struct OutcomeResponse : ListItemResponse<Outcome> {
        std::optional<std::vector<Outcome>>& Outcomes() { return Items; }

        DESCRIBE(OutcomeResponse, (ListItemResponse<Outcome>), ())
    };
}
