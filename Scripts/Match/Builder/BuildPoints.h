#pragma once
#include "Engine/Data/GameData.h"

// The kinds of special points that players set on their maps. Each is a row
// of `BuildPoints.csv`, and a member of `SpecialPoint` with the same name.
class BuildPoints {
public:
    static const std::vector<std::string>& All() { return GameData::Items("BuildPoints"); }
    static bool Has(const std::string& kind) { return GameData::SchemaOf(kind) == "BuildPoints"; }
    // Somebody begins there, and looks where it looks.
    static bool IsStart(const std::string& kind) { return InMatch(kind).starts_with("Spawn"); }

    // So many may stand on a map.
    static int Most(const std::string& kind) { return GameData::Whole(kind, "most"); }
    // All of them have to stand before somebody can fight there.
    static bool AreNeeded(const std::string& kind) { return GameData::Whole(kind, "needed"); }
    // The one of the palette where it lies, by its title; empty: on none.
    static const std::string& Shelf(const std::string& kind) { return GameData::Text(kind, "shelf"); }
    // What maps call it: "Spawn_B".
    static const std::string& InMatch(const std::string& kind) { return GameData::Text(kind, "match"); }
};
