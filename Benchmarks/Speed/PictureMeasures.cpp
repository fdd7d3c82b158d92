#include <chrono>

#include "Engine/Engine.h"
#include "Engine/Program/Window.h"
#include "Engine/Time/Frame.h"
#include "Measure.h"

namespace {
    using Clock = std::chrono::steady_clock;

    void OpenWindow() {
        if (!Window::IsOpen()) Window::Open("Speed", 1280, 720);
    }

    // Frames a second while the scene goes on, without a cap.
    double PicturesASecond() {
        constexpr int warmUp = 20, counted = 200;
        for (int i = 0; i < warmUp; i++) Frame::Run(1 / 60.);
        const Clock::time_point start = Clock::now();
        for (int i = 0; i < counted; i++) Frame::Run(1 / 60.);
        return counted / std::chrono::duration<double>(Clock::now() - start).count();
    }

    void Open(const std::string& scene) {
        OpenWindow();
        Scenes::Clear(DestructionCause::Play);
        Scenes::Load(scene);
        Frame::Run(0);
    }

    const Measure harbor("the harbor from its map's camera", [] {
        Open("Harbor");
        return Measure::AtLeast(80, PicturesASecond(), "pictures a second");
    });

    class Drifter : public Component {
        void OnFrame() override {
            Object()->SetLocalPosition(Object()->LocalPosition() + Vector3::Up * (std::sin(float(Time::Now()) * 3 + Object()->LocalPosition().x) * Time::Delta()));
            Object()->Turn({0, 60 * Time::Delta(), 0});
        }
        DESCRIBE(Drifter, (Component), ())
    };

    const Measure blocks("2,000 separate moving blocks", [] {
        Open("Harbor");
        const Pose eye = Camera::Main()->Object()->WorldPose();
        for (int i = 0; i < 2000; i++) {
            const Ref<SceneObject> block = SceneObject::Make("Block");
            block->SetPosition(eye.Point({float(i % 50) - 25, float(i / 50 % 20) - 5, 20 + float(i / 1000) * 3}));
            block->SetLocalScale(Vector3::One * 0.4f);
            block->Add<Model>()->SetPath("crate");
            block->Add<Drifter>();
        }
        return Measure::AtLeast(50, PicturesASecond(), "pictures a second");
    });
}
