/*
 * Plays the text one line at a time: Act resumes the line's task once a frame, prints its answer
 * when it ends and goes on to the next line within the same call.
 */
#include "Driver.h"

#include "Engine/Program/Program.h"

// The next line that says something; false at the end of the text.
bool Driver::Begin() {
    while (std::getline(_lines, _line)) {
        if (!_line.empty() && _line.back() == '\r') _line.pop_back();
        const size_t start = _line.find_first_not_of(" \t");
        if (start == _line.npos || _line[start] == '#') continue;
        _task.emplace(DriverLine::Start(_line));
        return true;
    }
    return false;
}

bool Driver::Act() {
    try {
        while (!Program::IsQuitting() && (_task || Begin())) {
            if (!_task->Resume()) return true;
            _results << _line << " -> " << (_task->Answer().empty() ? "ok" : _task->Answer()) << std::endl;
            _task.reset();
        }
    } catch (const std::exception& error) {
        // Start can throw as well, so an unknown first word is printed like a line that failed.
        _results << _line << " -> failed: " << error.what() << std::endl;
        _failed = true;
    }
    return false;
}
