#pragma once
#include "BuiltMap.h"
#include "Engine/Engine.h"

// Stands behind a Model in templates, and gives it the map that
// a player has built: that is only there while the game runs.
class BuiltGround : public Component {
private:
    void OnCreated() override { Object()->Get<::Model>()->SetPath(BuiltMap::Name); }

    DESCRIBE(BuiltGround, (Component), ())
};
