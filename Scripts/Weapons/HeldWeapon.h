#pragma once
#include "Engine/Engine.h"

// Puts a weapon into the right hand of its figure, which then holds it as one holds such a weapon: the player's own one, unless a model is named.
class HeldWeapon : public Component {
public:
    const Ref<SceneObject>& Model() const { return _model; }
    void Play(const std::string& state);  // "Shoot", as one shoots with it
    void Draw() { Play("Draw"); }         // for arms in first person

private:
    std::string weapon;
    Ref<SceneObject> _model;

    void OnCreated() override;
    void OnActivated() override { Object()->Get<Animator>()->Choose("weapon", ModelData::Find(weapon)->hold); }

    DESCRIBE(HeldWeapon, (Component), (), (weapon))
};
