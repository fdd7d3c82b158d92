#pragma once
#include <set>

#include "Dal/DAL/Transport/DataTransportTask.h"
#include "SingletonComponent.h"

// Keeps what the player owns safe until the backend has it, however the game ends. On the disk are
// - the changes that wait for their turn, and those that could not be sent. Each says how something is now, so a later one about
//   the same things replaces it;
// - what he was given while it was not known how much he has: see ServerCopy.
// All changes of one frame get there together, before the first of them is sent. They belong to one player; those of another wait for him.
class PostponeController : public SingletonComponent<PostponeController>, public AppNotices {
public:
    PostponeController() { Persistent = true; }

    using Tasks = std::vector<DAL::DataTransportTask>;

    // What could not be sent is tried again from time to time.
    static void AddToTaskToSync(const DAL::DataTransportTask& transportTask);
    // Something was sent that makes older ones pointless.
    static void ForgetOlder(const DAL::DataTransportTask& sent);
    static bool NeedUpdate() { return !_dataTasks.empty(); }
    static const Tasks& GetTasksToSync() { return _dataTasks; }
    // Hands all to the TransferController, as changes of the player who has just signed in.
    static void SendAgain();
    // All changes on this route that the backend has not confirmed, the oldest first.
    static Tasks Unsent(const std::string& route);

    static void KeepGift(const std::string& receiver, const std::string& gift);
    static std::vector<std::string> TakeGifts(const std::string& receiver);

    // What must happen once, whatever ends in between, leaves a mark: that is on the disk together with the changes which it made.
    static bool IsMarked(const std::string& deed) { return _marks.contains(deed); }
    static void Mark(const std::string& deed) { _marks.insert(deed), SaveSoon(); }
    static void Unmark(const std::string& deed) { _marks.erase(deed), SaveSoon(); }

    static void SaveSoon() { _needSave = true; }  // something has joined the waiting changes or left them
    static void SaveNow();                        // if anything has
    static bool IsSaved() { return !_needSave; }
    static bool CanSave() { return _canSave; }  // the disk took it the last time
    static void ForgetAll();                    // here, not on the disk
    // Another game plays with the account now, and may keep its changes in the same folder: from here on this one keeps nothing.
    static void LeaveToOtherGame() { _isLeft = true; }
    static void DeleteAllPrefs();

private:
    struct Gift {
        std::string Receiver, What;

        DESCRIBE(Gift, (), (Receiver, What))
    };
    // What waits for a player who is not signed in.
    struct Other {
        std::string User;
        Tasks Changes;
        std::vector<Gift> Gifts;
        std::vector<std::string> Marks;

        DESCRIBE(Other, (), (User, Changes, Gifts, Marks))
    };

    static inline Tasks _dataTasks;  // each about other things, so their order doesn't matter
    static inline std::vector<Gift> _gifts;
    static inline std::set<std::string> _marks;
    static inline std::string _player;  // whose all this is; empty before anyone has signed in
    static inline std::vector<Other> _others;
    static inline bool _needSave = false, _canSave = true, _isLeft = false;
    BEGINS_ANEW(_dataTasks, _gifts, _marks, _player, _others, _needSave, _canSave, _isLeft)

    static void ChangePlayer();
    void Begin() override;
    void OnFirstRun() override;
    void OnQuit() override;
    Routine PostponeVisorTasks();
    Routine SendFromTimeToTime();

    DESCRIBE(PostponeController, (SingletonComponent<PostponeController>), (NeedUpdate))
};
