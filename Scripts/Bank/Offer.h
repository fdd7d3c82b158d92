#pragma once
#include "Engine/Engine.h"

// The button of something that the garage offers for a time. A new offer is a class that says when it is there, and a line among the offers
// of garage.xml.
class Offer : public Component {
public:
    virtual bool OfferActive() const { return false; }

    DESCRIBE(Offer, (Component), (OfferActive))
};

// Shows those of the offers below it that are there now.
class OfferBannerActivator : public Component {
    void OnActivated() override { Start(CheckOffers()); }
    Routine CheckOffers() {
        while (true) {
            for (const Ref<Offer>& offer : Object()->GetAllBelow<Offer>()) offer->Object()->SetActive(offer->OfferActive());
            co_await RealSeconds(2);
        }
    }

    DESCRIBE(OfferBannerActivator, (Component), ())
};
