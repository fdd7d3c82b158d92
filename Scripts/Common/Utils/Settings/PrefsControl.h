#pragma once
#include "SingletonComponent.h"

// Sets, at each start, what follows from the device; and has commands for developers.
class PrefsControl : public SingletonComponent<PrefsControl> {
public:
    PrefsControl() { Persistent = true; }

    static void SetupBasePrefs();
    static int GetHPbyLevel(int level);  // the same for all levels

    // All options as they are meant.
    static void SetDefaultSettings();
    static void DeleteAll();

    std::vector<std::string> prefsToDelete, prefsToShowString, prefsToShowInt;
    std::string prefsToSet, prefsToSetData;
    void DeletePrefs();
    void PrintInfo();
    void SetPrefs();

private:
    void Begin() override { SetupBasePrefs(); }

    DESCRIBE(PrefsControl, (SingletonComponent<PrefsControl>),
        (prefsToDelete, prefsToShowString, prefsToShowInt, prefsToSet, prefsToSetData, DeletePrefs, PrintInfo, SetPrefs,
            DeleteAll))
};
