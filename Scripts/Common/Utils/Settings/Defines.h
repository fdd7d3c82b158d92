#pragma once

// What kind of build this is.
struct Defines {
    static constexpr bool EngineEditor = false, EngineAndroid = true, EngineIOS = false, EngineWebGL = false;
    static constexpr bool Vimo = false, Quorvel = false, QuorvelAds = false;  // editions of publishers
    static constexpr bool NoAds = false, NoGpgs = false, Debug = false, Premium = false;
};
