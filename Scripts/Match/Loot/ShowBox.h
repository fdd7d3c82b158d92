#pragma once
#include "Engine/Engine.h"

// Things that can be broken look like others that can't. So while
// the player has a tool in his hand, light climbs those near him.
class ShowBox : public Component {
    Material _light;
    std::vector<Ref<Model>> _wearing;
    float _passed = 0;  // of a wave, in seconds

    void OnFrame() override;
    void Choose();

    DESCRIBE(ShowBox, (Component), (), (_light))
};
