#pragma once
#include <string>
#include <vector>

// What upgrades change in a fight. Each shall be felt: somebody falls after fewer hits, or the weapon has more rounds,
// is quicker, or its blast reaches further. Hits are those on the body of whom it meets: on the island somebody without
// armor, elsewhere the robots of the first waves.
class Upgrades {
public:
    // Whom or what it concerns, with its value at each level, such as "Spark 3 2 2 2".
    struct Change {
        std::string what;
        std::vector<float> values;
    };
    static std::vector<Change> Of(const std::string& weapon);
    // The levels, from 2, for which one pays and nothing changes.
    static std::vector<int> Unfelt(const std::string& weapon);
    // Answers whether each one of the table is felt.
    static bool Print(const std::string& table);
};
