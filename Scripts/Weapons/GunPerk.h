#pragma once
#include "Engine/Physics/Physics.h"

class DamageGetter;

// What a weapon can do beyond shooting. Weapons tell theirs what happens to them; this one does nothing of it.
class GunPerk {
public:
    virtual ~GunPerk() = default;
    static const std::shared_ptr<GunPerk>& GetByGunName(const std::string&) {
        static const auto plain = std::make_shared<GunPerk>();
        return plain;
    }

    bool infiniteBullets = false;  // shots take no rounds
    virtual void OnArmed() {}
    virtual void OnDisarmed() {}
    virtual void AfterReload() {}
    virtual void OnDealDamage(const Hit&, float /*damage*/, const Ref<DamageGetter>&) {}
    virtual void OnHitObstacle(const Hit&) {}
};
