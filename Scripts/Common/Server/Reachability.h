#pragma once

// Whether there is a network at all, as a cheap look before something is changed. It stays what it is for a whole
// frame, so that what belongs together is done together or not at all.
class Reachability {
public:
    static bool IsThere();
};
