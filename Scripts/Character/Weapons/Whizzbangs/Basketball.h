#pragma once
#include "Engine/Physics/PhysicsNotices.h"
#include "Whizzbang.h"

// Bounces and rolls, and hurts nobody. Whoever threw it has it no longer: it lies there until he takes it up again.
class Basketball : public Whizzbang, public ContactNotices, public TriggerNotices {
public:
    static inline HandlerList<> onGivenAway;  // this machine's player has thrown it, and his hand is empty

private:
    std::string pickupName;  // what one has who takes it up
    const Sound* hit = nullptr;
    bool startPickuping = false;

    void OnFirstRun() override;
    void OnPhysicsStep() override;
    void OnContactBegun(const Ref<Collider>& other, const Vector3& point, const Vector3& velocity) override;
    void OnTriggerStays(const Ref<Collider>& other) override;
    void Crush(const Hit&) override {}
    void GiveAway() const;
    bool IsWelcome() const;
    Routine Arm();

    DESCRIBE(Basketball, (Whizzbang), (), (pickupName, hit))
};
