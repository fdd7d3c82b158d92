#pragma once
#include <map>

#include "Engine/Engine.h"
#include "UserMaps.h"

// The scene in which maps are built, and fought on when others come. It shows
// a map, knows what stands there, and lets its builder walk through it.
class BuilderController : public Component {
public:
    static inline Ref<BuilderController> Instance;
    // How many of each element ("BuildElement_17", "Respawn_Red") may stand on the map, and how many do.
    static inline std::map<std::string, int> MyElements, UsedElements;
    static inline HandlerList<> onCountsChanged;        // of UsedElements
    static inline bool loadBuilderMenu = false;         // the garage shows its building screen when he comes back
    static inline std::optional<UserMaps::Map> OfRoom;  // what is fought on; none: the player builds his own
    static inline bool isWalking = false;               // its builder walks through it
    static inline HandlerList<> onTestMapStart;
    static inline HandlerList<int, const Ref<SceneObject>&> onElementLoaded;  // by its place in the map's list
    static inline HandlerList<> onMapLoaded;                                  // all of it stands
    BEGINS_ANEW(MyElements, UsedElements, loadBuilderMenu, OfRoom, isWalking)

    const std::string& CurrentMapName() const { return _name; }
    void SetCurrentMapName(const std::string& name);

    void LoadMap();
    UserMaps::Map Map() const;  // as it stands here
    void Clear();               // takes all elements off; the land stays

    void StartTest();  // he walks through it
    void StopTest();

private:
    std::vector<Ref<SceneObject>> _building;  // what only builders see: their eye and their panels
    std::vector<Ref<SceneObject>> _before;    // what the scene held before he went for a walk
    std::string _name;
    UserMaps::Map _unknown;  // blocks and points of a newer game: they aren't seen, but stay on the map

    void OnCreated() override;
    void OnFirstRun() override { LoadMap(); }
    void Hear(const std::string& word);
    static void CountWhatMayStand();
    void Show(const UserMaps::Map& map);
    void ShowElements(const UserMaps::Map& map);
    void ShowBuilding(bool state) const;

    DESCRIBE(BuilderController, (Component), (CurrentMapName, SetCurrentMapName, LoadMap, Clear, StartTest, StopTest),
        (_building))
};
