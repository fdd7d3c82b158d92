/*
 * Builds the lists that pair item numbers with names, and searches them. InitCatalogs has to run
 * before the lookups: it fills the shared map with generated names, then adds table rows that
 * these lack. The lookups go through GetCatalog and return pointers into that map, so building the
 * lists again leaves pointers to old entries dangling.
 */
#include "DbCatalog.h"

#include <algorithm>
#include <map>

#include "Dal/DAL/InnerLogger.h"
#include "Engine/Data/GameData.h"
#include "Engine/Time/RunState.h"

using Marrow::Legacy::Catalogs::DbCatalog;

namespace {
    std::map<std::string, std::vector<DbCatalog>> catalogs;
    BEGINS_ANEW(catalogs)

    std::vector<DbCatalog> Numbered(const std::string& name, int first, int last) {
        // Both ends are included: 0 to 124 gives 125 entries, from Weapon_0 to Weapon_124.
        std::vector<DbCatalog> entries;
        for (int id = first; id <= last; id++) entries.push_back({id, name + std::to_string(id)});
        return entries;
    }

    // What the tables have besides.
    void AddRows(std::vector<DbCatalog>& entries, const char* table) {
        // Rows without an ItemID are skipped, and so are names already listed. The generated
        // number therefore wins: a row named Weapon_5 would keep 5 whatever its ItemID.
        for (const std::string& item : GameData::Items(table))
            if (!GameData::Text(item, "ItemID").empty() && !std::ranges::count(entries, item, &DbCatalog::Name))
                entries.push_back({GameData::Whole(item, "ItemID"), item});
    }
}

void DbCatalog::InitCatalogs() {
    catalogs["Weapons"] = Numbered("Weapon_", 0, 124);
    catalogs["Consumables"] = Numbered("Consumable_", 1, 11);
    catalogs["Skins"] = Numbered("skin", 1, 34);
    // Armors have no generated names. Clearing drops the rows of an earlier run, since AddRows
    // only appends.
    catalogs["Armors"].clear();
    AddRows(catalogs["Weapons"], "PlayerGuns");
    AddRows(catalogs["Armors"], "Armor");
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
    // Searches from the front, so the first entry wins if two share a number.
    const auto found = std::ranges::find(*catalog, wanted, field);
    return found == catalog->end() ? nullptr : &*found;
}
const DbCatalog* DbCatalog::GetById(const std::string& catalogName, int32_t id) {
    return Find(catalogName, id, &DbCatalog::Id);
}
const DbCatalog* DbCatalog::GetByName(const std::string& catalogName, const std::string& name) {
    return Find(catalogName, name, &DbCatalog::Name);
}
const DbCatalog* DbCatalog::GetById(const std::string& catalogName, const std::string& id) {
    try {
        // Text that is no number throws and is logged below. A number that the catalog lacks gives
        // nullptr without a line in the log.
        return GetById(catalogName, Value(id).As<int32_t>());
    } catch (const BadValue&) {
        DAL::InnerLogger::Error("Catalog:" + catalogName + " id:" + id + " not parsed");
        return nullptr;
    }
}
