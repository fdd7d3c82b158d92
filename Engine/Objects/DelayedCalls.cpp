/*
 * Keeps operations that wait for a moment of game time. RunDue first moves whatever has come due
 * from the waiting list into a second one and then calls from there, so an operation may add calls
 * while it runs. Both lists are shared by the whole program.
 */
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
    std::vector<Call> calls, due;  // the second ones in this frame
}

void DelayedCalls::Add(Component& target, const std::string& operation, float seconds) {
    calls.push_back({&target, operation, Time::Now() + seconds, Time::FrameNumber()});
}

void DelayedCalls::Cancel(Component& target, const std::string& operation) {
    const auto isMeant = [&](const Call& call) { return call.target == &target && call.operation == operation; };
    std::erase_if(calls, isMeant);
    // Blanked, not erased, because RunDue may be walking this list right now: an operation can
    // cancel one that comes after it.
    for (Call& call : due)
        if (isMeant(call)) call.target = {};
}

void DelayedCalls::RunDue() {
    due.clear();
    std::erase_if(calls, [&](const Call& call) {
        if (!call.target) return true;
        // Zero seconds still means the next frame.
        const bool isDue = call.since != Time::FrameNumber() && Time::IsReached(call.due);
        if (isDue) due.push_back(call);
        return isDue;
    });
    for (const Call& call : due) {
        Component* const target = call.target.Get();
        if (!target) continue;
        const auto run = [&] { target->ItsClass().Call(target, call.operation, {}); };
        Guard([&] { return target->Place(call.operation); }, run);
    }
}
