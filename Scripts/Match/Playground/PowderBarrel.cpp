/*
 * A hit takes the barrel away and sets off its blast; 8 seconds later it stands upright at its
 * first place. While it is away, further hits do nothing.
 */
#include "PowderBarrel.h"

#include "Grenade.h"

void PowderBarrel::Explode() {
    constexpr float damage = 70, radius = 5, pause = 8;
    if (!Object()->IsActive()) return;
    Object()->SetActive(false);  // or its own blast would find it
    CallLater("Return", pause);
    Grenade::Explode(Object()->Position(), damage, radius, "", "Whizzbangs/PowderBlast");
}
void PowderBarrel::Return() {
    Object()->SetPosition(_place);
    Object()->SetRotation({});
    Object()->SetActive(true);
}
