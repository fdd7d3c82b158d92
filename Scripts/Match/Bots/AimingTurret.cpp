/*
 * After the updates a stored pointer is eased toward the target or back to rest, then barrels and
 * base turn by it, so a jumping target gives no jerk.
 */
#include "AimingTurret.h"

void AimingTurret::MovePointer() {
    constexpr float near = 0.1f;
    // At 4 a second and a frame of 0.02 s this is 0.08 of what is left; the clamp prevents
    // overshooting in a long frame.
    const float share = Clamp01(speedVer * Time::Delta());
    if (target) {
        if (Vector3::Distance(*target, Pointer()) > near)
            _pointer = Object()->ToLocal(Vector3::Lerp(Pointer(), *target, share));
    } else if (Vector3::Distance(_pointer, pointerStartPos) > near) {
        _pointer = Vector3::Slerp(_pointer, pointerStartPos, share);
    }
}

void AimingTurret::OnAfterUpdates() {
    MovePointer();
    const Vector3 pointer = Pointer();
    for (const Ref<SceneObject>& barrel : turretStuff) {
        if (!rotateBarrel) break;
        const Vector3 way = pointer - barrel->Position();
        Vector3 angles = barrel->LocalEulerAngles();
        // Level gives 0, straight up -90, straight down 90.
        const float angle = way == Vector3::Zero ? -90 : Vector3::Angle(way, Vector3::Up) - 90;
        if (gunAxis == GunAxis::x) angles.x = angle;
        else if (gunAxis == GunAxis::y) angles.y = angle;
        else angles.z = angle;
        barrel->SetLocalEulerAngles(angles);
    }
    if (!rotateBase || !target) return;
    const Vector3 way = pointer - Object()->Position();
    // Flattened, so the base only yaws.
    const Quaternion goal = Quaternion::Look({way.x, 0, way.z});
    Object()->SetRotation(Quaternion::Slerp(Object()->Rotation(), goal, Clamp01(speedHor * Time::Delta())));
}
