#pragma once
#include "Engine/Engine.h"

// Finds whom a bot fights: the nearest one that he sees. Whoever slips out of sight close by is not forgotten until he
// is further away. It looks where its object does.
class BotEyes : public Component {
public:
    Ref<SceneObject> currentTarget;  // of this frame

    void SeeAsFarAs(float meters) { distance = std::max(distance, meters); }
    bool SelectTarget();                                                      // answers whether there is one
    std::optional<Hit> Look(const Ref<SceneObject>& at, float length) const;  // what lies on the way there
    static Vector3 ChestOf(const Ref<SceneObject>& somebody) { return somebody->Position() + Vector3::Up * 1.35f; }

private:
    struct Target {
        Ref<SceneObject> object;
        bool isKnown = false;  // seen, and not lost since
    };
    float fieldOfViewAngle = 140;  // degrees, from side to side
    float distance = 30, distanceToLose = 4;
    std::vector<Target> _targets;

    void OnFirstRun() override;
    void AddTargets();
    void Add(const Ref<SceneObject>& one);
    bool CheckTargetVisibility(const Ref<SceneObject>& enemy) const;

    DESCRIBE(BotEyes, (Component), (AddTargets), (fieldOfViewAngle, distance, distanceToLose))
};
