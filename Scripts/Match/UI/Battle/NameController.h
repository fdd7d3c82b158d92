#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "TargetableObject.h"

// A name over somebody in a battle: over mates always, over others while the crosshair rests on them; on the island
// only if a shot would hit them. Where bots come in waves only a weapon's perk shows the others. A squad sees its names
// on the way to the island; on the ground each of it is a foe like any other. Whoever looks on after his end sees them
// again. The color tells sides, and who is dead.
class NameController : public Component {
public:
    static constexpr bool& AlwaysSeeEnemies = TargetableObject::AlwaysSeeEnemies;

    bool isOfSquad = false;  // of the player's
    // `name` says it in the language that the player reads now.
    void Init(const Ref<SceneObject>& target, std::function<std::string()> name);

private:
    Ref<Widget> _plate;
    Ref<Label> _label;
    Color _mate, _enemy, _dead;
    Ref<TargetableObject> targetGO;
    std::function<std::string()> _name;

    void Write() { _label->SetText(_name()); }
    void OnFrame() override;
    bool IsMate() const { return IsBesidePlayer() || targetGO->IsMate(); }
    bool IsBesidePlayer() const;
    bool IsSeen() const;

    DESCRIBE(NameController, (Component), (AlwaysSeeEnemies), (_plate, _label, _mate, _enemy, _dead))
};
