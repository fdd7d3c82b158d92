#pragma once
#include <memory>

#include "AbstractConsumableController.h"
#include "Engine/Maths/Vector.h"

// What a person does with what he carries: the right weapon for the
// distance, a medkit when he bleeds, a grenade for whoever hides.
class Arsenal {
public:
    static constexpr int Tools = 1;  // their slot, from 0

    void Take(int slot);       // no more often than a hand can
    void TakeFor(float away);  // the best for somebody so many meters away
    void Heal(float share);    // if he has less of his health than that
    bool MayThrow() const;     // a grenade, now
    void HoldGrenade();
    void Throw();
    void Update();  // each frame
    bool HoldsGrenade() const { return _grenade && _grenade->IsInUse(); }

    static bool IsArmed();                                         // has a gun with rounds
    static float Strength(const std::string& weapon, float away);  // damage a second that one may expect
    static int BestFor(float away);

private:
    std::unique_ptr<AbstractConsumableController> _medkit, _grenade;
    double _changes = 0;  // his weapon, not before that
};
