/*
 * Holds each packet back until it is due: Pass works out the time and queues the call, Run makes
 * the calls whose time has come.
 */
#include "BadLine.h"

#include "Engine/Describe/Value.h"
#include "Engine/Maths/Random.h"

BadLine::Quality BadLine::Read(const std::string& text) {
    const auto numbers = Value(text).As<std::vector<float>>();
    if (numbers.empty() || numbers.size() > 3)
        throw BadValue("a line has a delay, a jitter and a loss, such as \"0.1 0.03 0.05\"");
    const auto number = [&](size_t index) {
        return index < numbers.size() ? std::clamp(double(numbers[index]), 0., 10.) : 0;
    };
    // A loss of 1 would keep the loop in Pass from ending.
    return {number(0), number(1), std::min(number(2), 0.9)};
}

void BadLine::Pass(int connection, Way way, double now, std::function<void()> arrive) {
    double due = now + _quality.delay + _quality.jitter * double(Random::Share());
    // Each turn is one loss. With a delay of 0.1 every loss costs a sure packet 0.25 seconds more.
    while (double(Random::Share()) < _quality.loss) {
        if (way == Way::Loose) return;
        due += 2 * _quality.delay + 0.05;
    }
    double& last = _last[{connection, way}];
    // Jitter may not let a packet overtake the one before it; equal times keep their order in a
    // multimap.
    last = std::max(last, due);
    _underWay.emplace(last, std::move(arrive));
}
void BadLine::Run(double now) {
    while (!_underWay.empty() && _underWay.begin()->first <= now) {
        // Taken out before it is called, so it may itself pass packets.
        const auto arrive = std::move(_underWay.extract(_underWay.begin()).mapped());
        arrive();
    }
}
