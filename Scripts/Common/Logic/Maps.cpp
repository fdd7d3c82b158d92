/*
 * Copies the rows of the maps from GameData into `maps` and answers from there, by a map's name or
 * for the active scene. GetMaps has to run after the tables are loaded, and again when they
 * change, or the lookups keep to the old copy. SizeHere asks GameData itself, and PlacesHere the
 * models of the scene.
 */
#include "Maps.h"

#include <algorithm>
#include <map>

#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Drawing/Model.h"
#include "Engine/Log/Log.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Scenes/Scene.h"
#include "Engine/Text/Text.h"
#include "Engine/Time/RunState.h"
#include "UserData.h"

static std::map<std::string, Maps::MapData> maps;
BEGINS_ANEW(maps)

static std::vector<int> ReadModes(const std::string& map) {
    std::vector<int> modes;
    // The `try` is the whole body of the loop, so one bad entry is logged and left out while the
    // others stay: "4,x,6" gives 4 and 6.
    for (const std::string& text : Text::Split(GameData::Text(map, "Modes"), ',')) try {
            modes.push_back(Value(text).As<int>());
        } catch (const BadValue&) {
            Log::Error("The map " + map + " has a mode that is no number: " + text);
        }
    return modes;
}

void Maps::GetMaps() {
    // Otherwise maps that the new tables no longer name would remain.
    maps.clear();
    for (const std::string& map : GameData::Items("Maps"))
        maps[map] = {
            .LocalizationKey = GameData::Text(map, "LocalizationKey"),
            .Modes = ReadModes(map),
            .Height = GameData::Number(map, "Height"),
            .Level = GameData::Whole(map, "MapLevel"),
            .MaxPlayers = GameData::Whole(map, "MaxPlayers"),
            .MinimapScale = GameData::Number(map, "MinimapScale"),
            .MinimapOffset = GameData::Text(map, "MinimapOffset"),
            .MinimapSize = GameData::Whole(map, "MinimapSize"),
            .Scene = GameData::Text(map, "scene"),
        };
}

// Chance leads nobody there who would play anything.
static bool IsForAnyMode(const std::string& map) {
    // Compares scenes and not names, so it also holds for a map of another name that is played in
    // one of these.
    return Maps::SceneOf(map) != "Mission1" && Maps::SceneOf(map) != "BattleRoyale1";
}

std::vector<std::string> Maps::GetMapsAvailable(int mode) {
    std::vector<std::string> available;
    // Follows the order of the tables, while `maps` is sorted by name.
    for (const std::string& map : GameData::Items("Maps")) {
        const auto found = maps.find(map);
        // Left out are maps that GetMaps hasn't read, that need a higher level than the player's,
        // or whose scene has no path.
        if (found == maps.end() || found->second.Level > UserData::Level || Scenes::PathOf(SceneOf(map)).empty())
            continue;
        // Mode 0 stands for any mode, and then the map's own modes aren't looked at. For a map
        // with the modes 4 and 5, asking for 5 takes it and asking for 6 doesn't.
        if (mode ? std::ranges::count(found->second.Modes, mode) > 0 : IsForAnyMode(map)) available.push_back(map);
    }
    return available;
}
bool Maps::MapExistInGameData(const std::string& map) { return maps.contains(map); }
// The reference points into `maps`, so it must not be kept across GetMaps.
const Maps::MapData& Maps::Get(const std::string& map) {
    const auto found = maps.find(map);
    return found != maps.end() ? found->second : throw BadValue("there is no map " + map + " in the game's tables");
}
std::string Maps::GetLocalizedName(const std::string& map) { return Localization::Text(Get(map).LocalizationKey); }
std::string Maps::SceneOf(const std::string& map) {
    const auto found = maps.find(map);
    return found == maps.end() || found->second.Scene.empty() ? map : found->second.Scene;
}
std::string Maps::Here() {
    const std::string scene = Scenes::Active().Name();
    // Looks only at the scenes that the tables name. A map without one is still found by the
    // fallback below, since its scene bears its own name. Where several maps share a scene, the
    // first by name is given.
    const auto found = std::ranges::find(maps, scene, [](const auto& map) { return map.second.Scene; });
    return found == maps.end() ? scene : found->first;
}
// A place that is called like its mode is also described like it.
std::string Maps::GetLocalizedDescription(const std::string& map) {
    const std::string& title = Get(map).LocalizationKey;
    if (title.starts_with("mode.")) return Localization::Text(title + ".text");
    // A key such as "HarborTitle" leads to "HarborDescription".
    return Localization::Text(Text::Replace(title, "Title", "Description"));
}

Vector2 Maps::SizeHere() {
    const std::string map = Here();
    return {GameData::Number(map, "SizeX"), GameData::Number(map, "SizeY")};
}
std::vector<Pose> Maps::PlacesHere(const std::string& name) {
    std::vector<Pose> places;
    for (const Ref<Model>& map : Scenes::FindAll<Model>())
        if (map->Data() && map->Data()->isMap)
            for (const ModelData::Point& point : map->Data()->points)
                if (point.name == name) places.push_back(point.pose);
    return places;
}
float Maps::LowestHere() {
    constexpr float usual = -10;
    const std::string map = Here();
    // Asks first, because Get throws for a scene that the tables don't know.
    return MapExistInGameData(map) ? Get(map).Height : usual;
}
