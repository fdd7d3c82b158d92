#pragma once
#include <iostream>
#include <optional>

#include "DriverLine.h"
#include "HeardLines.h"

// Plays the running game as a person would, by the lines of a text. Docs/driver.md tells what they can say.
// Each line is printed with its result. The game stands still between lines, so that it goes the same way each time.
class Driver {
public:
    Driver(std::istream& lines, std::ostream& results) : _lines(lines), _results(results) {}

    // Called before each frame. Answers whether there is more to do.
    bool Act();
    bool HasFailed() const { return _failed; }

private:
    bool Begin();

    std::istream& _lines;
    std::ostream& _results;
    std::string _line;
    std::optional<DriverTask> _task;
    bool _failed = false;
    HeardLines _heard;
};
