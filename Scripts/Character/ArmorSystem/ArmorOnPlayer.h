#pragma once
#include "ArmorSet.h"
#include "Engine/Engine.h"
#include "Engine/Physics/Motor.h"

class PlayerManager_2;

// The armor of a player's character: how fast he runs in it, how high he jumps, and who
// says what it is. What its player puts on in a menu comes with his next life, what he
// picks up at once; others say it by a call. PlayerInit puts it on with the rest.
class ArmorOnPlayer : public Component {
public:
    const ArmorSet& CurSet() const;
    // As its owner says.
    void WearClones(const std::string& head, const std::string& body, const std::string& arms, const std::string& legs);

private:
    Ref<PlayerManager_2> _player;
    Ref<Motor> _motor;

    void OnCreated() override;
    void OnPhysicsStep() override;
    void CatchEvent(const std::string& word);

    DESCRIBE(ArmorOnPlayer, (Component), (WearClones), (_player, _motor))
};
