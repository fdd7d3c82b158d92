#pragma once
#include "Engine/Input/Touch.h"
#include "Engine/Objects/SceneObject.h"

class TouchArea;

// Hands what fingers and the mouse do to the objects under them. The uppermost area that is touched gets it: by panel
// depth, then by widget depth. Where there is none, a press goes to the nearest thing with a collider that the main
// camera sees there. Each finger has its own press.
class Touches {
public:
    // What lies under a place of the screen: pixels from the lower left.
    static Ref<SceneObject> At(Vector2 pixels);
    static Ref<SceneObject> OnPanelsAt(Vector2 pixels);

    // The touch that is being told of.
    static const Touch& Current();
    enum class Scheme { Mouse, Touch };
    static Scheme CurrentScheme();
    // The press that goes on will be no click: it has moved something.
    static void CancelClick();
    // Not for a moment after a click, where something else has come up at its place.
    static bool MayClick(Vector2 pixels);
    // The same panel, but as new as another one: such as the question that follows the one just answered.
    static void ShowsAnew(const SceneObject& panel);

    // As if the object were touched.
    static void Press(SceneObject& object, bool pressed);
    static void Click(SceneObject& object);

    static void Select(const Ref<SceneObject>& object);
    static Ref<SceneObject> Selected();
    static Ref<SceneObject> Hovered();

private:
    friend class TouchArea;
    static void Enter(TouchArea& area);
    static void Leave(TouchArea& area);
};
