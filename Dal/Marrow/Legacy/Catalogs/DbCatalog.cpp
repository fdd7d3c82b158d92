#include "DbCatalog.h"

#include <algorithm>
#include <map>

#include "Dal/DAL/InnerLogger.h"
#include "Engine/Time/RunState.h"

using Marrow::Legacy::Catalogs::DbCatalog;

namespace {
    std::map<std::string, std::vector<DbCatalog>> catalogs;
    BEGINS_ANEW(catalogs)

    std::vector<DbCatalog> Numbered(const std::string& name, int first, int last) {
        std::vector<DbCatalog> entries;
        for (int id = first; id <= last; id++) entries.push_back({id, name + std::to_string(id)});
        return entries;
    }

    // The sets that have a piece for each slot.
    const std::pair<const char*, std::vector<DbCatalog>> armor[] = {
        {"Head",
            {{0, "Speedy"}, {4, "Guardian"}, {8, "Military"}, {12, "Paladin"}, {16, "Jason"}, {17, "Jarl"}, {18, "Deadhare"}, {19, "Jack"}, {21, "Santa"}, {25, "Meteor"},
                {28, "RedCupid"}, {32, "Chicken"}, {36, "Football"}, {40, "Doctor"}, {44, "Gold"}, {48, "Crystal"}, {52, "Horse"}, {53, "Bear"}, {57, "Panda"},
                {61, "Godzilla"}, {65, "Apache"}, {69, "Necromancer"}, {73, "Deer"}, {78, "Volcano"}, {86, "Rhino"}, {90, "Bone"}, {94, "Tech"}, {98, "Nitro"}}},
        {"Body", {{1, "Speedy"}, {5, "Guardian"}, {9, "Military"}, {13, "Paladin"}, {20, "Meteor"}, {22, "Santa"}, {29, "RedCupid"}, {35, "Chicken"}, {39, "Football"},
                     {43, "Doctor"}, {47, "Gold"}, {51, "Crystal"}, {56, "Bear"}, {60, "Panda"}, {64, "Godzilla"}, {68, "Apache"}, {72, "Necromancer"}, {76, "Deer"},
                     {77, "Simple"}, {81, "Volcano"}, {85, "Horse"}, {89, "Rhino"}, {93, "Bone"}, {97, "Tech"}, {101, "Nitro"}}},
        {"Arms", {{2, "Speedy"}, {6, "Guardian"}, {10, "Military"}, {14, "Paladin"}, {23, "Santa"}, {26, "Meteor"}, {30, "RedCupid"}, {34, "Chicken"}, {38, "Football"},
                     {42, "Doctor"}, {46, "Gold"}, {50, "Crystal"}, {55, "Bear"}, {59, "Panda"}, {63, "Godzilla"}, {67, "Apache"}, {71, "Necromancer"}, {75, "Deer"},
                     {80, "Volcano"}, {84, "Horse"}, {88, "Rhino"}, {92, "Bone"}, {96, "Tech"}, {100, "Nitro"}}},
        {"Legs", {{3, "Speedy"}, {7, "Guardian"}, {11, "Military"}, {15, "Paladin"}, {24, "Santa"}, {27, "Meteor"}, {31, "RedCupid"}, {33, "Chicken"}, {37, "Football"},
                     {41, "Doctor"}, {45, "Gold"}, {49, "Crystal"}, {54, "Bear"}, {58, "Panda"}, {62, "Godzilla"}, {66, "Apache"}, {70, "Necromancer"}, {74, "Deer"},
                     {79, "Volcano"}, {83, "Horse"}, {87, "Rhino"}, {91, "Bone"}, {95, "Tech"}, {99, "Nitro"}}}};

    std::vector<DbCatalog> Armor() {
        std::vector<DbCatalog> entries;
        for (const auto& [slot, sets] : armor)
            for (const DbCatalog& set : sets) entries.push_back({set.Id, slot + ("_" + set.Name)});
        return entries;
    }
}

void DbCatalog::InitCatalogs() {
    if (!catalogs.empty()) return;
    catalogs["Weapons"] = Numbered("Weapon_", 0, 124);
    catalogs["Consumables"] = Numbered("Consumable_", 1, 11);
    catalogs["Skins"] = Numbered("skin", 1, 34);
    catalogs["Armors"] = Armor();
}

const std::vector<DbCatalog>* DbCatalog::GetCatalog(const std::string& catalogName) {
    const auto found = catalogs.find(catalogName);
    if (found != catalogs.end()) return &found->second;
    DAL::InnerLogger::Error("catalogName:" + catalogName + " is null");
    return nullptr;
}

template <class T>
static const DbCatalog* Find(const std::string& catalogName, const T& wanted, T DbCatalog::*field) {
    const std::vector<DbCatalog>* catalog = DbCatalog::GetCatalog(catalogName);
    if (!catalog) return nullptr;
    const auto found = std::ranges::find(*catalog, wanted, field);
    return found == catalog->end() ? nullptr : &*found;
}
const DbCatalog* DbCatalog::GetById(const std::string& catalogName, int32_t id) { return Find(catalogName, id, &DbCatalog::Id); }
const DbCatalog* DbCatalog::GetByName(const std::string& catalogName, const std::string& name) { return Find(catalogName, name, &DbCatalog::Name); }
const DbCatalog* DbCatalog::GetById(const std::string& catalogName, const std::string& id) {
    try {
        return GetById(catalogName, Value(id).As<int32_t>());
    } catch (const BadValue&) {
        DAL::InnerLogger::Error("Catalog:" + catalogName + " id:" + id + " not parsed");
        return nullptr;
    }
}
