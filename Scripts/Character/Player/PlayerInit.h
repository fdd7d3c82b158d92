#pragma once
#include "Engine/Engine.h"

class PlayerManager_2;
class PlayerSuit;
struct ArmorSet;
struct PlayerLook;

// Dresses a character in what its player wears. What that is of others they have told; of his own one it tells them.
class PlayerInit : public Component {
public:
    // What of a body can be hit. All figures have the same joints.
    struct Limb {
        std::string part;
        Vector3 center, size;
        DESCRIBE(Limb, (), (part, center, size))
    };
    void ApplySkin();                       // in all that he wears by now
    void ChangeSkinRemote();                // its owner has changed something besides his armor
    void WearArmor(const ArmorSet& armor);  // with the rest as it is

private:
    Ref<PlayerManager_2> _player;
    Ref<SceneObject> suitHolder;  // above his body
    Ref<SceneObject> _arms;       // before his own eyes
    std::vector<Limb> limbs;

    void OnCreated() override;
    void Wear(const PlayerLook& look);
    void TakeBody(const Ref<PlayerSuit>& body);
    void Tell(const PlayerLook& before, const PlayerLook& now) const;

    DESCRIBE(PlayerInit, (Component), (ApplySkin, ChangeSkinRemote), (_player, suitHolder, _arms, limbs))
};
