#pragma once
#include <string>

// For programs that serve others: those who need them hold a shared lock on
// a file. When nobody does any more, however he ended, the program ends too.
class Lifeline {
public:
    static void Follow(const std::string& file);
};
