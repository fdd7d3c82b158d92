#pragma once
#include "Engine/Engine.h"
#include "UserMaps.h"

// The map that the player has built as a small model, such as one that stands on a table.
class MapMiniature : public Component {
    void OnActivated() override;

    DESCRIBE(MapMiniature, (Component), ())
};
