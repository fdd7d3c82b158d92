/*
 * Turns names into the numbers of map parts, and a map's JSON text into an object that is read on
 * first use and then kept.
 */
#include "MapCraft.h"

#include "Dal/DAL/InnerLogger.h"
#include "Engine/Data/Json.h"

using namespace Marrow::Legacy::MapCraft;

// "Block_12" gives 12. Without an underscore, rfind returns npos, adding 1 wraps to 0, and the
// whole text is read as the number.
int ProductPosition::NumberOf(const std::string& name) { return Value(name.substr(name.rfind('_') + 1)).As<int>(); }

void SpecialPosition::SetName(const std::string& name) {
    for (const auto& [member, number] : MembersOf(SpecialPoint()))
        if (member == name) return void(id = int(number));
    throw BadValue("there is no special point " + name);
}

const BuildedMapData& MapInfo::Map() const {
    if (_map) return *_map;
    // Filled before reading, so text that can't be read is logged once and later calls return the
    // same object.
    _map.emplace();
    std::string mistake;
    if (Data && !Json::Read(*Data, *_map, &mistake)) DAL::InnerLogger::Error("The built map can't be read: " + mistake);
    return *_map;
}
