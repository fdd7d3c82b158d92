#pragma once
#include "Arrow.h"
#include "DamageGetter.h"
#include "Engine/Rooms/Relay.h"

// Hurts whom it sticks to once a second, until he is dead or it is gone.
class DamageTimer : public Component {
public:
    void StartDamageOverTime(float damage, const std::string& weapon) {
        constexpr float share = 1 / 20.f;  // of the arrow's
        Start(Drain(damage * share, weapon));
    }

private:
    Routine Drain(float damage, std::string weapon) {
        const Ref<DamageGetter> victim = Object()->GetAbove<DamageGetter>();
        for (co_await Seconds(1); victim && !victim->IsDead(); co_await Seconds(1)) {
            const Hit hit{.object = victim->Object(), .point = Object()->Position()};
            victim->TakeDeflectDamage(damage, Relay::LocalPlayer(), hit, weapon);
        }
    }

    DESCRIBE(DamageTimer, (Component), (StartDamageOverTime))
};

// An arrow that drains whom it has hit.
class Leech : public Arrow {
    void Crush(const Hit& hit) override {
        Arrow::Crush(hit);
        if (isMine && hit.object->Get<DamageGetter>())
            Object()->GetOrAdd<DamageTimer>()->StartDamageOverTime(damage, nameWeapon);
    }

    DESCRIBE(Leech, (Arrow), ())
};
