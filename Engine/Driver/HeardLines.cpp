/*
 * Gathers log lines in one list under a lock until Pass finds a text in one of them.
 */
#include "HeardLines.h"

#include <algorithm>

HeardLines::~HeardLines() {
    // Comes first, or a line could still be added after the clearing.
    Log::StopListening(_listener);
    std::lock_guard guard(_lock);
    _lines.clear();
}

void HeardLines::Add(Log::Kind, const std::string& line) {
    std::lock_guard guard(_lock);
    _lines.push_back(line);
}

bool HeardLines::Pass(const std::string& text) {
    std::lock_guard guard(_lock);
    const auto found = std::ranges::find_if(_lines, [&](const auto& line) { return line.find(text) != line.npos; });
    if (found == _lines.end()) return false;
    _lines.erase(_lines.begin(), found + 1);
    return true;
}
