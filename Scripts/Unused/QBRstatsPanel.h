#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/ScrollView.h"

// Keeps the list of statistics where it is: in this edition all of it is seen.
class QBRstatsPanel : public Component {
    Ref<ScrollView> scroll;

    void OnFirstRun() override { scroll->SetEnabled(false); }

    DESCRIBE(QBRstatsPanel, (Component), (), (scroll))
};
