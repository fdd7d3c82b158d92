#pragma once
#include "BattleRoyaleResources.h"
#include "Engine/Interface/Interface.h"

// Shows what the player has just gained by breaking or finding something, until it fades.
class GainedResources : public Component {
    Ref<Widget> mainWidget;
    Ref<SceneObject> resBlock;  // a line: copied for each resource
    Routine _fading;

    void OnCreated() override { BattleRoyaleResources::onGained.Add({this, &GainedResources::GainResources}); }
    void OnDeactivated() override { Clear(); }
    void GainResources(const BattleRoyaleResources::Amounts& gain);
    void Clear() const;
    Routine Fade();

    DESCRIBE(GainedResources, (Component), (), (mainWidget, resBlock))
};
