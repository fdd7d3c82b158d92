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
        long since;  // the frame that it was asked for in
    };
    std::vector<Call> calls;
}

void DelayedCalls::Add(Component& target, const std::string& operation, float seconds) {
    calls.push_back({&target, operation, Time::Now() + seconds, Time::FrameNumber()});
}

void DelayedCalls::Cancel(Component& target, const std::string& operation) {
    std::erase_if(calls, [&](const Call& call) { return call.target == &target && call.operation == operation; });
}

void DelayedCalls::RunDue() {
    std::vector<Call> due;
    std::erase_if(
        calls, [&](const Call& call) { return !call.target || (call.since != Time::FrameNumber() && Time::IsReached(call.due) && (due.push_back(call), true)); });
    for (const Call& call : due)
        if (Component* const target = call.target.Get())
            Guard([&] { return target->Place(call.operation); }, [&] { target->ItsClass().Call(target, call.operation, {}); });
}
