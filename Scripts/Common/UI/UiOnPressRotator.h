#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/TouchNotices.h"

// How far a drag on its object has turned what is shown: to the sides as far as one likes, up and down within limits.
// It runs out softly. Whoever shows the thing asks for the angles.
class UiOnPressRotator : public Component, public TouchNotices {
public:
    Vector2 perUnit{0.6f, 0.25f};  // degrees
    float least = -4, most = 60;   // up and down
    float brake = 4;               // the higher, the sooner it rests when it is let go
    float drift = 0;               // degrees a second to the side, while nobody turns it
    float patience = 0;            // seconds after which it turns back; 0: it stays

    float Yaw() const { return _angles.x; }
    float Pitch() const { return _angles.y; }
    void Begin(float yaw, float pitch);  // glides there within a second
    void Push(float speed);              // degrees a second; it turns once or twice
    void Turn(Vector2 by);               // degrees, at once

private:
    static constexpr float fastest = 250;  // degrees a second
    Vector2 _angles, _speed, _moved;
    std::optional<Vector2> _goal;
    bool _isPressed = false;
    int _finger = -1;  // that turns it; others don't meanwhile
    float _rests = 0;  // seconds since it was let go

    void OnPress(bool pressed) override;
    void OnDrag(Vector2 units) override;
    void OnFrame() override;

    DESCRIBE(UiOnPressRotator, (Component), (perUnit, least, most, brake, drift, patience, Yaw, Pitch, Begin, Push))
};
