#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "TargetableObject.h"

// A name over somebody in a battle: over mates always, over others while the crosshair rests on them. Whoever is of the
// player's squad counts as a mate here, also where each fights for himself. Where bots come in waves, and on the island, only a weapon's
// perk shows the others. The color tells sides, and who is dead.
class NameController : public Component {
public:
    static constexpr bool& AlwaysSeeEnemies = TargetableObject::AlwaysSeeEnemies;

    bool isOfSquad = false;  // of the player's
    void Init(const Ref<SceneObject>& target, const std::string& name);

private:
    Ref<Widget> _plate;
    Ref<Label> _label;
    Color _mate, _enemy, _dead;
    Ref<TargetableObject> targetGO;

    void OnFrame() override;
    bool IsMate() const { return isOfSquad || targetGO->IsMate(); }
    bool IsSeen() const;

    DESCRIBE(NameController, (Component), (AlwaysSeeEnemies), (_plate, _label, _mate, _enemy, _dead))
};
