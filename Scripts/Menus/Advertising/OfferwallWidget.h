#pragma once
#include "ConfigurationValues.h"
#include "Offer.h"
#include "TallyPointsHelper.h"

// Leads from the garage to the page of tasks that others pay for, where the configuration wants it.
class OfferwallWidget : public Offer {
public:
    bool OfferActive() const override { return ConfigurationValues::GetConfigBool("OfferWallActive"); }
    void OnClickButton() { TallyPointsHelper::Open(); }

    DESCRIBE(OfferwallWidget, (Offer), (OnClickButton))
};
