/*
 * Plays a named motion of the style on the widget of its object: Play sets the time to zero,
 * OnFrame adds real seconds until the motion is over, and Show turns the time into slide, scale,
 * turn and alpha. On deactivation it may hand the object to WidgetPainter with the motion for
 * leaving.
 */
#include "WidgetMotion.h"

#include "Engine/Objects/Destruction.h"
#include "Engine/Sound/Sounds.h"
#include "Engine/Time/Time.h"
#include "Style.h"
#include "Widget.h"
#include "WidgetPainter.h"

static void Hear(const std::string& sound) {
    if (!sound.empty()) Sounds::Play(Sound::Find(sound));
}

void WidgetMotion::SetName(const std::string& name) {
    Style::MotionOf(name);  // refuses what is none
    _name = name;
}

void WidgetMotion::Play(const std::string& name) {
    if (name.empty()) return;  // it was just added by code, which says next what to play
    SetName(name);
    _time = 0;
    _playing = true;
    // Sets the values for time 0 at once, without waiting for the next OnFrame.
    Show();
    Hear(Style::MotionOf(name).sound);
}

void WidgetMotion::OnDeactivated() {
    const std::string& leaving = Style::MotionOf(_name).leaving;
    // Any other cause ends it without sound or fading.
    if (leaving.empty() || Destruction::Cause() != DestructionCause::Play) return;
    Hear(Style::MotionOf(leaving).sound);
    WidgetPainter::LetFade(*Object(), Style::MotionOf(leaving));
}

void WidgetMotion::OnFrame() {
    if (!_playing) return;
    _time += Time::RealDelta();
    _playing = !Style::MotionOf(_name).IsOver(_time);
    // Also called in the frame in which the motion ends, so that its last values are set.
    Show();
}

void WidgetMotion::Show() {
    const Style::Motion& motion = Style::MotionOf(_name);
    const float share = motion.ShareAt(_time);
    const auto at = [&](const std::vector<float>& values) { return Style::Motion::Through(values, share); };

    SceneObject& object = *Object();
    const Ref<Widget> widget = object.Get<Widget>();
    if (!widget) return;
    // A list with fewer than two values leaves its property alone.
    if (motion.x.size() > 1 || motion.y.size() > 1)
        widget->Slide({motion.x.size() > 1 ? at(motion.x) : 0, motion.y.size() > 1 ? -at(motion.y) : 0});
    if (motion.scale.size() > 1) object.SetLocalScale(Vector3::One * at(motion.scale));
    if (motion.turn.size() > 1) object.SetLocalEulerAngles({0, 0, -at(motion.turn)});
    if (motion.alpha.size() > 1) {
        if (!_alpha) _alpha = widget->Alpha();
        // The alpha is read once, before the first change, and multiplied each time: 0.8 with a
        // value of 0.5 gives 0.4. Read anew each frame, it would shrink further and further.
        widget->SetAlpha(*_alpha * at(motion.alpha));
    }
}
