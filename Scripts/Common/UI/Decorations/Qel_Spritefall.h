#pragma once
#include "Engine/Engine.h"

// Lets its object fall from the line of one marker to that of another, each time somewhere else between them, or rise.
// All three stand in the same widget, and between two ways it rests where it was put.
class Qel_Spritefall : public Component {
public:
    enum class Falldir { coins, arrows };

    Falldir falldir = Falldir::coins;  // coins fall, arrows rise: those point to their left
    float speed = 25;                  // units a second
    float time_min = 1, time_max = 3;  // seconds before the first time

private:
    Ref<SceneObject> left, right;  // where it begins, and where it ends
    std::optional<Vector3> _rest;

    void OnActivated() override { Start(Fall()); }
    Routine Fall();
    bool IsOnItsWay() const;

    DESCRIBE(Qel_Spritefall, (Component), (falldir, speed, time_min, time_max), (left, right))
};
DESCRIBE_ENUM(Qel_Spritefall::Falldir, (coins, arrows))
