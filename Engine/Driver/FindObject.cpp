/*
 * Looks up objects by a path: what stands before the first slash finds the top object, by name or
 * by component, and the rest is left to Child.
 */
#include "FindObject.h"

#include <algorithm>

#include "Engine/Events/ActionList.h"
#include "Engine/Scenes/Scene.h"

static bool Binds(Component& component, const std::string& operation) {
    return std::ranges::any_of(component.ItsClass().AllFields(), [&](const Class::Field* field) {
        // The type is compared before the cast, which is valid only for a field that is an
        // ActionList.
        return field->type == &TypeOf<ActionList>() &&
            static_cast<const ActionList*>(field->address(&component))->Calls(operation);
    });
}

static Ref<SceneObject> FindByComponent(const std::string& name) {
    const std::vector<Ref<Component>> all = Scenes::FindAll<Component>();
    const auto find = [&](auto condition) -> Ref<SceneObject> {
        const auto found = std::ranges::find_if(all, condition);
        return found == all.end() ? nullptr : (*found)->Object();
    };
    // A class goes first. If there is none of that name, or no component of it, the name is taken
    // for an operation.
    if (const Class* wanted = Class::Find(name)) {
        const auto object = find([&](const Ref<Component>& one) { return one->ItsClass().Is(*wanted); });
        if (object) return object;
    }
    return find([&](const Ref<Component>& one) { return Binds(*one, name); });
}

Ref<SceneObject> FindObject(const std::string& path) {
    // Searched from the second character, so a slash in front stays with the first part: "/A/B"
    // gives "/A" and "B".
    const size_t slash = path.find('/', 1);
    const std::string first = path.substr(0, slash);
    const Ref<SceneObject> top = first.starts_with('@') ? FindByComponent(first.substr(1)) : Scenes::Find(first);
    if (!top || slash == path.npos) return top;
    const Ref<SceneObject> object = top->Child(path.substr(slash + 1));
    return object && object->IsActive() ? object : nullptr;
}

Ref<SceneObject> NeedObject(const std::string& path) {
    const Ref<SceneObject> object = FindObject(path);
    return object ? object : throw BadValue("there is no active object " + path);
}
