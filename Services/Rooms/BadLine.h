#pragma once
#include <functional>
#include <map>
#include <string>

#include "Engine/Rooms/RoomMessages.h"

// A bad line, made on purpose, so that one can see how the game
// takes it: what passes comes later, unevenly or not at all.
class BadLine {
public:
    struct Quality {
        double delay = 0, jitter = 0, loss = 0;  // seconds, seconds more by chance, share
    };
    // "DELAY [JITTER] [LOSS]": "0.1 0.03 0.05". Fails with a sentence.
    static Quality Read(const std::string& text);

    explicit BadLine(Quality quality) : _quality(quality) {}
    bool IsGood() const { return _quality.delay + _quality.jitter + _quality.loss == 0; }
    // Packets of one way stay in their order. What must arrive surely is sent again when it gets lost, and comes later.
    void Pass(int connection, Way way, double now, std::function<void()> arrive);
    void Run(double now);

private:
    Quality _quality;
    std::map<std::pair<int, Way>, double> _last;
    std::multimap<double, std::function<void()>> _underWay;
};
