#pragma once
#include "Engine/Engine.h"

// Keeps turning its object, at so many degrees a second about each of its own axes.
class Spinner : public Component {
public:
    Vector3 speed{0, 45, 0};

private:
    void OnFrame() override;

    DESCRIBE(Spinner, (Component), (speed))
};
