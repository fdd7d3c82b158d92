#pragma once
#include "Builder.h"

// A thing that a player can own, as the tables list them by their keys: a model, and the paint that it wears in place
// of its own. An armor has a part for each joint of a figure that it is worn on.
struct TableItem {
    std::string key, model, paint;
    std::string type;  // of armor: what it covers
    std::string path;  // of its model and picture
    bool hasModel = true, hasPicture = true;
    std::vector<TableItem> weapon;  // that it is hung on, the first one of its slot
    // Of a gesture: what the figure does, after how many seconds it shows best, and from where.
    std::string clip, moment, view;

    // Those of the tables that Models/Items.csv names.
    static std::vector<TableItem> All(const std::filesystem::path& assets);
    std::string Values() const;  // of the tables, that it is made of
    bool IsArmor() const { return !type.empty(); }
    Layout Build(const Art& art, bool onDummy = false) const;  // armor: with the limbs below it
};
