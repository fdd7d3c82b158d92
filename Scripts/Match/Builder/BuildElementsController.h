#pragma once
#include "BuildElement.h"

// What is common to all elements on the map that is being built: where the pointer is over it, and whether one is being turned.
class BuildElementsController : public Component {
public:
    static inline Ref<BuildElementsController> instance;
    static inline bool loadIsTrue = false;   // a map is being loaded: its elements stand where it says
    static inline bool changed = false;      // there is something to save
    static inline bool canTranslate = true;  // presses may take hold of elements
    BEGINS_ANEW(loadIsTrue, changed, canTranslate)

    Ref<SceneObject> parentElements, parentTerrains, parentPoints;  // below the last one is a container for each kind of point
    Vector3 startRotation;                                          // of the next new element

    // The one way in which elements come into the scene, from a map that is loaded and from the palette: there it follows the pointer.
    Ref<BuildElement> Create(const std::string& name, const Pose& place);
    void CancelSelect();

private:
    void OnCreated() override { instance = this; }

    DESCRIBE(BuildElementsController, (Component), (CancelSelect), (parentElements, parentTerrains, parentPoints))
};
