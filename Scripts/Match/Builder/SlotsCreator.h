#pragma once
#include <string>
#include <vector>

// What the palette offers: shelves with a title, and the names of what lies on them.
class SlotsCreator {
public:
    struct Shelf {
        std::string title, text;  // keys of texts
        std::vector<std::string> names;
    };

    static std::vector<Shelf> Terrain();               // land, surface, sky and surroundings
    static std::vector<Shelf> Elements(int category);  // the blocks that the player has
    static std::vector<Shelf> Special();               // places to begin, and what one fights for
};
