#pragma once
#include "Engine/Engine.h"

// What streams behind a falling player: from his hands, with most trails from his feet too.
class TrailPlayer : public Component {
public:
    // On a figure. None when the tables have no such trail. Ribbons are thin where they pass his own eyes.
    static Ref<TrailPlayer> SpawnTrails(const std::string& trailId, const Ref<SceneObject>& figure, bool isOwn);
    static Ref<SceneObject> InstantiateOffline(const std::string& trailId, const Ref<SceneObject>& parentTo);  // how the shop shows it

private:
    std::vector<Ref<SceneObject>> _streams;

    void OnDestroyed() override;

    DESCRIBE(TrailPlayer, (Component), ())
};
