#pragma once
#include <filesystem>
#include <string>

// What somebody needs who gets a log and wasn't there: its first line says which version this was, and the last one,
// after a crash, where. Docs/crashes.md reads that.
class CrashLog {
public:
    // Of a program, from now on. `version` is the file in which the build keeps it.
    static void Begin(const std::string& log, const std::string& program, const std::filesystem::path& version);
};
