/*
 * Leads a share between 0 and 1 through time, shapes it by steps and ease, and hands it to the
 * Show of the derived tween. Play only sets the direction and keeps the share, so a tween turned
 * round halfway goes on from there. Reset puts the share at the beginning of the current
 * direction.
 */
#include "Tween.h"

#include "Engine/Time/Time.h"
#include "Widget.h"

void Tween::Play(bool forward) {
    _forward = forward;
    _waited = 0;
    SetEnabled(true);
    ShowNow();
}

void Tween::Reset() {
    _share = _forward ? 0 : 1;
    _waited = 0;
    ShowNow();
}

void Tween::OnFrame() {
    const float seconds = ignoresTimeScale ? Time::RealDelta() : Time::Delta();
    if ((_waited += seconds) < wait) return;

    const float way = duration > 0 ? seconds / duration : 1;
    _share += _forward ? way : -way;
    const bool ends = _forward ? _share >= 1 : _share <= 0;
    if (ends && style == TweenStyle::Once) {
        _share = _forward ? 1 : 0;
        ShowNow();
        // Disabled before the actions run, so that one of them can play the tween again.
        SetEnabled(false);
        onFinished();
        return;
    }
    // Keeps what went too far: 1.2 goes on at 0.2, and in reverse -0.2 goes on at 0.8.
    if (ends && style == TweenStyle::Loop) _share -= std::floor(_share);
    if (ends && style == TweenStyle::ToAndFro) {
        // Folds back at the end: 1.2 becomes 0.8 on the way back, and -0.2 becomes 0.2.
        _share = Clamp01(_forward ? 2 - _share : -_share);
        _forward = !_forward;
    }
    ShowNow();
}

void Tween::ShowNow() {
    // With 4 steps, 0.6 shows as 0.5; the ease is applied to that.
    const float share = steps > 0 ? std::floor(_share * float(steps)) / float(steps) : _share, left = 1 - share;
    switch (ease) {
        case Ease::Line:
            return Show(share);
        case Ease::In:
            return Show(share * share);
        case Ease::Out:
            return Show(1 - left * left);
        case Ease::InOut:
            return Show(share < 0.5f ? 2 * share * share : 1 - 2 * left * left);
    }
}

void PositionTween::Show(float share) { Object()->SetLocalPosition(from + (to - from) * share); }
void ScaleTween::Show(float share) { Object()->SetLocalScale(from + (to - from) * share); }
void RotationTween::Show(float share) { Object()->SetLocalEulerAngles(from + (to - from) * share); }
void AlphaTween::Show(float share) {
    if (const Ref<Widget> widget = Object()->Get<Widget>()) widget->SetAlpha(from + (to - from) * share);
}
void ShakeTween::Show(float share) {
    // Zero at share 0 and 1, so it begins and ends at _rest.
    const float swing = (1 - share) * std::sin(share * float(swings) * 6.2831853f);
    Object()->SetLocalRotation(_rest * Quaternion::Euler(strength * swing));
}
