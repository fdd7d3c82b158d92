#pragma once
#include <map>

#include "Engine/Engine.h"

// Helpers for objects and what is below them. None as an object is allowed and changes nothing.
class ObjectTrees {
public:
    using Objects = std::map<std::string, Ref<SceneObject>>;
    using Names = std::vector<std::string>;

    // A child, or else the first one of that name anywhere below.
    static Ref<SceneObject> FindTransform(const Ref<SceneObject>& myParent, const std::string& findName);
    // Of each name the last one below the parent.
    static Objects FindTransformList(const Ref<SceneObject>& myParent, const Names& findNames);

    // Only that child stays active. Mode 1 looks at the first child of each in place of it.
    static void SelectChildByName(
        const Ref<SceneObject>& parent, const std::string& nameOf, int childsCount, int mode = 0);
    static void SelectChildByNumber(const Ref<SceneObject>& parent, int number, int childsCount, int mode = 0);
    static void ActivateChildrens(const Ref<SceneObject>& parent, bool state);
    static void DestroyAllChildren(const Ref<SceneObject>& parent);  // the parent is empty at once

    // Whoever is excluded keeps its own layer. Below the first object all that it holds is kept too.
    static void SetLayerRecursively(const Ref<SceneObject>& obj, int newLayer, const Names& excludeNames = {});
    static void SetCollidersRecursively(const Ref<SceneObject>& obj, bool how);
    // An exclude name counts where it is a part of the object's name or the other way round.
    static void SetMaterialRecursively(
        const Ref<SceneObject>& obj, const Material& mat, const Names& excludeNames = {});

    static Ref<SceneObject> InstantiateGO(const std::string& path, const Ref<SceneObject>& myParent,
        const Vector3& pos = {}, const Vector3& rot = {}, const Vector3& scale = Vector3::One);
    static Ref<SceneObject> InstantiateGO(const Template& source, const Ref<SceneObject>& myParent);
};
