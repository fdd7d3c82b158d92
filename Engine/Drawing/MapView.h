#pragma once
#include "Camera.h"

// Puts a camera where a map wants to be looked at from.
class MapView : public Component {
public:
    std::string map;  // "harbor"

private:
    void OnCreated() override;

    DESCRIBE(MapView, (Component), (map))
};
