#pragma once
#include <string>
#include <vector>

#include "Engine/Describe/Describe.h"

namespace Marrow::Legacy::Catalogs {
    // The backend knows items by numbers, the game by names: these lists turn one into the other.
    struct DbCatalog {
        int32_t Id = 0;
        std::string Name;

        static void InitCatalogs();  // once
        static const std::vector<DbCatalog>* GetCatalog(const std::string& catalogName);
        // None, with a line in the log, when there is no such catalog or the text is no number.
        static const DbCatalog* GetById(const std::string& catalogName, int32_t id);
        static const DbCatalog* GetById(const std::string& catalogName, const std::string& id);
        static const DbCatalog* GetByName(const std::string& catalogName, const std::string& name);
        static const DbCatalog* GetWeaponByName(const std::string& gunId) { return GetByName("Weapons", gunId); }

        DESCRIBE(DbCatalog, (), (Id, Name))
    };
}
