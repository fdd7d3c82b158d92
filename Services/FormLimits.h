#pragma once
#include <algorithm>
#include <string>

// How long a form may be, as it travels: three times the longest that the game makes, which a test measures. What is
// longer is dropped while it comes: to read it would take so long that all others wait. A route whose forms can have
// more than the usual length needs a line here.
class FormLimits {
public:
    static size_t Of(const std::string& path) {
        const auto its = std::ranges::find(longForms, path, [](const Longest& one) { return std::string(one.path); });
        return 3 * (its == std::end(longForms) ? usual : its->bytes);
    }
    // Of changes that belong together: all that somebody can have, changed while nobody answered.
    static constexpr size_t OfWhole = 3 * 1'300'000;

private:
    struct Longest {
        const char* path;
        size_t bytes;
    };
    static constexpr size_t usual = 10'000;
    static constexpr Longest longForms[] = {
        {"api/Legacy/MapCraft/Map/Save", 800'000},       // blocks of 40,000 triangles
        {"api/MapCache/Save", 170'000},                  // the same, compressed, or a battle's loot
        {"api/Legacy/Skins/Custom/Set/Group", 170'000},  // all painted skins
    };
};
