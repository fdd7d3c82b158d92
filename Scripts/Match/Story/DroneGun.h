#pragma once
#include "Engine/Engine.h"

// The gun of a drone turns toward whom it will shoot at. Before each shot one sees and hears for half a second that it
// comes, so that there is time to get behind something: nothing solid lets it through.
class DroneGun : public Component {
public:
    float rapidDefault = 2;  // seconds from shot to shot
    float shootingAccuracy = 0.3f;
    Ref<SceneObject> target;
    HandlerList<bool> onShot;  // whether it has struck

    bool Sees() const { return target && !Between(); }
    void Shoot();  // when it is ready for the next one
    void HoldFire() { _shot.Stop(); }

private:
    float _warns = 0.5f;                 // seconds
    Ref<SceneObject> _joint, gunBarrel;  // what turns; the muzzle
    Routine _shot;

    Vector3 AimedAt() const;
    float Loudness() const;
    std::optional<Hit> Between() const;
    Routine Shooting();
    void Fire();
    void OnAfterUpdates() override;

    DESCRIBE(DroneGun, (Component), (rapidDefault, shootingAccuracy, target, Sees, Shoot), (_warns, _joint, gunBarrel))
};
