#pragma once
#include "Engine/Engine.h"

// Whoever has landed on the island without a gun sees on the map where the nearest ones lie: from a meadow no light of
// theirs can be seen. The very nearest is at the edge when it lies farther away than the corner reaches.
class MinimapGuns : public Component {
private:
    Ref<SceneObject> _gun;  // is copied for each
    std::vector<Ref<SceneObject>> _shown;
    std::vector<Vector3> _guns;  // where they lie, the nearest first
    double _looks = 0;           // again, not before that

    void OnAfterUpdates() override;
    static std::vector<Vector3> Nearest();

    DESCRIBE(MinimapGuns, (Component), (), (_gun))
};
