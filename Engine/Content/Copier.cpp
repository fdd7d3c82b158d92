/*
 * Makes objects and copies whole trees of them outside any scene. A copy takes three passes over
 * the source: Clone builds the twins and notes each one at its original, CopyFields fills them
 * while these notes stand, and Forget removes the notes.
 */
#include "Copier.h"

Ref<SceneObject> Copier::MakeAsleep(const std::string& name) { return new SceneObject(name); }

// First the whole tree is made, then the fields are copied: their links then find where the other end has its twin.
Ref<SceneObject> Copier::CopyAsleep(const SceneObject& source) {
    SceneObject& copy = Clone(source);
    CopyFields(source);
    // Must come last: CopyFields finds its targets by the notes, and if they stayed, the originals
    // would still point to this copy when the next one is made.
    Forget(source);
    return &copy;
}

SceneObject& Copier::Clone(const SceneObject& source) {
    auto& copy = *new SceneObject(source._name);
    copy._tag = source._tag;
    copy._layer = source._layer;
    copy._ownActive = source._ownActive;
    copy._local = source._local;
    copy._components.reserve(source._components.size());
    copy._children.reserve(source._children.size());
    // The note is kept at the original, hence the cast; Forget undoes this change to a const
    // source.
    Copying::SetTwin(const_cast<SceneObject&>(source), &copy);
    for (Component* component : source._components) {
        Component& twin = copy.Attach(component->ItsClass());
        twin._enabled = component->_enabled;
        Copying::SetTwin(*component, &twin);
    }
    for (const SceneObject* child : source._children) Clone(*child).Join(copy);
    return copy;
}

void Copier::CopyFields(const SceneObject& source) {
    for (Component* component : source._components) {
        auto* const twin = static_cast<Component*>(Copying::Twin(*component));
        for (const Class::Field* field : component->ItsClass().AllFields()) {
            void* const to = field->address(twin);
            const void* const from = field->address(component);
            // Where a field has the same address for both, there is nothing to copy.
            if (to != from) field->type->Copy(to, from);
        }
    }
    for (const SceneObject* child : source._children) CopyFields(*child);
}

void Copier::Forget(const SceneObject& source) {
    Copying::SetTwin(const_cast<SceneObject&>(source), nullptr);
    for (Component* component : source._components) Copying::SetTwin(*component, nullptr);
    for (const SceneObject* child : source._children) Forget(*child);
}
