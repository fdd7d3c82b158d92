#pragma once
#include "MusicContainer.h"

// Plays the track that is named like the scene.
class AddMusic : public Component {
    void OnActivated() override {
        if (MusicContainer::instance) MusicContainer::instance->PlayTrack(Scenes::Active().Name());
    }

    DESCRIBE(AddMusic, (Component), ())
};
