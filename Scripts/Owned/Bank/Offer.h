#pragma once
#include "Engine/Engine.h"
#include "ServerCopy.h"

// The button of something that the garage offers for a time. A new offer is a class that says when it is there, and a
// line among the offers of garage.xml.
class Offer : public Component {
public:
    virtual bool OfferActive() const { return false; }

    DESCRIBE(Offer, (Component), (OfferActive))
};

// Shows those of the offers below it that are there now.
class OfferBannerActivator : public Component {
    void OnActivated() override { Start(CheckOffers()); }
    // What the player owns may decide, so all wait until that is known.
    Routine CheckOffers() {
        const std::vector<Ref<Offer>> offers = Object()->GetAllBelow<Offer>();
        for (const Ref<Offer>& offer : offers) offer->Object()->SetActive(false);
        co_await Until([] { return !ServerCopy::IsAnyMissing(); });
        while (true) {
            for (const Ref<Offer>& offer : offers) offer->Object()->SetActive(offer->OfferActive());
            co_await RealSeconds(2);
        }
    }

    DESCRIBE(OfferBannerActivator, (Component), ())
};
