#pragma once
#include "LineFile.h"

// complaints.txt: what players say of others whom they met in a match, a line for each, for the host to read. Whatever
// they call themselves and others, a name there looks like a name.
class Complaints {
public:
    explicit Complaints(std::filesystem::path file) : _file(std::move(file), 1 << 20) {}

    struct Player {
        int64_t id;
        std::string name;
    };
    // Answers whether the disk took it.
    bool Add(const Player& by, const Player& about, const std::string& reason, const std::string& match);

private:
    LineFile _file;
};
