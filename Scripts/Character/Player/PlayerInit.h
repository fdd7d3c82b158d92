#pragma once
#include "Engine/Engine.h"

class PlayerManager_2;

// Dresses a character: in the suit and skin of its player, who may change them at any time. Those of others stand in their properties.
class PlayerInit : public Component {
public:
    // What of a body can be hit. All figures have the same joints.
    struct Limb {
        std::string part;
        Vector3 center, size;
        DESCRIBE(Limb, (), (part, center, size))
    };
    void ApplySkin();
    void ChangeSkinRemote();  // its owner has changed them

private:
    Ref<SceneObject> suitHolder;
    Ref<::Model> _arms;  // before his own eyes
    std::vector<Limb> limbs;

    void OnCreated() override;
    void CatchString(const std::string& word);
    void AddLimbs(const Ref<SceneObject>& body) const;

    DESCRIBE(PlayerInit, (Component), (ApplySkin, ChangeSkinRemote), (suitHolder, _arms, limbs))
};
