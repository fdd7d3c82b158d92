#pragma once
#include "Engine/Interface/Interface.h"
#include "Loot.h"

// Says what the player has just picked up, in the color of its rank: the last one only.
class FoundThing : public Component {
    Ref<SceneObject> _line;
    Ref<TextureWidget> _picture;
    Ref<Label> _name;

    void OnCreated() override;
    void Show(TYPEOBJECT type, const std::string& item);
    void Show(const Texture& picture, const std::string& name, const std::string& color) const;

    DESCRIBE(FoundThing, (Component), (), (_line, _picture, _name))
};
