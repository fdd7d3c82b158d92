#pragma once
#include <functional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

// What happens in the game, for those who make it. Nothing leaves this machine: events
// stand in the file analytics.log of the game's folder, each a line of JSON. When it has
// become long it goes on as a new one, and the one before stays as analytics.log.old.
class Analytics {
public:
    // A fraction without a value, as of nothing by nothing, is null in the file.
    using Value = std::variant<int, double, std::string>;
    using Parameters = std::vector<std::pair<std::string, Value>>;

    static void Start(std::function<void()> onReady);  // told on the main loop, in a later frame
    static void Tell(const std::string& event, const Parameters& parameters);
};
