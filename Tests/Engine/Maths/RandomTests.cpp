/*
 * Checks the bounds of random draws and that a seeded sequence repeats exactly.
 */
#include "Engine/Maths/Random.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

TEST(RandomTests, WholeNumbersLeaveOutTheUpperEnd) {
    std::set<int> drawn;
    // With four possible values, a thousand draws all but surely hit each one.
    for (int i = 0; i < 1000; i++) drawn.insert(Random::Between(-1, 3));
    EXPECT_EQ(drawn, (std::set<int>{-1, 0, 1, 2}));
    EXPECT_EQ(Random::Between(5, 5), 5);
    EXPECT_EQ(Random::Between(5, 2), 5);

    // A whole and a broken bound together must draw a broken number.
    const float mixed = Random::Between(0, 0.5f);
    EXPECT_GE(mixed, 0);
    EXPECT_LE(mixed, 0.5f);
}

TEST(RandomTests, ASeedGivesTheSameOnEveryMachine) {
    RandomSequence sequence(7);
    std::vector<int> drawn;
    for (int i = 0; i < 5; i++) drawn.push_back(sequence.Between(0, 1000));
    // Holds only for the first five draws after seeding; another draw before them would shift the
    // list.
    EXPECT_EQ(drawn, (std::vector{463, 279, 60, 198, 422}));

    std::vector<int> list{1, 2, 3, 4, 5, 6};
    sequence.Shuffle(list);
    EXPECT_TRUE(std::ranges::is_permutation(list, std::vector{1, 2, 3, 4, 5, 6}));
}
