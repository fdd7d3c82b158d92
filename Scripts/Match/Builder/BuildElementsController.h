#pragma once
#include "BuildElement.h"
#include "Engine/Input/Touch.h"

// What fingers, mouse and keys do with the elements on the map that is being built. One
// is in the player's hand and follows the pointer, or one is selected: it can be turned,
// taken off and taken into the hand again. Whoever has set one down has it selected.
class BuildElementsController : public Component {
public:
    static inline Ref<BuildElementsController> instance;
    static inline bool loadIsTrue = false;  // a map is being loaded: its elements stand where it says
    static inline bool changed = false;     // there is something to save
    BEGINS_ANEW(loadIsTrue, changed)

    Ref<SceneObject> parentElements, parentTerrains, parentPoints;  // what they stand below
    Vector3 startRotation;                                          // of the next new element

    // The one way in which elements come into the scene, from a map that is loaded and from the palette: there it
    // follows the finger that has pulled it out, until that is lifted. None when there may not be another one.
    Ref<BuildElement> Create(const std::string& name, const Pose& place, int finger = -1);
    std::vector<PlacedElement> Others(const BuildElement& element) const;

    Ref<BuildElement> Current() const { return _current; }  // in his hand, or selected
    void Turn(int quarters);
    void TakeOff();
    void CancelSelect();

private:
    Ref<SceneObject> _rotateControl;  // stands at what is selected, while something is
    Ref<BuildElement> _current, _pressed;
    std::optional<Vector3> _front;  // of the wall that he has turned last; until then new ones look at him
    int _finger = -1;               // that he has on the map
    Vector2 _begin, _grip;          // where it came; from it to the foot of what it holds
    bool _comesBack = false;        // from a walk, with a finger still on the screen
    bool _isGesture = false;        // of several fingers, or one that went too far for a tap

    void OnCreated() override;
    void OnFrame() override;
    void UseKeys();
    const Touch* Pointer();
    void Press(const Touch& touch);
    void Follow();  // what he holds goes where his finger is
    void Carry(const Touch* touch);
    void Drop();
    void Select(const Ref<BuildElement>& element);
    void SetRotateElement(bool open);
    void TakeInHand(const Ref<BuildElement>& element, Vector2 grip);

    DESCRIBE(BuildElementsController, (Component), (startRotation, Current, Turn, TakeOff, CancelSelect),
        (parentElements, parentTerrains, parentPoints))
};
