#pragma once
#include "Engine/Engine.h"

// What streams behind a falling player: from his hands, with most trails from his feet too.
class TrailPlayer : public Component {
public:
    // On a figure. None when the tables have no such trail. Ribbons are thin where they pass his own eyes.
    static Ref<TrailPlayer> SpawnTrails(const std::string& trailId, const Ref<SceneObject>& figure, bool isOwn);
    // How the shop shows it.
    static Ref<SceneObject> InstantiateOffline(const std::string& trailId, const Ref<SceneObject>& parentTo);

private:
    std::vector<Ref<SceneObject>> _streams;

    void OnDestroyed() override;

    DESCRIBE(TrailPlayer, (Component), ())
};
