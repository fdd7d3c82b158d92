#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "TargetableObject.h"

// Somebody else on the map of a battle: mates always, enemies while they shoot and for some seconds after.
class MinimapPoint : public Component {
public:
    Ref<TargetableObject> playerTO;

private:
    Ref<Sprite> mySprite;
    std::string _mate = "map friend", _enemy = "map enemy";  // pictures
    // What is left of the time that an enemy stays seen, 1 at its start.
    float timer = 0;

    void OnAfterUpdates() override;
    bool IsFire() const;
    float AlphaOfEnemy();

    DESCRIBE(MinimapPoint, (Component), (), (mySprite, _mate, _enemy))
};
