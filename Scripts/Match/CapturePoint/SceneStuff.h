#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Tween.h"
#include "SyncData.h"

namespace CapturePointMode {
    // What players see of the point that is fought for: a totem with a flag, and a circle on the ground as wide as the
    // point. It stands where the map has its mark for it, and wears the color of whoever holds it.
    class SceneStuff : public Component {
    public:
        static inline Ref<SceneStuff> instance;
        static constexpr float DEFAULT_CAPTURE_RADIUS = 6.5f, DEFAULT_CIRCLE_RADIUS = 1.6f;  // these belong together

        float captureRadius = DEFAULT_CAPTURE_RADIUS;  // meters

        enum class TotemState { free, red, blue };
        void ChangeTotemState(TotemState newState, bool reverseColors = false);
        TotemState Shown() const { return totemState; }
        void SetCircle(float radius);

    private:
        Ref<Animator> totemAnim;
        Color materialFree, materialRed, materialBlue;
        std::vector<Ref<Model>> thingsToSetColoredMaterial;
        Ref<SceneObject> circleStatic;
        Ref<ScaleTween> circleAnimated;
        TotemState totemState = TotemState::free;

        void OnCreated() override;
        void OnFirstRun() override;
        void OnFrame() override;
        void Paint(const Color& color);

        DESCRIBE(SceneStuff, (Component), (captureRadius, Shown, SetCircle),
            (totemAnim, materialFree, materialRed, materialBlue, thingsToSetColoredMaterial, circleStatic,
                circleAnimated))
    };
    DESCRIBE_ENUM(SceneStuff::TotemState, (free, red, blue))
}
