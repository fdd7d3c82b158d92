/*
 * Describes maps that players build: blocks and special points with their place and angles, the
 * settings of the whole map, and the requests, answers and items that go with it. Both kinds of
 * position store only the id that they inherit; Name works the name out from it, and SetName turns
 * a name back into an id. MapInfo carries a map as text and hands it out as BuildedMapData through
 * Map. Fields are listed a second time in DESCRIBE, where MapInfo leaves out its _map.
 */
#pragma once
#include "Dal/Marrow/Common/Request.h"
#include "Dal/Marrow/Common/Response.h"
#include "Item.h"

// Maps that players build.
namespace Marrow::Legacy::MapCraft {
    struct MapPosition {
        int32_t id = 0;
        float pX = 0, pY = 0, pZ = 0;  // place
        float rX = 0, rY = 0, rZ = 0;  // angles

        DESCRIBE(MapPosition, (), (id, pX, pY, pZ, rX, rY, rZ))
    };

    // A block; its name is "BuildElement_17".
    struct ProductPosition : MapPosition {
        std::string Name() const { return NameOf(id); }
        void SetName(const std::string& name) { id = NumberOf(name); }
        static std::string NameOf(int id) { return "BuildElement_" + std::to_string(id); }
        static int NumberOf(const std::string& name);  // fails when it has none

        DESCRIBE(ProductPosition, (MapPosition), ())
    };

    // Counting from 1 keeps the default id 0 apart from every point. The respawns stand side by
    // side because IsRespawn checks a range.
    enum class SpecialPoint { BonusPoint = 1, Respawn_Blue, Respawn_Red, Respawn_Deathmatch, CapturePoint };
    DESCRIBE_ENUM(SpecialPoint, (BonusPoint, Respawn_Blue, Respawn_Red, Respawn_Deathmatch, CapturePoint))

    // Where players come back, and the like.
    struct SpecialPosition : MapPosition {
        std::string Name() const { return PrintMember(id, MembersOf(SpecialPoint())); }
        void SetName(const std::string& name);  // fails when there is no such point
        // Ids 2 to 4 pass; 1 (BonusPoint) and 5 (CapturePoint) do not.
        bool IsRespawn() const {
            return id >= int(SpecialPoint::Respawn_Blue) && id <= int(SpecialPoint::Respawn_Deathmatch);
        }

        DESCRIBE(SpecialPosition, (MapPosition), ())
    };

    struct BuildedMapData {
        std::vector<ProductPosition> products;
        std::vector<SpecialPosition> spec;
        int32_t idMap = 0, terrain = 0, envir = 0, sky = 0, material = 0;
        int32_t finish = 0;  // 1 when it can be played
        std::optional<std::string> mapName;

        bool IsFinished() const { return finish == 1; }
        // True is stored as 1, the one value that IsFinished accepts.
        void SetFinished(bool finished) { finish = finished; }

        DESCRIBE(BuildedMapData, (), (products, spec, idMap, terrain, envir, sky, material, finish, mapName))
    };

    struct MapInfo {
        std::optional<std::string> Name;
        bool IsActive = false;
        std::optional<std::string> Data;  // the map as a JSON text

        // _map is mutable so that this const method can keep there what it has read.
        const BuildedMapData& Map() const;  // read once

        DESCRIBE(MapInfo, (), (Name, IsActive, Data))

        mutable std::optional<BuildedMapData> _map;
    };

    struct MapCacheRequest : Common::AloneValueRequest<std::string> {
        std::string MapName;

        MapCacheRequest() = default;
        MapCacheRequest(std::string route, std::string value, std::string name)
            : AloneValueRequest(std::move(route), std::move(value)), MapName(std::move(name)) {}
        DESCRIBE(MapCacheRequest, (AloneValueRequest<std::string>), (MapName))
    };
    struct MapCacheResponse : Common::AloneValueResponse<std::string> {
        std::string MapName;

        DESCRIBE(MapCacheResponse, (AloneValueResponse<std::string>), (MapName))
    };

    struct UserCraftBlock : Common::Item {
        int32_t Amount = 0;

        DESCRIBE(UserCraftBlock, (Item), (Amount))
    };
}
