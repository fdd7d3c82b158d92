#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Panel.h"
#include "Engine/Interface/ProgressBar.h"
#include "Engine/Interface/Sprite.h"
#include "Engine/Program/Window.h"
#include "Engine/Time/Frame.h"
#include "Measure.h"

// 100 slots of a frame, a text and a bar, on a panel as large as that of the shop. In each frame all texts and half of the bars change.
// What counts is how much longer a picture takes than one without them.
static Measure::Result MeasurePanel() {
    if (!Window::IsOpen()) Window::Open("Speed", 1280, 720);
    Scenes::Clear(DestructionCause::Play);
    const double without = Measure::MedianOf([] { Frame::Run(1 / 60.0); });

    const Ref<SceneObject> panel = SceneObject::Make("Panel");
    panel->Add<Panel>();
    std::vector<Ref<Label>> labels;
    std::vector<Ref<ProgressBar>> bars;
    for (int i = 0; i < 100; i++) {
        const Ref<SceneObject> slot = SceneObject::Make("Slot", panel);
        slot->SetLocalPosition({float(i % 10 - 5) * 88 + 44, float(i / 10 - 5) * 56 + 28, 0});
        const auto frame = slot->Add<Sprite>();
        frame->SetPicture("row");
        frame->SetWidth(Length::Fixed(80));
        frame->SetHeight(Length::Fixed(48));
        labels.push_back(SceneObject::Make("Text", slot)->Add<Label>());
        bars.push_back(SceneObject::Make("Bar", slot)->Add<ProgressBar>());
        bars.back()->SetWidth(Length::Fixed(64));
        bars.back()->Object()->SetLocalPosition({0, -16, 0});
    }

    int frame = 0;
    const double microseconds = Measure::MedianOf([&] {
        frame++;
        for (size_t i = 0; i < labels.size(); i++) labels[i]->SetText("Points: " + std::to_string(frame * 7 + int(i)));
        for (size_t i = 0; i < bars.size(); i += 2) bars[i]->SetValue(float((frame + int(i)) % 100) / 100);
        Frame::Run(1 / 60.0);
    });
    panel->DestroyNow();
    return Measure::AtMost(1.5, (microseconds - without) / 1000, "ms");
}
static const Measure panel("a frame of a panel of 300 widgets, half of them changing", &MeasurePanel);
