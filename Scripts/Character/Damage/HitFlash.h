#pragma once
#include "Engine/Engine.h"

// Lets somebody light up red for a moment: whoever has hit him sees it on him, also from afar.
class HitFlash : public Component {
public:
    static void On(const Ref<SceneObject>& somebody) { somebody->GetOrAdd<HitFlash>()->Begin(); }

private:
    struct Look {
        Ref<Model> model;
        Color tint;
        float glow = 0;
    };
    std::vector<Look> _before;
    Routine _flash;

    void Begin();
    void End();
    void OnDeactivated() override { End(); }
    Routine Flash();

    DESCRIBE(HitFlash, (Component), ())
};
