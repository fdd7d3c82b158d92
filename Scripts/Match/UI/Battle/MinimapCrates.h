#pragma once
#include "Engine/Engine.h"

// Shows on the map of the story where rounds, health and armor
// lie: it is decided by them, and one has to fetch them in time.
class MinimapCrates : public Component {
private:
    Ref<SceneObject> _crate;  // is copied for each; its children are named like the kinds of Pickups
    std::vector<Ref<SceneObject>> _shown;
    double _looks = 0;  // again, not before that

    void OnAfterUpdates() override;

    DESCRIBE(MinimapCrates, (Component), (), (_crate))
};
