#pragma once
#include "Dal/Marrow/Legacy/MapCraft.h"
#include "Engine/Drawing/Texture.h"
#include "ServerCopy.h"

// The maps that the player has built, in slots that count from 1, and the one that he is working on.
// None of them gets lost. What he saves waits on the disk until the services have it. A draft lies there too, and so
// does what they refuse, as another machine has saved since: he finds it when he builds again, and decides.
class UserMaps {
public:
    using Map = Marrow::Legacy::MapCraft::BuildedMapData;
    static constexpr int USER_MAPS_COUNT = 1;

    static Routine GetUserMaps();
    static bool IsKnown();                        // what he has. Before that no map doesn't mean that there is none
    static const Map* GetMapData(int mapNumber);  // none when he has none
    static Texture GetMapPreview(int mapNumber);  // none when this machine has no picture of it
    static void SetMaps(std::vector<Map> maps) { _maps = std::move(maps); }

    // Saves it. While it isn't known what he has, it waits here: it shall replace nothing that nobody has seen.
    static void UpdateMapData(int mapNumber, const Map& data, const Texture& preview);
    static bool AreSent();  // the services have all that he has saved

    // --- For the builder
    // What he goes on with: his draft, or else what he has saved; none when he begins.
    static std::optional<Map> Newest();
    static std::optional<Map> BeginToBuild();  // with that
    static bool HasDraft();
    static bool KeepDraft(const Map& map);  // from time to time; answers whether the disk takes it
    static void DropDraft();                // he leaves without saving
    // Another machine has saved a map since he has begun with his. Whoever saves now replaces that, so ask him.
    static bool IsOtherNewer();

private:
    static inline std::vector<Map> _maps;
    static inline std::string _basis;       // the version of the saved map that he has begun with
    static inline std::string _unreadable;  // that of one which this game can't read; empty: it can
    BEGINS_ANEW(_maps, _basis, _unreadable)

    static ServerCopy _copy;
    static std::string Known();  // the version that the services have
    static void Save(const Map& map);
    static void CheckLastSaved();
};
