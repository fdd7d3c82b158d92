/*
 * Gathers the names that the palette shows and sorts them onto shelves: land and sky from a table,
 * blocks by category, points by the shelf that BuildPoints gives them. All go through Put, so a
 * shelf may stay empty.
 */
#include "SlotsCreator.h"

#include "BlocksParamsData.h"
#include "BuildPoints.h"
#include "BuilderController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Drawing/Texture.h"

// What has no picture can't be shown.
static void Put(const std::string& name, SlotsCreator::Shelf& shelf) {
    if (Texture::Load(BlocksParamsItem::PictureOf(name))) shelf.names.push_back(name);
}

std::vector<SlotsCreator::Shelf> SlotsCreator::Terrain() {
    std::vector<Shelf> shelves{{"builder.terrain"}, {"builder.ground"}, {"builder.sky"}, {"builder.around"}};
    for (const std::string& part : GameData::Items("BuildTerrains")) {
        // IndexSection counts the shelves in the order above, so 2 is the sky. A negative number
        // becomes huge as size_t and is left out, like 4 and more.
        const auto section = size_t(GameData::Whole(part, "IndexSection"));
        if (section < shelves.size()) Put(part, shelves[section]);
    }
    return shelves;
}
std::vector<SlotsCreator::Shelf> SlotsCreator::Elements(int category) {
    Shelf shelf;
    for (const BlocksParamsItem& block : BlocksParamsData::Items())
        if (block.category == category && BuilderController::MyElements.contains(block.key)) Put(block.key, shelf);
    return {shelf};
}
std::vector<SlotsCreator::Shelf> SlotsCreator::Special() {
    std::vector<Shelf> shelves{{"builder.teams", "0833"}, {"builder.points", "0834"}};
    for (Shelf& shelf : shelves)
        for (const std::string& point : BuildPoints::All())
            if (BuildPoints::Shelf(point) == shelf.title) Put(point, shelf);
    return shelves;
}
