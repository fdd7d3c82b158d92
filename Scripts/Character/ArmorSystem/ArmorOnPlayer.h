#pragma once
#include "ArmorSet.h"
#include "Engine/Engine.h"
#include "Engine/Physics/Motor.h"

class PlayerManager_2;

// The armor of a player's character: on his figure, and on the arms before his own eyes. What he puts on in a menu comes with his next life,
// what he picks up at once.
class ArmorOnPlayer : public Component {
public:
    const ArmorSet& CurSet() const { return _curSet; }
    void WearClones(const std::string& head, const std::string& body, const std::string& arms, const std::string& legs);  // as its owner says

private:
    Ref<PlayerManager_2> _player;
    Ref<Motor> _motor;
    Ref<SceneObject> _arms;
    ArmorSet _curSet;

    void OnFirstRun() override;
    void OnPhysicsStep() override;
    void CatchEvent(const std::string& word);
    void UpdateArmor();
    void WearArmor(const ArmorSet& set);

    DESCRIBE(ArmorOnPlayer, (Component), (WearClones), (_player, _motor, _arms))
};
