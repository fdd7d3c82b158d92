#pragma once
#include <string>
#include <vector>

// The same program once more, beside this one, without a window: with the same options and some more, of which later ones hold.
// It ends with this one, also when that is killed.
class Companion {
public:
    explicit Companion(const std::vector<std::string>& options);
    ~Companion();
    Companion(const Companion&) = delete;

    bool IsRunning();

private:
    int _process;  // 0 when it has ended
};
