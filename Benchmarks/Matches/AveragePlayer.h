#pragma once
#include "Footwork.h"
#include "Marksman.h"
#include "Senses.h"

// Plays this machine's character in the arena as a person of middling skill does, and has no more than the controls: he
// needs a moment until he acts on what he sees or feels, aims a little beside it, seldom stands still, backs away from
// what bites, and goes where the bots are.
class AveragePlayer : public Component {
public:
    float reaction = 0.3f;  // seconds

    // Who has had half as much needs twice as long for all that he does, and aims twice as far beside it.
    void Practice(float share);

protected:
    Ref<PlayerManager_2> _me;
    std::unique_ptr<Senses> _senses;
    std::unique_ptr<Footwork> _feet;
    std::unique_ptr<Marksman> _hands;
    Vector3 _goal;

    virtual Vector3 Goal() const;  // while he sees nobody
    virtual void Fight(const TargetableObject& foe);
    void TakeBestWeapon(float away);
    void OnCreated() override;

private:
    double _changes = 0;  // his weapon, not before that

    void OnFrame() override;
    void Feel();
    void Walk();

    DESCRIBE(AveragePlayer, (Component), (reaction))
};
