#pragma once
#include <set>

#include "Dal/DAL/Transport/DataTransportTask.h"
#include "SingletonComponent.h"

// Tells the player what has become of something that he has saved: as soon as the services have it, or when they don't answer for some seconds.
class SaveNotice : public SingletonComponent<SaveNotice> {
public:
    SaveNotice() { Persistent = true; }

    // By its route, and whether all of its kind has arrived there.
    static void ShowSoon(const std::string& route, bool (*areSent)());

private:
    std::set<std::string> _impossible;  // routes on which the services refused what was saved last

    void Begin() override;
    Routine Tell(std::string route, bool (*areSent)());

    DESCRIBE(SaveNotice, (SingletonComponent<SaveNotice>), ())
};
