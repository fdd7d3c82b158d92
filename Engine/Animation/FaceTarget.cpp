#include "FaceTarget.h"

#include "Engine/Time/Time.h"

void FaceTarget::OnFrame() {
    if (!target) return;
    const Quaternion toTarget = Quaternion::Look(target->Position() - Object()->Position());
    Object()->SetRotation(
        speed > 0 ? Quaternion::Toward(Object()->Rotation(), toTarget, speed * Time::Delta()) : toTarget);
}
