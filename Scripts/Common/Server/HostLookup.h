#pragma once
#include <atomic>
#include <memory>
#include <string>

// Looks whether the outside can be reached: whether there is a way to a host that is always there. Each look has a
// thread of its own, which may outlast whoever asked; the last one to end decides.
class HostLookup {
public:
    static std::string Host();
    std::string services;  // their address, if they have to answer too

    void Begin();                                  // does nothing while too many are under way
    bool IsOver() const { return !_state->open; }  // none is under way
    bool Succeeded() const { return _state->succeeded; }

private:
    struct State {
        std::atomic<bool> succeeded = false;
        std::atomic<int> open = 0;
    };
    std::shared_ptr<State> _state = std::make_shared<State>();
};
