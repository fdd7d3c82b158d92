#pragma once
#include "Engine/Engine.h"

// Opens scenes by their name. The garage is large and entered from many places: only one load of it runs at a time,
// behind what is shown, and it comes up when it is ready.
class LevelLoader {
public:
    static inline HandlerList<> OnLevelChanging;  // told before a load begins
    static inline std::shared_ptr<SceneLoad> CurrentLevelLoad;
    static bool IsLoading() { return CurrentLevelLoad && !CurrentLevelLoad->IsDone(); }
    static bool IsGarageComing() { return _isLoading && IsLoading(); }  // what comes in its first frame finds it

    static void LoadLevel(const std::string& name);
    static void LoadLevel(int buildIndex);

private:
    static Routine LoadGarage();
    static std::shared_ptr<SceneLoad> Begin(const std::string& name);
    static inline bool _isLoading = false;
    BEGINS_ANEW(CurrentLevelLoad, _isLoading)
};
