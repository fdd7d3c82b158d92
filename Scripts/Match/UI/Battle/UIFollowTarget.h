#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// Keeps a widget on the screen where something in the world is seen, and hides what is in it while that is behind the
// player. It may drift away from there, and go after a while.
class UIFollowTarget : public Component {
public:
    Ref<SceneObject> target;
    float offsetY = 0;                  // meters above it
    Vector3 targetVector;               // a place in its stead
    float upSpeed = 0, rightSpeed = 0;  // units a second
    float waitBeforeGo = 0;             // seconds until it drifts
    float destroyAfter = 0;             // seconds; 0: never
    bool disableIfInvisible = false;    // also beyond the edges of the screen

    void Follow();  // at once, in the frame in which it is made

protected:
    virtual void OnUpdate(bool /*isVisible*/) {}

private:
    bool mIsVisible = false;
    float liveTimer = 0;
    Vector2 _drift;

    void OnFirstRun() override;
    void OnAfterUpdates() override;
    bool Sees(const Vector3& place) const;

    DESCRIBE(UIFollowTarget, (Component),
        (target, offsetY, targetVector, upSpeed, rightSpeed, waitBeforeGo, destroyAfter, disableIfInvisible))
};
