#pragma once
#include "Engine/Engine.h"
#include "Loot.h"

// Loot floats above the ground and turns, its middle where it can be
// taken. The light around it has the color of its rank, or of its kind.
class LootLook : public Component {
public:
    void Show(const std::string& item, TYPEOBJECT type);
    Color Light() const { return _light; }

private:
    Ref<SceneObject> _floating;
    Ref<Model> _model;
    Ref<Particles> _shine;
    Color _light = Color::White;

    void OnFrame() override;

    DESCRIBE(LootLook, (Component), (), (_floating, _model, _shine))
};
