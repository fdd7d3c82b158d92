/*
 * Burns what stands in a widening cone before the player's eyes. DoDamage has StrikeAround go
 * through what is near and keeps those that Reaches accepts and no wall covers. _burns remembers
 * whether the flame is lit, so that its start and end are each heard once.
 */
#include "WeaponFlameThrower.h"

#include "DamageGetter.h"
#include "PlayerManager_2.h"
#include "UserWeaponExt.h"
#include "Walls.h"

void WeaponFlameThrower::ShootAnimation() {
    Player()->PlayInHands("Shoot");
    if (!_flame) _flame = MakeStream(Controller()->flash);
    _flame->Play();
    if (!std::exchange(_burns, true))
        Sounds::PlayAt(Sound::Find("weapons/flamethrower/start"), FirePoint()->Position());
}
void WeaponFlameThrower::Reload() {
    StopShootAnimation();
    WeaponCommon::Reload();
}
void WeaponFlameThrower::StopShootAnimation() {
    WeaponCommon::StopShootAnimation();
    // This is called on frames without a shot too. _burns is set only after _flame is made, so
    // past this line there is a flame to stop.
    if (!std::exchange(_burns, false)) return;
    _flame->Stop();
    Sounds::PlayAt(Sound::Find("weapons/flamethrower/end"), FirePoint()->Position());
}

// The flame begins at his eyes, as his view does, and opens on its way.
bool WeaponFlameThrower::Reaches(const Bounds& somebody) const {
    constexpr float narrow = 0.4f, opens = 0.45f;  // meters from its middle; more on each meter
    const Vector3 eyes = Player()->EyePosition(), view = Player()->ViewDirection();
    const float along = Vector3::Dot(somebody.Middle() - eyes, view);
    const Vector3 middle = eyes + view * along;
    // At 2 meters the flame reaches 0.4 + 2 * 0.45 = 1.3 from its middle; from 4 meters on it
    // stays at 2.2. What has its middle behind the eyes is left out.
    return along > 0 && Vector3::Distance(somebody.Closest(middle), middle) <= std::min(narrow + along * opens, widest);
}
void WeaponFlameThrower::DoDamage() {
    const Vector3 eyes = Player()->EyePosition();
    const float farthest = Controller()->AttackDistance + UserWeaponExt::FlameOpens;
    StrikeAround(eyes, farthest, [&](const Ref<DamageGetter>& part, const Hit& hit) {
        if (!Reaches(hit.collider->WorldBounds()) || Walls::Cover(*part, hit.point, eyes)) return false;
        OnHit(part, hit);
        return true;
    });
}
