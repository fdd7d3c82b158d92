#pragma once
#include <set>

#include "Dal/DAL/Transport/DataTransportTask.h"
#include "Engine/Data/StoredSettings.h"
#include "SingletonComponent.h"

// Tells the player what has become of something that he has saved: as soon
// as the services have it, or when they don't answer for some seconds.
class SaveNotice : public SingletonComponent<SaveNotice> {
public:
    SaveNotice() { Persistent = true; }

    // By its route, and whether all of its kind has arrived there.
    static void ShowSoon(const std::string& route, bool (*areSent)());

    // Keeps in the account's settings what he hasn't saved yet. Answers
    // whether the disk takes it; when it doesn't, the player reads that once.
    static bool KeepDraft(const std::map<std::string, std::optional<StoredSettings::Value>>& draft);

private:
    static inline bool _isDiskFull = false;
    BEGINS_ANEW(_isDiskFull)
    std::set<std::string> _impossible;  // routes on which the services refused what was saved last

    void Begin() override;
    Routine Tell(std::string route, bool (*areSent)());

    DESCRIBE(SaveNotice, (SingletonComponent<SaveNotice>), ())
};
