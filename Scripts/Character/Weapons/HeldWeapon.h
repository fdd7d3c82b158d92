#pragma once
#include "Engine/Engine.h"
#include "Engine/Models/ModelData.h"

// Puts a weapon into the right hand of its figure, which then holds it as
// one holds such a weapon: the player's own one, unless another is named.
class HeldWeapon : public Component {
public:
    const Ref<SceneObject>& Model() const { return _model; }
    void Take(const std::string& item);  // a weapon of the tables, or the name of a model
    void TakeOwn() { Take(Own()); }
    static std::string Own();             // what the player used last, if it fills both hands; else his rifle
    void Play(const std::string& state);  // "Shoot", as one shoots with it
    void Draw() { Play("Draw"); }         // for arms in first person

private:
    std::string weapon;  // its model
    Ref<SceneObject> _model;

    void OnCreated() override;
    void OnActivated() override { Grip(); }
    void Grip() const { Object()->Get<Animator>()->Choose("weapon", ModelData::Find(weapon)->hold); }

    DESCRIBE(HeldWeapon, (Component), (), (weapon))
};
