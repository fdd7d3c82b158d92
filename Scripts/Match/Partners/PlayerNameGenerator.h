#pragma once
#include <string>

// Names for those who have not chosen one: "AmberFox417".
class PlayerNameGenerator {
public:
    static std::string RandomName();
};
