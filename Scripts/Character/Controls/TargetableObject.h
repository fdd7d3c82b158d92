#pragma once
#include "Engine/Drawing/StandsOut.h"
#include "Engine/Engine.h"

// Someone who can be fought: a player's character or a bot. The box
// of its body, for the help with aiming, stands in its template.
class TargetableObject : public Component, public StandsOut {
public:
    Vector3 center{0, 0.95f, 0}, size{0.3f, 1.35f, 0.3f};

    static inline bool AlwaysSeeEnemies = false;  // their names: the ability of a weapon does it
    static const std::vector<Ref<TargetableObject>>& All() { return _all; }
    bool IsEnemy() const;  // alive, and to be fought by this machine's player
    bool IsMate() const;   // alive, and not to be fought
    bool IsDead() const;
    Vector3 Middle() const { return Object()->Position() + center; }

private:
    static inline std::vector<Ref<TargetableObject>> _all;  // active ones
    BEGINS_ANEW(AlwaysSeeEnemies, _all)

    void OnActivated() override { _all.push_back(this); }
    void OnDeactivated() override { std::erase(_all, this); }

    DESCRIBE(TargetableObject, (Component), (center, size, IsEnemy, IsMate, IsDead))
};
