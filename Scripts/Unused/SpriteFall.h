#pragma once
#include "Engine/Engine.h"

// Lets its object run from a start line to an end line, again and
// again, whatever the time scale. Both are markers beside it.
class SpriteFall : public Component {
public:
    enum class Direction { UP, DOWN, LEFT, RIGHT };

    Direction direction = Direction::UP;
    float speed = 25;  // units a second

private:
    Ref<SceneObject> start, finish;
    float posX = 0, posY = 0;  // where it was put: it keeps what lies across its way

    void OnCreated() override {
        posX = Object()->LocalPosition().x;
        posY = Object()->LocalPosition().y;
    }
    void OnFrame() override {
        constexpr Vector3 ways[] = {Vector3::Up, -Vector3::Up, -Vector3::Right, Vector3::Right};
        const Vector3 way = ways[int(direction)], place = Object()->LocalPosition(), begin = start->LocalPosition();
        const bool isUpright = direction == Direction::UP || direction == Direction::DOWN;
        const bool isOnItsWay = Vector3::Dot(finish->LocalPosition() - place, way) > 0;
        if (isOnItsWay)
            Object()->SetLocalPosition(place + Object()->LocalRotation() * way * (speed * Time::RealDelta()));
        else Object()->SetLocalPosition({isUpright ? posX : begin.x, isUpright ? begin.y : posY, place.z});
    }

    DESCRIBE(SpriteFall, (Component), (direction, speed), (start, finish))
};
DESCRIBE_ENUM(SpriteFall::Direction, (UP, DOWN, LEFT, RIGHT))
