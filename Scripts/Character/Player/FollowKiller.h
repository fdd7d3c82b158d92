#pragma once
#include "Engine/Engine.h"

class CameraController;
class PlayerManager_2;

// What a dead player sees: for three seconds his own body and, beyond it, the one who did it; then that one from behind. He may look around,
// and at the word "NextPlayerKillerCam" go on to the next who lives. Whoever stands in the way of the view fades.
class FollowKiller : public Component {
public:
    static inline HandlerList<Ref<SceneObject>> onBegin;  // the killer, or none

    Ref<SceneObject> killerTransform;  // whom it watches; first that is the dead one himself

    void Begin(const Ref<SceneObject>& killer);  // none when nobody did it
    void GetNextPlayer();
    static bool HasNextPlayer();  // another one lives than whom he watches. Bots are nobody to go on to

private:
    Ref<PlayerManager_2> _player;
    Ref<CameraController> _look;
    float _shiftY = 0.8f, _shiftZ = 2.8f;  // meters above the feet, and behind
    float _out = 0;                        // how far it is behind by now
    Routine _turning;
    Ref<SceneObject> _killer;
    bool _fades = false;

    void OnCreated() override;
    void OnAfterUpdates() override;
    std::vector<Ref<SceneObject>> Others() const;
    bool IsInTheWay(const SceneObject& other) const;
    void ClearView();
    void GoAlong() const;
    void RiseOverSteps(LayerMask walls) const;
    Vector3 WhereHeIs() const;
    Routine TurnTo(Ref<SceneObject> killer);
    void Watch(const Ref<SceneObject>& whom, const Vector3& direction);

    DESCRIBE(FollowKiller, (Component), (killerTransform), (_player, _look, _shiftY, _shiftZ))
};
