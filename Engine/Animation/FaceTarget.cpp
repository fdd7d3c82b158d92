/*
 * Each frame steps the rotation by speed * Time::Delta() toward the target, or sets it outright
 * without a speed.
 */
#include "FaceTarget.h"

#include "Engine/Time/Time.h"

void FaceTarget::OnFrame() {
    if (!target) return;
    const Quaternion toTarget = Quaternion::Look(target->Position() - Object()->Position());
    const Quaternion now = Object()->Rotation();
    Object()->SetRotation(speed > 0 ? Quaternion::Toward(now, toTarget, speed * Time::Delta()) : toTarget);
}
