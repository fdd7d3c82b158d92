#pragma once
#include "Engine/Engine.h"
#include "ShoulderView.h"

class CameraController;
class Motor;
class PlayerManager_2;

// What this machine's player sees: through his eyes, with his own arms before them, or over his shoulder. Where a wall
// leaves no room there, his figure fades before the camera. Steps bob, landings dip and hits shake the picture; the
// view itself answers at once, and shots go where it looks. Of another player's character only the joints are moved.
class PlayerEyes : public Component {
public:
    static constexpr float FOV_NORMAL = 85;
    // Whom the picture follows: himself, the one who killed him, or what carries him.
    static inline Ref<SceneObject> followed;
    bool canSwitch = true;

    Quaternion View() const;
    void LookAlong(const Quaternion& rotation);
    void FeelBlast(const Vector3& place);
    void Zoom(float fieldOfView, float aimCoef);  // shares of the usual one
    // From so many meters behind him, or behind what carries him. 0: over his shoulder again.
    void SeeFromAfar(float meters, const Ref<SceneObject>& carrier = {});

    // A scene leads the view, and he is seen in it himself; none: it comes back to his eyes.
    void LookThrough(const Ref<SceneObject>& guide);
    bool IsGuided() const { return bool(_guide); }

    const Ref<Animator>& Arms() const { return _arms; }
    Ref<SceneObject> WeaponPoint() const { return _weaponPoint; }
    // Hidden, they go on with what the weapon does, and are found at that when they are seen again.
    void ShowArms(bool shown) const;

private:
    Ref<PlayerManager_2> _player;
    Ref<Motor> _motor;
    Ref<CameraController> _look;
    Ref<Camera> _camera, _weaponCamera;
    Ref<Animator> _arms;
    Ref<SceneObject> _weaponPoint, _figure;    // the figure glides over steps, and who looks with it
    float _distance = 0, _dip = 0, _fall = 0;  // walked; of a landing, in meters; speed before it
    ShoulderView _shoulder;
    float _afar = 0;
    Ref<SceneObject> _carrier, _guide;
    Vector3 _leaves;        // where the camera was when he left it, from his eyes
    float _handedOver = 1;  // share of its way to him
    Vector3 _shake;         // degrees
    float _shaken = 1;      // share of the shake that is over

    void OnCreated() override;
    void OnFrame() override { _camera->Object()->SetRotation(View()); }
    void OnAfterUpdates() override;
    void Shake(float strength);
    Quaternion Shaken();
    void Feel();
    void Aim() const;
    Vector3 OverShoulder(const Vector3& eyes);
    void ClearView(float share) const;
    float ShareSeenFrom(const Vector3& place) const;

    DESCRIBE(PlayerEyes, (Component), (canSwitch), (_player, _motor, _look, _camera, _weaponCamera, _arms, _figure))
};
