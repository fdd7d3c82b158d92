#include "NetworkView.h"

#include <algorithm>
#include <cmath>

#include "Engine/Log/Log.h"
#include "Relay.h"

bool NetworkView::IsMine() const { return Relay::IsOffline(); }

bool NetworkView::IsFinite(const Value& value) {
    const auto areFinite = [](auto... numbers) { return (std::isfinite(numbers) && ...); };
    if (value.Kind() == &TypeOf<Value::List>()) return std::ranges::all_of(value.As<Value::List>(), &IsFinite);
    if (value.Kind() == &TypeOf<Vector2>()) return areFinite(value.As<Vector2>().x, value.As<Vector2>().y);
    if (value.Kind() == &TypeOf<Vector3>()) return areFinite(value.As<Vector3>().x, value.As<Vector3>().y, value.As<Vector3>().z);
    if (value.Kind() == &TypeOf<Quaternion>()) {
        const Quaternion turn = value.As<Quaternion>();
        return areFinite(turn.x, turn.y, turn.z, turn.w);
    }
    double number;
    return !value.ToNumber(number) || std::isfinite(number);
}

void NetworkView::Call(const std::string& operation, Target target, const std::vector<Value>& arguments) {
    if (Relay::IsOffline() && target != Target::Others) Receive(operation, arguments);
}

void NetworkView::Receive(const std::string& operation, const std::vector<Value>& arguments) {
    const auto fits = [&](const Ref<Component>& one) {
        const Class::Operation* const found = one->ItsClass().FindOperation(operation);
        return !found || found->parameters.size() == arguments.size();
    };
    if (std::ranges::all_of(arguments, &IsFinite) && std::ranges::all_of(Object()->GetAll<Component>(), fits)) Object()->Call(operation, arguments);
    else Log::Error("A call of " + operation + " for everybody is dropped: its arguments don't fit " + Object()->Name() + ".");
}
