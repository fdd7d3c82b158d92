#pragma once
#include "Engine/Engine.h"
#include "Engine/Models/ModelData.h"

// Sets up what moves on a map, such as doors and lifts: at each
// of its points `Thing` the template that the point's text names.
class MapThings : public Component {
    void OnCreated() override {
        for (const ModelData::Point& point : Object()->Get<Model>()->Data()->points)
            if (point.name == "Thing") Copy(point.text, {point.pose.position, point.pose.rotation});
    }

    DESCRIBE(MapThings, (Component), ())
};
