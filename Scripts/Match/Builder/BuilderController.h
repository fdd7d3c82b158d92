#pragma once
#include <map>

#include "Engine/Engine.h"
#include "UserMaps.h"

// The scene in which maps are built, and fought on when others come. It shows a map, keeps what the player builds, and lets him walk through it.
class BuilderController : public Component, public AppNotices {
public:
    static inline Ref<BuilderController> Instance;
    // How many of each element ("BuildElement_17", "Respawn_Red") may stand on the map, and how many do.
    static inline std::map<std::string, int> MyElements, UsedElements;
    static inline HandlerList<> onCountsChanged;        // of UsedElements
    static inline bool loadBuilderMenu = false;         // the garage shows its building screen when he comes back
    static inline std::optional<UserMaps::Map> OfRoom;  // what is fought on; none: the player builds his own
    static inline HandlerList<> onTestMapStart;
    static inline HandlerList<int, const Ref<SceneObject>&> onElementLoaded;  // by its place in the map's list
    static inline HandlerList<> onMapLoaded;                                  // all of it stands
    BEGINS_ANEW(MyElements, UsedElements, loadBuilderMenu, OfRoom)

    const std::string& CurrentMapName() const { return _name; }
    void SetCurrentMapName(const std::string& name);

    void LoadMap();
    UserMaps::Map Map() const;  // as it stands here
    void Save();
    void Leave();  // without saving
    void Clear();  // takes all elements off; the land stays

    void StartTest();  // he walks through it, from where he looks
    void StopTest();

private:
    std::vector<Ref<SceneObject>> _building;  // what only builders see: their eye and their panels
    std::vector<Ref<SceneObject>> _before;    // what the scene held before he went for a walk
    std::string _name;
    std::string _kept;  // the last draft, as it lies on the disk
    double _keptAt = 0;
    bool _savesLater = false;                                         // when it is known what he has
    std::vector<Marrow::Legacy::MapCraft::ProductPosition> _unknown;  // blocks of a newer game: they aren't seen, but stay on the map

    void OnCreated() override;
    void OnFirstRun() override;
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    Routine LoadWhenKnown();
    Routine TellWhenSaved();
    void KeepDraft();
    static void CountWhatMayStand();
    void Show(const UserMaps::Map& map);
    void ShowElements(const UserMaps::Map& map);
    void ShowBuilding(bool state) const;

    DESCRIBE(BuilderController, (Component), (CurrentMapName, SetCurrentMapName, LoadMap, Save, Leave, Clear, StartTest, StopTest), (_building))
};
