#pragma once
#include <cmath>

#include "Engine/Engine.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "Engine/Interface/TouchNotices.h"
#include "Engine/Program/Screen.h"
#include "PlayerSettings.h"

// For a shop with other ways to its goods, and with other hands that turn them.

// Leaves only what is for the battle royale, in the first places.
class CategoryButtons : public Component {
    Ref<SceneObject> guns, armor, hero, consumable, battleRoyal;

    void OnCreated() override {
        battleRoyal->SetLocalPosition(guns->LocalPosition());
        hero->SetLocalPosition(armor->LocalPosition());
        for (const Ref<SceneObject>& one : {guns, armor, consumable, hero, battleRoyal})
            one->SetActive(one == hero || one == battleRoyal);
    }

    DESCRIBE(CategoryButtons, (Component), (), (guns, armor, hero, consumable, battleRoyal))
};

// Shrinks its object to nothing while a strip carries it out over the left or right edge of the screen.
class HideObjectShop : public Component {
    float leftEdge = 0, rightEdge = 1;  // 0 and 1 are the sides of the screen; how far within them, in heights of it
    float _scale = 1;

    void OnFirstRun() override { _scale = Object()->LocalScale().x; }
    void OnAfterUpdates() override {
        constexpr float band = 0.04f;  // of the screen's width
        const float width = float(Screen::Width()), height = float(Screen::Height());
        const float place = InterfaceRoot::Above(*Object()).ToPixels(Object()->Position()).x / width;
        const float beyond = std::max(leftEdge * height / width - place, place - 1 + (1 - rightEdge) * height / width);
        Object()->SetLocalScale(Vector3::One * (_scale * (1 - Clamp(beyond / band, 0.f, 1.f))));
    }

    DESCRIBE(HideObjectShop, (Component), (), (leftEdge, rightEdge))
};

// Turns another object as far as a drag on its own one goes to the side.
class RotateOnSwipe : public Component, public TouchNotices {
    Ref<SceneObject> rotateObject;
    float speed = 50;  // degrees for each unit

    void OnDrag(Vector2 units) override {
        rotateObject->SetLocalRotation(rotateObject->LocalRotation() * Quaternion::Euler(0, -units.x * speed, 0));
    }

    DESCRIBE(RotateOnSwipe, (Component), (), (rotateObject, speed))
};

// A camera that goes softly around something with the first finger.
class MouseTouchOrbit : public Component {
    Ref<SceneObject> target;
    float distance = 5;
    float xSpeed = 120, ySpeed = 120;
    float yMinLimit = -20, yMaxLimit = 80;  // degrees

    float _x = 0, _y = 0;

    void OnFirstRun() override {
        const Vector3 angles = Object()->EulerAngles();
        _x = angles.y;
        _y = std::remainder(angles.x, 360.f);
        const float sensitivity = PlayerSettings::Sensitivity * (Input::IsPhoneLike() ? 0.125f : 1);
        xSpeed *= sensitivity;
        ySpeed *= sensitivity;
    }
    void OnAfterUpdates() override {
        if (!target) return;
        const Vector2 moved = Input::Touches().empty() ? Vector2() : Input::Touches()[0].movement * 0.02f;
        _x += moved.x * xSpeed;
        _y = Clamp(_y - moved.y * ySpeed, yMinLimit, yMaxLimit);
        Object()->SetRotation(Quaternion::Slerp(Object()->Rotation(), Quaternion::Euler(_y, _x, 0), 0.5f));
        Object()->SetPosition(target->Position() - Object()->Forward() * distance);
    }

    DESCRIBE(MouseTouchOrbit, (Component), (), (target, distance, xSpeed, ySpeed, yMinLimit, yMaxLimit))
};
