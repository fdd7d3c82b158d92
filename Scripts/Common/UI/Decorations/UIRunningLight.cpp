/*
 * Collects the widgets below the parent once and paints them from the chosen color set. A routine
 * moves the front light on by one each period; stopping it goes back to the first set. The loading
 * display stops that routine and paints by share instead.
 */
#include "UIRunningLight.h"

// A color that stays costs no drawing.
static void Paint(const Ref<Widget>& light, const Color& color) {
    if (light && light->Color() != color) light->SetColor(color);
}
void UIRunningLight::PaintAll(size_t color) {
    for (const Ref<Widget>& light : _sections) Paint(light, ColorAt(color));
}

void UIRunningLight::OnCreated() {
    const Ref<Widget> own = Object()->Get<Widget>();
    for (const Ref<Widget>& light : (sectionsParent ? sectionsParent : Object())->GetAllBelow<Widget>())
        if (light != own) _sections.push_back(light);
    SelectColorSet(1);
    PaintAll(0);
}

void UIRunningLight::SelectColorSet(int setNumber) {
    if (setNumber == _curColorSet) return;
    _curColorSet = setNumber;
    if (setNumber == 1) _colors = colorSet1;
    else if (setNumber == 2) _colors = colorSet2;
    else if (setNumber == 3) _colors = colorSet3;
    else _colors.clear();
}

void UIRunningLight::StartRunningAnimation() {
    if (!_chase.IsRunning()) _chase = Start(Chase());
}
void UIRunningLight::StopAnimation() {
    if (!_chase.IsRunning()) return;
    _chase.Stop();
    SelectColorSet(1);
    PaintAll(0);
}

Routine UIRunningLight::Chase() {
    while (true) {
        if (!_sections.empty()) Step();
        co_await RealSeconds(period);
    }
}
// The colors trail behind the light in front. The one that is next keeps its own until then.
void UIRunningLight::Step() {
    // With 5 lights and the front at 0, lights 0, 4, 3, 2 get colors 1 to 4, and light 1 is next.
    // Adding the count keeps the unsigned index from wrapping below zero.
    const size_t count = _sections.size();
    for (size_t back = 0; back + 1 < count; back++)
        Paint(_sections[(_curIndex + count - back) % count], ColorAt(back + 1));
    _curIndex = (_curIndex + 1) % count;
}

void UIRunningLight::SetLoadingState(float counter) {
    _chase.Stop();
    // At 0.5 with 4 lights the first two get color 1, the others color 3.
    for (size_t i = 0; i < _sections.size(); i++)
        Paint(_sections[i], ColorAt(counter >= float(i + 1) / float(_sections.size()) ? 1 : 3));
}
void UIRunningLight::ConctantColor() { PaintAll(1); }
