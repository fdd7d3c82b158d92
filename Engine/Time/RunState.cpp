/*
 * Keeps a way back to the first value of each registered state. Variables registered before the
 * first run wait in unread; BeginAnew reads their values, moves them to known, and then calls
 * everything known.
 */
#include "RunState.h"

#include <utility>
#include <vector>

namespace {
    struct States {
        std::vector<std::function<std::function<void()>()>> unread;
        std::vector<std::function<void()>> known;
    };
    States& All() {
        static States& all = *new States;
        return all;
    }
}

RunState::RunState(std::function<void()> begin) { All().known.push_back(std::move(begin)); }

// Asked for the way back before the first run, when all first values are there.
void RunState::Add(void* variable, Deed deed) {
    const auto remember = [=]() -> std::function<void()> {
        void* first = nullptr;
        deed(variable, first);
        return [=]() mutable { deed(variable, first); };
    };
    // Once a run has begun, the value is kept at registration, as unread is meant for the time
    // before.
    if (Run()) All().known.push_back(remember());
    else All().unread.emplace_back(remember);
}

void RunState::BeginAnew() {
    for (const auto& remember : std::exchange(All().unread, {})) All().known.push_back(remember());
    _run++;
    for (size_t i = 0; i < All().known.size(); i++) All().known[i]();
}
