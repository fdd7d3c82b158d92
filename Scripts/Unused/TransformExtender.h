#pragma once
#include "Engine/Engine.h"

// More helpers for objects and what is below them. Searches look at the object itself, too.
class TransformExtender {
public:
    static void DestroyAllChildren(const Ref<SceneObject>& target);  // they leave at the end of the frame
    static void SetActiveAllChildren(const Ref<SceneObject>& target, bool state);
    static void ActivateOnlyOneChild(const Ref<SceneObject>& target, int indexOfChild);
    static void ActivateOnlyOneChild(const Ref<SceneObject>& target, const std::string& name);
    static Ref<SceneObject> FindTransform(const Ref<SceneObject>& parent, const std::string& findByName);
    static Ref<SceneObject> FindTransformByNameContains(
        const Ref<SceneObject>& parent, const std::string& containsThis);
    static void SetParentAndResetCoords(const Ref<SceneObject>& target, const Ref<SceneObject>& newParent) {
        target->SetParent(newParent, Keep::Nothing);
    }

    // Whether it lies in the looker's view, an angle in degrees, with nothing before it if walls count.
    static bool IsInFrontOf(const Ref<SceneObject>& me, const Ref<SceneObject>& looker, bool walls, float fov);
};
