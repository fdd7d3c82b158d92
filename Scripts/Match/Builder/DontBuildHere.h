#pragma once
#include "BuildElement.h"

// A zone of the builder in which nothing may stand: a trigger on the layer
// "NoBuilding". It takes off the map what stands there when it comes.
class DontBuildHere : public Component {
private:
    void OnActivated() override {
        const Bounds zone = Object()->Get<Collider>()->WorldBounds();
        for (const Ref<Collider>& met : Physics::OverlapBox(zone.Middle(), zone.Size() / 2)) {
            const Ref<BuildElement> element = met->Object()->GetAbove<BuildElement>();
            if (element && element->state == BuildElement::State::Setuped) element->TakeOffBlock();
        }
    }

    DESCRIBE(DontBuildHere, (Component), ())
};
