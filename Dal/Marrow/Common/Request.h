#pragma once
#include <optional>

#include "Engine/Describe/Describe.h"

namespace Marrow::Common {
    // Which of the usual fields go with a request.
    enum class Param { None = 0, Token = 1, UserId = 2, Data = 4 };
    constexpr Param operator|(Param a, Param b) { return Param(int(a) | int(b)); }
    constexpr bool Has(Param all, Param one) { return int(all) & int(one); }

    // What is asked of the backend. Only the fields that derived requests describe travel as its JSON text.
    struct Request {
        // Below the backend's address: "api/Legacy/Weapons/Get/All".
        std::string ActionPath;
        std::vector<std::pair<std::string, std::string>> CustomValues;  // fields of its own, sent first
        std::vector<std::pair<std::string, std::string>> Headers;       // see DAL::Notes
        Param Params = Param::None;
        bool IsPostpone = false;  // it can wait, and the transfer worker sends it
        bool AllowEmptyResponse = false;

    protected:
        Request() = default;
        explicit Request(std::string route) : ActionPath(std::move(route)) {}

        DESCRIBE(Request, (), ())
    };

    struct SimpleRequest : Request {
        SimpleRequest() = default;
        explicit SimpleRequest(std::string route) : Request(std::move(route)) {}

        DESCRIBE(SimpleRequest, (Request), ())
    };

    template <class TValue>
    struct AloneValueRequest : SimpleRequest {
        TValue Value{};

        AloneValueRequest() = default;
        AloneValueRequest(std::string route, TValue value) : SimpleRequest(std::move(route)), Value(std::move(value)) {}

        DESCRIBE(AloneValueRequest, (SimpleRequest), (Value))
    };

    template <class TFieldType>
    struct ListRequest : SimpleRequest {
        std::vector<TFieldType> Items;

        ListRequest() = default;
        ListRequest(std::string route, std::vector<TFieldType> items)
            : SimpleRequest(std::move(route)), Items(std::move(items)) {}

        DESCRIBE(ListRequest, (SimpleRequest), (Items))
    };
}
