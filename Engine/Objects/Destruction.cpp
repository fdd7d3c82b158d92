/*
 * Collects requests to destroy objects or components and carries them out in RunDue once their
 * time is reached. Beside them stands the cause of destruction, which a Because replaces and puts
 * back at the end of its scope.
 */
#include "Destruction.h"

#include <algorithm>
#include <vector>

#include "Component.h"
#include "Engine/Time/Time.h"
#include "SceneObject.h"

namespace {
    struct Request {
        Ref<Referable> target;
        double due;
    };
    std::vector<Request> requests;
    DestructionCause cause = DestructionCause::Play;
}

void Destruction::Ask(Referable& target, float seconds) {
    requests.push_back({&target, Time::Now() + (seconds > 0 ? seconds : 0)});
    if (auto* object = dynamic_cast<SceneObject*>(&target); object && seconds <= 0) object->_leaving = true;
}

bool Destruction::IsAsked(const Referable& target) {
    const auto isMeant = [&](const Request& one) { return one.due <= Time::Now() && one.target == &target; };
    return std::ranges::any_of(requests, isMeant);
}

void Destruction::RunDue() {
    // Goes by index and reads the size anew, as last steps may ask for more and make the vector
    // grow.
    for (size_t i = 0; i < requests.size(); i++) {
        if (!Time::IsReached(requests[i].due)) continue;
        // An empty target marks the request as done for the erase below, which also drops targets
        // destroyed by other means.
        const Ref<Referable> target = std::exchange(requests[i].target, {});
        if (auto* object = dynamic_cast<SceneObject*>(target.Get())) object->DestroyNow();
        else if (auto* component = dynamic_cast<Component*>(target.Get())) component->DestroyNow();
    }
    std::erase_if(requests, [](const Request& request) { return !request.target; });
}

DestructionCause Destruction::Cause() { return cause; }
Destruction::Because::Because(DestructionCause now) : _before(std::exchange(cause, now)) {}
Destruction::Because::~Because() { cause = _before; }
