#pragma once
#include "Engine/Engine.h"
#include "ShoulderView.h"

class CameraController;
class PlayerManager_2;

// What a dead player sees: for three seconds his own body and, beyond it, the one who did it; then that one from
// behind, or somebody else when nobody did it. He may look around, and at the word "NextPlayerKillerCam" go on to the
// next who lives. Where walls would fill the picture the view turns to where it is free; whoever stands in its way
// fades.
class FollowKiller : public Component {
public:
    static inline HandlerList<Ref<SceneObject>> onBegin;  // the killer, or none

    struct Angle {
        float turned = 0, down = 20;  // degrees from the way that he shall see
        float side = 0.85f;           // meters, as the shoulder view has it
    };

    Ref<SceneObject> killerTransform;  // whom it watches; first that is the dead one himself

    void Begin(const Ref<SceneObject>& killer);  // none when nobody did it
    void GetNextPlayer();
    static bool HasNextPlayer();  // another one lives than whom he watches, and the mode shows him

private:
    Ref<PlayerManager_2> _player;
    Ref<CameraController> _look;
    float _shiftY = 0.8f, _shiftZ = 2.8f;  // meters above the feet, and behind
    ShoulderView _shoulder;
    Angle _angle;
    size_t _tried = 0;
    Vector3 _seen;  // where the view looked when the last frame ended
    bool _looksAround = false;
    Routine _turning;
    Ref<SceneObject> _killer;
    bool _fades = false;

    void OnCreated() override;
    void OnAfterUpdates() override;
    std::vector<Ref<SceneObject>> Others() const;
    bool IsInTheWay(const SceneObject& other) const;
    void ClearView();
    float WayToShow() const;
    ShoulderView::Reach Reach(const Angle& angle) const;
    float WallsInPicture(const Vector3& place, const Quaternion& view) const;
    float Flaws(const Angle& angle, float most) const;
    void TryAngles(int count);
    void Turn();
    Vector3 WhereHeIs() const;
    Vector3 Above(float down) const;
    Routine TurnTo(Ref<SceneObject> killer);
    void Watch(const Ref<SceneObject>& whom);

    DESCRIBE(FollowKiller, (Component), (killerTransform), (_player, _look, _shiftY, _shiftZ))
};
