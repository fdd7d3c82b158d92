#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Program/Window.h"
#include "ScreenBox.h"

// For whoever tries out how players are helped to aim.

// Turns its object as another one is turned: the one named AutoAimProxy.
class AutoAimGetter : public Component {
public:
    enum class Type { HORIZONTAL, VERTICAL, BOTH };

private:
    Type type = Type::BOTH;
    bool isOn = true;
    Ref<SceneObject> _proxy;

    void OnFirstRun() override { _proxy = Scenes::Find("AutoAimProxy"); }
    void OnFrame() override {
        if (!isOn || !_proxy) return;
        const Vector3 own = Object()->LocalEulerAngles(), its = _proxy->LocalEulerAngles();
        const float x = type == Type::HORIZONTAL ? own.x : its.x, y = type == Type::VERTICAL ? own.y : its.y;
        Object()->SetLocalEulerAngles({x, y, own.z});
    }

    DESCRIBE(AutoAimGetter, (Component), (), (type, isOn))
};
DESCRIBE_ENUM(AutoAimGetter::Type, (HORIZONTAL, VERTICAL, BOTH))

// Lays its red sprite over the one who would be aimed at.
class AimFrame : public Component {
    Ref<TargetableObject> target;

    void OnFrame() override {
        const Ref<Camera> camera = Camera::Main();
        const std::optional<ScreenBox> box = target && camera ? ScreenBox::Of(*target, *camera) : std::nullopt;
        const Ref<Sprite> frame = Object()->Get<Sprite>();
        frame->SetAlpha(box ? 1.f : 0.f);
        if (!box) return;
        frame->SetColor({1, 0, 0, 1});
        const Vector2 middle = box->Middle() + Vector2{float(Window::Width()), float(Window::Height())} / 2;
        const float unit = frame->ItsRoot().UnitsPerPixel();
        frame->SetWidth(Length::Fixed((box->right - box->left) * unit));
        frame->SetHeight(Length::Fixed((box->top - box->bottom) * unit));
        Object()->SetPosition(frame->ItsRoot().ToWorld(middle));
    }

    DESCRIBE(AimFrame, (Component), (), (target))
};
