/*
 * Reads the touches of the Input and remembers the number of the last finger it handed out, so
 * that each is new only once.
 */
#include "Thumbs.h"

#include <algorithm>

#include "Engine/Input/Input.h"

static bool IsOn(const Touch& touch) { return touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled; }

std::vector<Touch> Thumbs::TakeNew() {
    std::vector<Touch> come;
    for (const Touch& touch : Input::Touches())
        if (touch.finger > _newest && IsOn(touch)) come.push_back(touch);
    // Counts on the touches being in the order of their fingers: the last one is taken for the
    // newest.
    if (!come.empty()) _newest = come.back().finger;
    return come;
}
const Touch* Thumbs::Find(int finger) {
    const auto found = std::ranges::find(Input::Touches(), finger, &Touch::finger);
    return found != Input::Touches().end() && IsOn(*found) ? &*found : nullptr;
}
