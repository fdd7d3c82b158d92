#pragma once
#include "Engine/Engine.h"

// Flies straight on, spinning, until it strikes land or sea and
// bursts. It is a sight and hurts nobody. Light is faster than sound.
class Meteorite : public Component {
public:
    float speed = 12;           // meters a second
    float rotationSpeed = 500;  // degrees a second about each axis, at most
    std::string explosionName;  // an effect
    const Sound* bang = nullptr;

    void Boom();

private:
    Ref<SceneObject> rotator;  // the stone itself
    Vector3 _spin;

    void OnFirstRun() override;
    void OnFrame() override;

    DESCRIBE(Meteorite, (Component), (speed, rotationSpeed, explosionName, bang, Boom), (rotator))
};
