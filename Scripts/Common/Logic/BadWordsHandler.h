#pragma once
#include <string>
#include <vector>

#include "Engine/Routines/Routine.h"
#include "Engine/Time/RunState.h"

// The words that names and messages must not hold, as the server gives them.
class BadWordsHandler {
public:
    static Routine BadWordsLoaderRoutine();
    static bool CheckForBadWords(const std::string& message);  // whether it holds one
    static const std::vector<std::string>& Words() { return _words; }

private:
    static inline std::vector<std::string> _words;
    BEGINS_ANEW(_words)
};
