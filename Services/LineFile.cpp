#include "LineFile.h"

#include <fstream>

// Opened for each line: after a full disk it goes on, and other services may write to it too.
bool LineFile::Add(const std::string& line) {
    const std::lock_guard guard(_lock);
    std::error_code none;
    if (std::filesystem::exists(_file, none) && std::filesystem::file_size(_file, none) > _largest)
        std::filesystem::rename(_file, _file.string() + ".old", none);
    std::ofstream file(_file, std::ios::app);
    file << line + "\n";
    return bool(file.flush());
}
