#pragma once
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <set>
#include <sstream>

#include "Engine/Maths/Random.h"
#include "World.h"

// Something that may happen by chance, and the most frames that pass until the next one does.
struct RandomDeed {
    std::string name;
    std::function<void()> happens;
    int pause;
};

// What the last one has left behind is gone, and chance begins anew.
inline void BeginRun(uint64_t seed) {
    std::filesystem::remove_all(World::folder);
    Frame::Reset();
    Random::Seed(seed);
}

// Does everything still answer after random deeds? `begin` makes a world that has them, `std::vector<RandomDeed>
// deeds`, and asks: `std::string WhatIsWrong()`, empty when all is well. Each sequence is a run of its own that follows
// from its seed alone, so it can be played again; and from one that ends badly all is taken out that it doesn't need
// for that. DEEDS="SEED COUNT" plays others.
template <class Begin>
void AskAfterRandomDeeds(int count, const Begin& begin) {
    using Sequence = std::vector<std::pair<size_t, float>>;  // which deed, and how much of its pause follows
    std::string told;                                        // what has happened in the last run
    const auto play = [&](uint64_t seed, const Sequence& sequence) {
        BeginRun(seed);
        auto world = begin();
        told.clear();
        for (const auto& [number, share] : sequence) {
            const RandomDeed& deed = world.deeds[number % world.deeds.size()];
            const int frames = 1 + int(share * float(deed.pause));
            told += "\n  " + deed.name + ", " + std::to_string(frames) + "/50 s";
            deed.happens();
            World::RunFrames(frames);
        }
        return world.WhatIsWrong();
    };

    uint64_t seed = 1;
    if (const char* const others = std::getenv("DEEDS")) std::istringstream(others) >> seed >> count;
    testing::Test::RecordProperty("log", "none");
    ASSERT_EQ(play(seed, {}), "") << "when nothing has happened";
    std::set<std::string> known;  // each is told once
    for (; count > 0; count--, seed++) {
        RandomSequence chance(seed);
        Sequence sequence;
        for (int i = 0; i < 14; i++) sequence.emplace_back(chance.Between(0, 1 << 20), chance.Share());
        const std::string wrong = play(seed, sequence);
        if (wrong.empty() || !known.insert(wrong).second) continue;
        for (size_t i = 0; i < sequence.size();) {
            Sequence fewer = sequence;
            fewer.erase(fewer.begin() + long(i));
            const bool isEnough = play(seed, fewer) == wrong;
            if (isEnough) sequence = fewer;
            i = isEnough ? 0 : i + 1;
        }
        play(seed, sequence);
        const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
        ADD_FAILURE() << wrong << " after this:" << told << "\nDEEDS=\"" << seed << " 1\" ./test " << test
                      << " plays it again.";
    }
}
