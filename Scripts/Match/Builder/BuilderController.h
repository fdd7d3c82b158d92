#pragma once
#include <map>

#include "Engine/Engine.h"
#include "UserMaps.h"

// The scene in which maps are built, and fought on when others come. It shows a map, keeps what the player builds, and lets him walk through it.
class BuilderController : public Component {
public:
    static inline Ref<BuilderController> Instance;
    // How many of each element ("BuildElement_17", "Respawn_Red") may stand on the map, and how many do.
    static inline std::map<std::string, int> MyElements, UsedElements;
    static inline HandlerList<> onCountsChanged;        // of UsedElements
    static inline bool loadBuilderMenu = false;         // the garage shows its building screen when he comes back
    static inline std::optional<UserMaps::Map> OfRoom;  // what is fought on; none: the player builds his own
    static inline HandlerList<> onTestMapStart, onTestMapStop;
    static inline HandlerList<int, const Ref<SceneObject>&> onElementLoaded;  // by its place in the map's list
    static inline HandlerList<> onMapLoaded;                                  // all of it stands
    BEGINS_ANEW(MyElements, UsedElements, loadBuilderMenu, OfRoom)

private:
    void OnCreated() override { Instance = this; }

    DESCRIBE(BuilderController, (Component), ())
};
