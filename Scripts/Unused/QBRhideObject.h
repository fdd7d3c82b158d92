#pragma once
#include "Engine/Engine.h"

// Stands on what a shared template has and this edition doesn't.
class QBRhideObject : public Component {
    void OnCreated() override { Object()->SetActive(false); }

    DESCRIBE(QBRhideObject, (Component), ())
};
