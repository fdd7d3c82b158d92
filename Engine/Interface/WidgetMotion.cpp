#include "WidgetMotion.h"

#include <cmath>

#include "Engine/Objects/Destruction.h"
#include "Engine/Sound/Sounds.h"
#include "Engine/Time/Time.h"
#include "Style.h"
#include "Widget.h"

static void Hear(const std::string& sound) {
    if (!sound.empty()) Sounds::Play(Sound::Find(sound));
}

void WidgetMotion::SetName(const std::string& name) {
    Style::MotionOf(name);  // refuses what is none
    _name = name;
}

void WidgetMotion::Play(const std::string& name) {
    SetName(name);
    _time = 0;
    _playing = true;
    Show(0);
    Hear(Style::MotionOf(name).sound);
}
void WidgetMotion::OnDeactivated() {
    if (Destruction::Cause() == DestructionCause::Play) Hear(Style::MotionOf(_name).leaving);
}

void WidgetMotion::OnFrame() {
    if (!_playing) return;
    const Style::Motion& motion = Style::MotionOf(_name);
    _time += Time::RealDelta();
    float share = Clamp01((_time - motion.wait) / motion.length);
    if (motion.loop) share = std::fmod(_time / motion.length, 1.f);
    else if (share >= 1) _playing = false;
    Show(share);
}

// Goes through the values one after another, each for as long as the next.
static float At(const std::vector<float>& values, float share) {
    const float place = share * float(values.size() - 1);
    const size_t from = std::min(size_t(place), values.size() - 2);
    return values[from] + (values[from + 1] - values[from]) * (place - float(from));
}

void WidgetMotion::Show(float share) {
    const Style::Motion& motion = Style::MotionOf(_name);
    if (motion.steps > 0) share = std::floor(share * float(motion.steps)) / float(motion.steps);
    if (motion.ease == "out") share = 1 - (1 - share) * (1 - share);
    if (motion.ease == "in") share *= share;

    SceneObject& object = *Object();
    const Ref<Widget> widget = object.Get<Widget>();
    if (!widget) return;
    if (motion.x.size() > 1 || motion.y.size() > 1) widget->Slide({motion.x.size() > 1 ? At(motion.x, share) : 0, motion.y.size() > 1 ? -At(motion.y, share) : 0});
    if (motion.scale.size() > 1) object.SetLocalScale(Vector3::One * At(motion.scale, share));
    if (motion.turn.size() > 1) object.SetLocalEulerAngles({0, 0, -At(motion.turn, share)});
    if (motion.alpha.size() > 1) {
        if (!_alpha) _alpha = widget->Alpha();
        widget->SetAlpha(*_alpha * At(motion.alpha, share));
    }
}
