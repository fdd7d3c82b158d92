#pragma once
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Engine.h"

// Lets one see and hear what a ship is about: by the way its parts
// stand, by lights, by its hum. Which moods it has says its template.
class ShipMoods : public Component {
public:
    void Show(const std::string& name);
    const std::string& Now() const { return _now; }

private:
    struct Mood {
        std::string name, clip;                 // without a clip its parts stay as they are
        const Sound* hum = nullptr;             // none: silence
        std::vector<Ref<SceneObject>> shows{};  // only in this mood, or in others that name them too

        DESCRIBE(Mood, (), (name, clip, hum, shows))
    };
    std::vector<Mood> moods;
    Ref<ClipPlayer> _clips;
    Ref<AudioSource> _voice;
    std::string _now;

    DESCRIBE(ShipMoods, (Component), (Show, Now), (moods, _clips, _voice))
};
