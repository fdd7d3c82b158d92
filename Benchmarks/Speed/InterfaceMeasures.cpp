/*
 * Measures pictures of a panel whose contents keep changing. ChangingPanel builds its 100 slots
 * once, when it is created, and keeps the labels and bars so that OnFrame can change them without
 * a search. Pictures then runs the frames and times them.
 */
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Panel.h"
#include "Engine/Interface/ProgressBar.h"
#include "Engine/Interface/Sprite.h"
#include "Engine/Program/Window.h"
#include "Measure.h"

namespace {
    // 100 slots of a frame, a text and a bar, on a panel as large as that of the shop.
    // In each frame all texts and half of the bars change.
    class ChangingPanel : public Component {
        std::vector<Ref<Label>> _labels;
        std::vector<Ref<ProgressBar>> _bars;
        int _frame = 0;

        void OnCreated() override {
            Object()->Add<Panel>();
            for (int i = 0; i < 100; i++) {
                const Ref<SceneObject> slot = SceneObject::Make("Slot", Object());
                // The grid of ten by ten lies around the middle: slot 0 at (-396, -252), slot 99
                // at (396, 252).
                slot->SetLocalPosition({float(i % 10 - 5) * 88 + 44, float(i / 10 - 5) * 56 + 28, 0});
                const auto frame = slot->Add<Sprite>();
                frame->SetPicture("row");
                frame->SetWidth(Length::Fixed(80));
                frame->SetHeight(Length::Fixed(48));
                _labels.push_back(SceneObject::Make("Text", slot)->Add<Label>());
                _bars.push_back(SceneObject::Make("Bar", slot)->Add<ProgressBar>());
                _bars.back()->SetWidth(Length::Fixed(64));
                _bars.back()->Object()->SetLocalPosition({0, -16, 0});
            }
        }
        void OnFrame() override {
            _frame++;
            // The frame number is part of every text, so no text stays the same from one frame to
            // the next.
            for (size_t i = 0; i < _labels.size(); i++)
                _labels[i]->SetText("Points: " + std::to_string(_frame * 7 + int(i)));
            // Only bars with an even index change, 50 of 100. With the 100 texts that makes 150 of
            // the 300 widgets. Values run from 0 to 0.99 and start again after 100 frames.
            for (size_t i = 0; i < _bars.size(); i += 2) _bars[i]->SetValue(float((_frame + int(i)) % 100) / 100);
        }
        DESCRIBE(ChangingPanel, (Component), ())
    };

    const Measure panel("a panel of 300 widgets, half of them changing", [] {
        Window::Open("Speed", 1280, 720);
        SceneObject::Make("Panel")->Add<ChangingPanel>();
        return Measure::Pictures({0.28, 1.35});
    });
}
