#pragma once
#include <cstdint>

namespace Storage {
    // The games of the maker.
    enum class Game : uint8_t { Kordash = 2, KorBattleRoyale = 3 };
}

// What kind of build this is.
struct Defines {
    static constexpr bool EngineEditor = false, EngineAndroid = true, EngineIOS = false, EngineWebGL = false;
    static constexpr bool Vimo = false, Quorvel = false, QuorvelAds = false;  // editions of publishers
    static constexpr bool NoAds = false, NoGpgs = false, Debug = false, Premium = false;
    static constexpr Storage::Game Game = Storage::Game::Kordash;  // the number goes into rooms and chat messages
};
