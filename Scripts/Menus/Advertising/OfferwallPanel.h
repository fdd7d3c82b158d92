#pragma once
#include "MenuBase.h"
#include "TallyPointsHelper.h"

// Leads to the page of tasks that bring gems.
class OfferwallPanel : public MenuBase {
public:
    void OnClickOffer1() { TallyPointsHelper::Open(); }
    void OnClickOffer2() { TallyPointsHelper::Open(); }

private:
    DESCRIBE(OfferwallPanel, (MenuBase), (OnClickOffer1, OnClickOffer2))
};
