#pragma once
#include <mutex>
#include <string>
#include <vector>

#include "Engine/Log/Log.h"

// What the log says while there is a driver, for `wait log`. A played game keeps nothing of it.
class HeardLines {
public:
    HeardLines() : _listener(Log::Listen(&Add)) {}
    ~HeardLines();
    HeardLines(const HeardLines&) = delete;

    // Forgets all lines up to the first one with this text. Answers whether there is one.
    static bool Pass(const std::string& text);

private:
    static inline std::mutex _lock;  // any thread may log
    static inline std::vector<std::string> _lines;
    int _listener;

    static void Add(Log::Kind kind, const std::string& line);
};
