#pragma once
#include <string>

// What to say when the rooms can't be reached any more. Whoever runs them himself needs no advice about the internet.
class LostWay {
public:
    static std::string Why(const std::string& elsewhere);  // the key of what others read
};
