#pragma once
#include <functional>
#include <mutex>
#include <string>
#include <vector>

// The players who are there right now. Each has told who he is; a message can be sent to all of them.
class Sessions {
public:
    using Send = std::function<void(const std::string& frame)>;

    int Enter(Send send);
    void Leave(int number);
    void SendToAll(const std::string& frame);
    // What the server answers to a message of the game; empty when nothing.
    static std::string Answer(const std::string& frame);

private:
    std::mutex _lock;
    std::vector<std::pair<int, Send>> _there;
    int _last = 0;
};
