/*
 * The requests a component takes from outside: switching, destroying, routines and delayed calls.
 * The work itself is handed to SceneObject, Destruction, Routines and DelayedCalls; here stand the
 * conditions and the order.
 */
#include "Component.h"

#include "DelayedCalls.h"
#include "Destruction.h"
#include "Engine/Log/Log.h"
#include "SceneObject.h"

Component::Component() = default;
Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled) return;
    _enabled = enabled;
    // Before its creation only the wish is kept.
    if (!_created) return;
    if (enabled) SceneObject::Activate(*this);
    else SceneObject::Deactivate(*this);
}

std::string Component::Place(const std::string& step) const {
    return ItsClass().name + (_object ? " of " + _object->Name() : "") + ", " + step;
}

void Component::Destroy() { Destruction::Ask(*this); }
void Component::DestroyAfter(float seconds) { Destruction::Ask(*this, seconds); }

void Component::DestroyNow() {
    // A second call, or one from within its own ending, does nothing once the end is marked.
    if (!IsAlive() || _ended) return;
    // Ends first, while it is still in its object's list, then leaves that list and is buried
    // last.
    SceneObject::End(*this);
    if (_object) std::erase(_object->_components, this);
    SceneObject::Bury(*this);
}

Routine Component::Start(Routine routine) { return Routines::Start(*this, std::move(routine)); }

Routine Component::Start(const std::string& operation, const Value& argument) {
    const Class::Operation* found = ItsClass().FindOperation(operation);
    // An operation without parameters gets an empty list, whatever argument was given.
    const bool takesOne = found && !found->parameters.empty();
    Routine routine;
    const std::span<const Value> arguments(&argument, takesOne ? 1 : 0);
    const auto call = [&] { routine = ItsClass().Call(this, operation, arguments).As<Routine>(); };
    Guard([&] { return Place(operation); }, call);
    return Start(routine);
}

void Component::StopAll() { Routines::StopAll(*this); }

void Component::CallLater(const std::string& operation, float seconds) { DelayedCalls::Add(*this, operation, seconds); }
void Component::CancelCalls(const std::string& operation) { DelayedCalls::Cancel(*this, operation); }
