/*
 * Reads the land of a map from two blocks of letters, heights and soil, into flat lists that run
 * row by row from the south. The blocks must have the same shape, or the constructor throws
 * BadValue.
 */
#include "Land.h"

#include <algorithm>
#include <map>
#include <string_view>

#include "Elements.h"
#include "Engine/Describe/Type.h"

namespace {
    // The first row of a file lies furthest north.
    std::vector<std::string_view> Rows(const pugi::xml_node& ground, const char* name) {
        // The rows are views into the text of the element, so they hold only as long as its
        // document does.
        const std::string_view text = ground.child_value(name), blanks = " \t\r\n";
        std::vector<std::string_view> rows;
        for (size_t at = 0; (at = text.find_first_not_of(blanks, at)) != text.npos;) {
            const size_t end = std::min(text.find_first_of(blanks, at), text.size());
            rows.push_back(text.substr(at, end - at));
            at = end;
        }
        // Row 0 is now the southernmost, as Land::Height counts from south.
        std::ranges::reverse(rows);
        return rows;
    }
    // Digits give 0 to 9, then c gives 12 and C gives 38. The dot is sorted out by the caller.
    int StepsOf(char letter) {
        if (letter >= '0' && letter <= '9') return letter - '0';
        if (letter >= 'a' && letter <= 'z') return letter - 'a' + 10;
        if (letter >= 'A' && letter <= 'Z') return letter - 'A' + 36;
        throw BadValue("heights are 0-9, a-z and A-Z, or . for no land, not \"" + std::string(1, letter) + "\"");
    }
}

Land::Land(const pugi::xml_node& element, const Tiles& tiles, const Vector3& moved, const Soil* chosen) {
    const Vector3 corner = Triple(element, "corner");
    const float step = Number(element, "step", 0.5f);
    left = corner.x + moved.x;
    low = corner.y;
    south = corner.z + moved.z;
    cell = Number(element, "cell", 1);
    isScenery = element.attribute("solid").value() == std::string_view("false");
    isSeenFromAbove = IsTrue(element, "above");

    const std::vector<std::string_view> heights = Rows(element, "heights"), soils = Rows(element, "soil");
    if (heights.empty() || heights.size() != soils.size()) {
        const std::string high = std::to_string(heights.size()), other = std::to_string(soils.size());
        throw BadValue(
            "the ground has " + high + " rows of heights and " + other + " of soil; it needs as many of each");
    }
    width = int(heights[0].size());
    depth = int(heights.size());
    for (int row = 0; row < depth; row++) {
        if (int(heights[row].size()) != width || int(soils[row].size()) != width)
            throw BadValue("row " + std::to_string(depth - row) + " of the ground is not as long as the others");
        for (int column = 0; column < width; column++) {
            const char height = heights[row][column], soil = soils[row][column];
            // With low at 2 and steps of 0.5, the letter 7 gives 5.5.
            _heights.push_back(height == '.' ? None : low + float(StepsOf(height)) * step);
            // Only the addresses of soils are kept, so tiles and the chosen soil must outlive the
            // land. Without a chosen one, * is looked up like other letters.
            _soils.push_back(height == '.' ? nullptr : chosen && soil == '*' ? chosen : &tiles.SoilOf(soil));
        }
    }
}
