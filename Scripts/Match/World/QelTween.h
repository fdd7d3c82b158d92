#pragma once
#include "Engine/Engine.h"

// Moves and turns its object steadily along its own axes, and ends it after a while.
class QelTween : public Component {
public:
    bool onFirstActivation = true, onEachActivation = true;  // when it begins by itself
    float destroyAfter = 0, disableAfter = 0;                // seconds; 0 is never
    Vector3 rotateMe, moveMe;                                // degrees and meters a second

    void Init() {
        StopAll();
        Start(Move());
    }

private:
    bool _isNew = true;

    void OnActivated() override {
        if (onEachActivation || (_isNew && onFirstActivation)) Init();
        _isNew = false;
    }
    Routine Move() {
        for (float age = 0;; age += Time::Delta()) {
            if (destroyAfter > 0 && age >= destroyAfter) co_return Object()->Destroy();
            if (disableAfter > 0 && age >= disableAfter) co_return Object()->SetActive(false);
            co_await NextFrame();
            Object()->SetPosition(Object()->Position() + Object()->Rotation() * moveMe * Time::Delta());
            Object()->Turn(rotateMe * Time::Delta());
        }
    }

    DESCRIBE(QelTween, (Component),
        (onFirstActivation, onEachActivation, destroyAfter, disableAfter, rotateMe, moveMe, Init))
};
