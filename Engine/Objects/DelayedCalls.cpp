#include "DelayedCalls.h"

#include <vector>

#include "Component.h"
#include "Engine/Log/Log.h"
#include "Engine/Time/Time.h"

namespace {
    struct Call {
        Ref<Component> target;
        std::string operation;
        double due;
    };
    std::vector<Call> calls;
}

void DelayedCalls::Add(Component& target, const std::string& operation, float seconds) { calls.push_back({&target, operation, Time::Now() + seconds}); }

void DelayedCalls::Cancel(Component& target, const std::string& operation) {
    std::erase_if(calls, [&](const Call& call) { return call.target == &target && call.operation == operation; });
}

void DelayedCalls::RunDue() {
    std::vector<Call> due;
    std::erase_if(calls, [&](const Call& call) { return !call.target || (call.due <= Time::Now() && (due.push_back(call), true)); });
    for (const Call& call : due)
        if (call.target)
            Guard([&] { return call.target->Described().name + "." + call.operation; }, [&] { call.target->Described().Call(call.target.Get(), call.operation, {}); });
}
