#pragma once
#include "MusicContainer.h"

// Plays a track. One without a name is that of the scene.
class AddMusic : public Component {
    std::string track;

    void OnActivated() override {
        if (MusicContainer::instance)
            MusicContainer::instance->PlayTrack(track.empty() ? Scenes::Active().Name() : track);
    }

    DESCRIBE(AddMusic, (Component), (), (track))
};
