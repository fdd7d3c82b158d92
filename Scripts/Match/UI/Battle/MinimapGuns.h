#pragma once
#include "Engine/Engine.h"

// Whoever has landed on the island without a gun sees on the map where the nearest ones lie: from a meadow no light of theirs can be seen.
class MinimapGuns : public Component {
private:
    Ref<SceneObject> _gun;  // is copied for each
    std::vector<Ref<SceneObject>> _shown;
    double _looks = 0;  // again, not before that

    void OnFrame() override;
    static std::vector<Vector3> Nearest();

    DESCRIBE(MinimapGuns, (Component), (), (_gun))
};
