#pragma once
#include <filesystem>
#include <mutex>
#include <string>

// A text file that takes one line after the other. A full one makes room
// for a new one and is kept beside it, as ".old", until that is full too.
class LineFile {
public:
    LineFile(std::filesystem::path file, uintmax_t largest) : _file(std::move(file)), _largest(largest) {}
    bool Add(const std::string& line);  // answers whether the disk took it

private:
    std::mutex _lock;
    const std::filesystem::path _file;
    const uintmax_t _largest;  // bytes
};
