#pragma once
#include <memory>
#include <vector>

#include "EffectFaces.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Sound/PlayingSound.h"

// All effects that run now, of components and of those that happen once, and what they look like together.
class EffectStage {
public:
    struct Running {
        EffectRun run;
        Color tint = Color::White;
        Ref<SceneObject> carrier;
        bool carried = false;
        float away = 0;  // meters from the eye
        int era = 0;     // of the scenes that it began in
        PlayingSound::Held sound;
    };
    using Held = std::shared_ptr<Running>;

    static Held Begin(const EffectFile& file, const Pose& place);
    static void Clear();
    static int Count();

    // The faces as they are drawn: solid ones, then see-through ones from far to near, then those that are added.
    struct Faces {
        std::vector<EffectFace> solid, clear, added;
    };
    static const Faces& Paint(const Viewer& viewer);

    // Moves all by one frame.
    static void Advance(float seconds);
};
