#pragma once
#include "Engine/Engine.h"
#include "VirtualPlayer.h"

// Holds the names over the others in a battle. Nothing covers them while nobody looks: they are gone while a menu is
// open, and after the match until he looks on.
class ChangeCameraNames : public Component {
public:
    static inline Ref<ChangeCameraNames> instance;

    Ref<SceneObject> CreateName(
        const VirtualPlayer& player, const Ref<SceneObject>& character, const std::string& prefix = "") const;
    // With the player's level before it.
    Ref<SceneObject> CreateName(const std::shared_ptr<RelayPlayer>& player, const Ref<SceneObject>& character) const;
    void ActiveOnGUINames(bool active) const { Object()->SetActive(active); }

private:
    void OnCreated() override;

    DESCRIBE(ChangeCameraNames, (Component), (ActiveOnGUINames))
};
