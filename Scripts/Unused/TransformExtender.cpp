/*
 * Helpers for the objects below a given one: they destroy, switch or search them, and IsInFrontOf
 * tells whether one object lies in another's view. The methods for children reach just the direct
 * ones, while both searches share FindFirst and go all the way down.
 */
#include "TransformExtender.h"

void TransformExtender::DestroyAllChildren(const Ref<SceneObject>& target) {
    for (const Ref<SceneObject>& child : target->Children()) child->Destroy();
}
void TransformExtender::SetActiveAllChildren(const Ref<SceneObject>& target, bool state) {
    for (const Ref<SceneObject>& child : target->Children()) child->SetActive(state);
}
void TransformExtender::ActivateOnlyOneChild(const Ref<SceneObject>& target, int indexOfChild) {
    // An index outside the range switches all of them off.
    for (int i = 0; i < target->ChildCount(); i++) target->Child(i)->SetActive(i == indexOfChild);
}
void TransformExtender::ActivateOnlyOneChild(const Ref<SceneObject>& target, const std::string& name) {
    // Children that share the name are all switched on.
    for (const Ref<SceneObject>& child : target->Children()) child->SetActive(child->Name() == name);
}

template <class Wanted>
static Ref<SceneObject> FindFirst(const Ref<SceneObject>& object, const Wanted& isWanted) {
    // The object itself is tested before its children, and each branch is searched to its bottom
    // before the next, so a deep match in the first child wins over the second child itself.
    if (isWanted(object->Name())) return object;
    for (const Ref<SceneObject>& child : object->Children())
        if (const Ref<SceneObject> found = FindFirst(child, isWanted)) return found;
    return {};
}
Ref<SceneObject> TransformExtender::FindTransform(const Ref<SceneObject>& parent, const std::string& findByName) {
    return FindFirst(parent, [&](const std::string& name) { return name == findByName; });
}
Ref<SceneObject> TransformExtender::FindTransformByNameContains(
    const Ref<SceneObject>& parent, const std::string& containsThis) {
    return FindFirst(parent, [&](const std::string& name) { return name.find(containsThis) != name.npos; });
}

bool TransformExtender::IsInFrontOf(const Ref<SceneObject>& me, const Ref<SceneObject>& looker, bool walls, float fov) {
    if (!me || !looker) return false;
    const Vector3 way = me->Position() - looker->Position();
    // fov is the whole angle: 90 allows 45 to each side.
    if (Vector3::Angle(way, looker->Forward()) > fov / 2) return false;
    if (!walls) return true;
    const std::optional<Hit> hit = Physics::Ray(looker->Position(), way.Normalized());
    // Hitting nothing counts as not in front, just like hitting something else.
    return hit && hit->object == me;
}
