#pragma once
#include <optional>

#include "Engine/Engine.h"
#include "VirtualPlayer.h"

// Holds the names over the others in a battle. Nothing covers them while nobody looks: they are gone while a menu is
// open, and after the match until he looks on.
class ChangeCameraNames : public Component {
public:
    static inline Ref<ChangeCameraNames> instance;

    // With his level before it, if one is given.
    Ref<SceneObject> CreateName(const std::shared_ptr<VirtualPlayer>& player, const Ref<SceneObject>& character,
        std::optional<int> level = {}) const;
    // That of a stranger has one.
    Ref<SceneObject> CreateName(const std::shared_ptr<RelayPlayer>& player, const Ref<SceneObject>& character) const;
    void ActiveOnGUINames(bool active) const { Object()->SetActive(active); }

private:
    void OnCreated() override;
    Ref<SceneObject> Make(const std::function<std::string()>& nickname, const Ref<SceneObject>& character,
        std::optional<int> level) const;

    DESCRIBE(ChangeCameraNames, (Component), (ActiveOnGUINames))
};
