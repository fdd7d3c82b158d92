#pragma once
#include <mutex>
#include <optional>
#include <string>
#include <vector>

// What goes wrong on purpose, so that one can see how the game takes it.
class Faults {
public:
    enum class Kind { Delay, Late, NotFound, Broken, SignedOut, Blank, Nonsense, Cut, Older };
    struct Fault {
        Kind kind;
        std::string route;  // of which path; "*" is any
        int times = 1;
        double seconds = 0;  // of a delay
    };
    // "KIND ROUTE [TIMES] [SECONDS]": "500 api/time 3" or "delay * 1 2.5". Fails with a sentence.
    static Fault Read(const std::string& text);

    void Add(const Fault& fault);
    void Clear();
    // The one that meets this request; it counts it.
    std::optional<Fault> Take(const std::string& path);

private:
    std::mutex _lock;
    std::vector<Fault> _faults;
};
