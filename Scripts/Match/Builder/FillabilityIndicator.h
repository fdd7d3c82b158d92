#pragma once
#include "Engine/Engine.h"

class ProgressBar;

// A map may hold so many triangles, with its land and its sky. This bar shows
// how much of the rest is built up; others ask whether there is room for more.
class FillabilityIndicator : public Component {
public:
    static constexpr int maxCountTriangles = 40000;

    static int CountTriangles(const SceneObject& object);  // with all that is below it
    static int currentCountTriangles();
    // Whether the map is full with this element, which stands on it already.
    static bool isMaxTriangles() { return currentCountTriangles() >= maxCountTriangles; }

    void UpdateIndicator();

private:
    Ref<ProgressBar> _fillIndicator;

    void OnActivated() override;
    Routine UpdateValue();

    DESCRIBE(FillabilityIndicator, (Component), (currentCountTriangles), (_fillIndicator))
};
