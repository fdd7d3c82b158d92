#pragma once
#include "Dal/DAL/Transport/DataTransportTask.h"
#include "SingletonComponent.h"

// Keeps the changes that could not be sent until the backend has them. They, and those that still wait for their turn, are also on the disk:
// nothing is lost when the game ends, however it ends. Each says how something is now, so a later one about the same things replaces it;
// and they belong to one player, so those of another one are dropped.
class PostponeController : public SingletonComponent<PostponeController>, public AppNotices {
public:
    PostponeController() { Persistent = true; }

    using Tasks = std::vector<DAL::DataTransportTask>;

    static void AddToTaskToSync(const DAL::DataTransportTask& transportTask);
    // Something was sent that makes older ones pointless.
    static void ForgetOlder(const DAL::DataTransportTask& sent);
    static bool NeedUpdate() { return !_dataTasks.empty(); }
    static const Tasks& GetTasksToSync() { return _dataTasks; }
    // Sends all, the oldest first, as the player who has just signed in. What can't be sent after some tries stays.
    static Routine SendAgain();

    static void SaveSoon();  // something has joined the waiting changes or left them
    static void Save();
    static void DeleteAllPrefs();

private:
    static inline Tasks _dataTasks;  // each about other things, so their order doesn't matter
    static void Keep(const DAL::DataTransportTask& task);
    static inline bool _needSave = false;

    void Begin() override;
    void OnFirstRun() override { Start(PostponeVisorTasks()); }
    void OnQuit() override;
    Routine PostponeVisorTasks();

    DESCRIBE(PostponeController, (SingletonComponent<PostponeController>), (NeedUpdate))
};
