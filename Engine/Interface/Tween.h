#pragma once
#include "Engine/Events/ActionList.h"
#include "Engine/Objects/SceneObject.h"

enum class TweenStyle { Once, Loop, ToAndFro };
DESCRIBE_ENUM(TweenStyle, (Once, Loop, ToAndFro))
enum class Ease { Line, In, Out, InOut };
DESCRIBE_ENUM(Ease, (Line, In, Out, InOut))

// Leads something of its object from a start to an end. It plays while it is enabled; a tween that plays once disables
// itself at its exact end. To play again it is reset, then enabled.
class Tween : public Component {
public:
    float duration = 1;  // seconds
    float wait = 0;      // seconds before it begins
    TweenStyle style = TweenStyle::Once;
    Ease ease = Ease::Line;
    int steps = 0;  // jumps in so many steps in place of gliding
    bool ignoresTimeScale = true;
    ActionList onFinished;

    void PlayForward() { Play(true); }
    void PlayReverse() { Play(false); }
    void Reset();  // to its beginning: the end, when it plays in reverse
    float Share() const { return _share; }

protected:
    virtual void Show(float share) = 0;  // 0 at the start, 1 at the end

private:
    void OnActivated() override { ShowNow(); }  // else its end would be seen for a moment
    void OnFrame() override;
    void Play(bool forward);
    void ShowNow();

    float _share = 0, _waited = 0;
    bool _forward = true;

    DESCRIBE(Tween, (Component),
        (duration, wait, style, ease, steps, ignoresTimeScale, onFinished, PlayForward, PlayReverse, Reset, Share),
        (_share, _forward))
};

// Local positions.
class PositionTween : public Tween {
public:
    Vector3 from, to;

private:
    void Show(float share) override;
    DESCRIBE(PositionTween, (Tween), (from, to))
};

class ScaleTween : public Tween {
public:
    Vector3 from = Vector3::One, to = Vector3::One;

private:
    void Show(float share) override;
    DESCRIBE(ScaleTween, (Tween), (from, to))
};

// Of the widget beside it.
class AlphaTween : public Tween {
public:
    float from = 1, to = 1;

private:
    void Show(float share) override;
    DESCRIBE(AlphaTween, (Tween), (from, to))
};

// Local turns in degrees.
class RotationTween : public Tween {
public:
    Vector3 from, to;

private:
    void Show(float share) override;
    DESCRIBE(RotationTween, (Tween), (from, to))
};

// Turns to and fro around where it stood, less and less.
class ShakeTween : public Tween {
public:
    Vector3 strength{0, 0, 10};  // degrees at first
    int swings = 4;

private:
    void OnCreated() override { _rest = Object()->LocalRotation(); }
    void Show(float share) override;

    Quaternion _rest;

    DESCRIBE(ShakeTween, (Tween), (strength, swings))
};
