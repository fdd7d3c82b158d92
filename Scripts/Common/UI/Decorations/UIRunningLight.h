#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Widget.h"

// Lets colors run along a row of lights: the widgets below a parent,
// in their order. The same row can show how much of something is done.
class UIRunningLight : public Component {
public:
    // Each holds at least four colors; the second one is that of the light in front.
    std::vector<Color> colorSet1, colorSet2, colorSet3;
    float period = 0.1f;  // seconds from one light to the next, whatever the time scale

    void StartRunningAnimation();
    void StopAnimation();
    void SelectColorSet(int setNumber);   // 1 to 3
    void SetLoadingState(float counter);  // 0 to 1
    void ConctantColor();                 // all as the one in front

private:
    Ref<SceneObject> sectionsParent;
    std::vector<Ref<Widget>> _sections;
    std::vector<Color> _colors;
    int _curColorSet = 0;
    size_t _curIndex = 0;  // of the light in front
    Routine _chase;

    void OnCreated() override;
    Color ColorAt(size_t index) const { return _colors.empty() ? Color::Clear : _colors[index % _colors.size()]; }
    void PaintAll(size_t color);
    Routine Chase();
    void Step();

    DESCRIBE(UIRunningLight, (Component),
        (colorSet1, colorSet2, colorSet3, period, StartRunningAnimation, StopAnimation, SelectColorSet, SetLoadingState,
            ConctantColor),
        (sectionsParent))
};
