/*
 * Counts a label up one by one while it grows, then lets it rest in its old colour and size. Both
 * StartAnimation methods lead to Count, which runs over the frames; _counts is true until Rest has
 * cleaned up.
 */
#include "LabelCountAnimator.h"

#include "Engine/Interface/Style.h"

const Ref<Label>& LabelCountAnimator::Counter() {
    if (!_labelCounter) _labelCounter = Object()->Get<Label>();
    return _labelCounter;
}

void LabelCountAnimator::StartAnimation(int from, int to) {
    // Kept from the first start only, since a later one may find the label in the colour of the
    // count.
    if (!_color) _color = Counter()->Color();
    _from = from;
    _to = to;
    StopAll();
    _counts = true;
    _count = Start(Count());
}
void LabelCountAnimator::StartAnimation(int add) {
    int from = 0;
    try {
        from = Value(Counter()->Text().substr(Sign().size())).As<int>();
    } catch (const BadValue&) {
        return Log::Warning("\"" + Counter()->Text() + "\" is no number to count from");
    }
    // During a count the sum goes onto its goal: on the way to 15 and showing 12, 5 more counts
    // from 12 to 20.
    StartAnimation(from, (_count.IsRunning() ? _to : from) + add);
}

Routine LabelCountAnimator::Count() {
    const Ref<Label> label = Counter();
    const std::string sign = Sign();
    const int steps = _to - _from;
    const double begin = Time::Now();
    for (int done = 0; done < steps;) {
        co_await NextFrame();
        // Many steps share a frame when the way is long.
        for (const double way = (Time::Now() - begin) / time * steps; done < steps && way >= done + 1;) {
            done++;
            label->SetText(sign + std::to_string(_from + done));
            Grow(1 + (maxSize - 1) * float(done) / float(steps));
            if (done == steps - 1) label->SetColor(Style::ColorOf("money"));
        }
    }
    co_await Seconds(0.5f);
    Rest();
}
// Away from the side at which its text begins: there stands what it counts.
void LabelCountAnimator::Grow(float size) {
    const Ref<Label>& label = Counter();
    label->Object()->SetLocalScale(Vector3::One * size);
    // At size 1.2, width 100 and alignment 0 it moves by 10, just what growing about the middle
    // adds on the left.
    label->Slide({(size - 1) * (0.5f - label->Align()) * float(label->Width()), 0});
}
void LabelCountAnimator::Rest() {
    _counts = false;
    Counter()->SetColor(*_color);
    Grow(1);
}
// Switched off midway, the label would keep a number in between, so the goal is written at once.
void LabelCountAnimator::OnDeactivated() {
    if (!_counts) return;
    Counter()->SetText(Sign() + std::to_string(_to));
    Rest();
}
