#pragma once
#include "Engine/Engine.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Tween.h"

// For objects of scenes and panels that have a small life of their own.

// Grows to another size and back when it is told to.
class ScaleForwardBack : public Component {
public:
    Vector3 scaleTo = Vector3::One;
    float time = 1;  // seconds, for each way

    void StartScale() {
        if (!_scaling.IsRunning()) _scaling = Start(Scale());
    }

private:
    Routine _scaling;

    Routine Scale() {
        const Vector3 own = Object()->LocalScale();
        for (const auto& [from, to] : {std::pair{own, scaleTo}, {scaleTo, own}}) {
            for (float share = 0; share < 1; share += Time::Delta() / time) {
                Object()->SetLocalScale(Vector3::Lerp(from, to, share));
                co_await NextFrame();
            }
            Object()->SetLocalScale(to);
        }
    }

    DESCRIBE(ScaleForwardBack, (Component), (scaleTo, time, StartScale))
};

// An entry whose number says that there is none takes itself out of its list.
class SkinHider : public Component {
    bool hideMinusOne = true;

    void OnFrame() override {
        if (hideMinusOne && Object()->Get<Label>()->Text() == "-1") Object()->Parent()->Destroy();
    }

    DESCRIBE(SkinHider, (Component), (), (hideMinusOne))
};

// A panel that the key to go back closes, or only what it shows.
class SetOffByButtonChild : public Component {
    bool setOffOnlyChild = false;

    void OnFrame() override {
        if (Input::WentDown(Key::Escape)) Start(WaitFrame());
    }
    // Whoever else listens to the key still sees the panel open.
    Routine WaitFrame() {
        co_await RealSeconds(0.1f);
        SetOff();
    }
    void SetOff() {
        if (!setOffOnlyChild) return Object()->SetActive(false);
        for (const Ref<SceneObject>& child : Object()->Children()) child->SetActive(false);
    }

    DESCRIBE(SetOffByButtonChild, (Component), (), (setOffOnlyChild))
};

// Lets a clip call an operation of whatever stands above its object.
class AnimatorEventHelper : public Component {
public:
    void Call1() { Object()->CallUpwards(call_1, {}, Receiver::Optional); }

private:
    std::string call_1;

    DESCRIBE(AnimatorEventHelper, (Component), (Call1), (call_1))
};
