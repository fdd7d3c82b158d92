/*
 * Joins a random beginning, a random ending and a number into a name; both lists of words are read
 * from the records once, at the first call.
 */
#include "PlayerNameGenerator.h"

#include "Engine/Content/Records.h"
#include "Engine/Engine.h"

namespace {
    struct PlayerNames {
        std::vector<std::string> beginnings, endings;

        DESCRIBE(PlayerNames, (), (beginnings, endings))
    };

    const std::string& AnyOf(const std::vector<std::string>& words) {
        // Needs at least one word: with none the upper bound would be -1.
        return words[size_t(Random::Between(0, int(words.size()) - 1))];
    }
}

std::string PlayerNameGenerator::RandomName() {
    static const PlayerNames names = [] {
        PlayerNames read;
        Records::Read("PlayerNames", read);
        return read;
    }();
    return AnyOf(names.beginnings) + AnyOf(names.endings) + std::to_string(Random::Between(0, 1000));
}
