/*
 * The request that carries a store's proof of payment to the backend, the reply with its verdict
 * and outcomes, and a dated record of a purchase.
 */
#pragma once
#include "Engine/Text/DateTime.h"
#include "Request.h"
#include "Response.h"

// What is bought with real money.
namespace Marrow::Common::Purchases {
    struct PurchaseRequest : Request {
        std::string Token;  // of the store, as the proof
        std::string PurName, OrderId;
        Enums::PurchaseType Type = Enums::PurchaseType::Simple;
        bool IsSubscription = false;

        PurchaseRequest() = default;
        explicit PurchaseRequest(std::string route) : Request(std::move(route)) {}
        DESCRIBE(PurchaseRequest, (Request), (Token, PurName, OrderId, Type, IsSubscription))
    };
    struct PurchaseResponse : Response {
        // Starts as false, so a purchase isn't taken as valid until a reply says so. NoError() is
        // a separate matter: check both.
        bool IsValid = false;
        std::optional<std::vector<Outcome>> Outcomes;

        DESCRIBE(PurchaseResponse, (Response), (IsValid, Outcomes))
    };
    struct PurchaseInfo {
        std::string Name;
        DateTime Date;

        DESCRIBE(PurchaseInfo, (), (Name, Date))
    };
}
