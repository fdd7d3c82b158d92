#pragma once
#include <set>

#include "Dal/DAL/Transport/DataTransportTask.h"
#include "Engine/Data/StoredSettings.h"
#include "SingletonComponent.h"

// Keeps what the player owns safe until the backend has it, however the game ends. On the disk are
// - the changes that wait for their turn, and those that could not be sent. Each says how something is now, so a later
//   one about the same things replaces it;
// - what he was given while it was not known how much he has: see ServerCopy.
// All changes of one frame get there together, before the first of them is sent. They
// belong to the open account, and to the sign-in under which the first of them was
// made: when another game has changed the account since, the backend refuses them all.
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
    // For the TransferController, which sends them before its own.
    static Tasks TakeTasksToSync() { return std::exchange(_dataTasks, {}); }
    // Whether the newer one is about the same things.
    static bool IsCovered(const DAL::DataTransportTask& older, const DAL::DataTransportTask& newer);
    // All changes that the backend has not confirmed, the oldest first; or those on this route.
    static Tasks Unsent();
    static Tasks Unsent(const std::string& route);
    static bool IsAllSent();

    // The sign-in under which the waiting changes were made, by its token. Empty when nobody knows it any more.
    static const std::string& MadeUnder() { return _madeUnder; }
    static void SetMadeUnder(const std::string& signIn) {
        _madeUnder = signIn;
        SaveSoon();
    }

    // The backend has refused what waited. It stays here until the player has been told.
    static void Refuse(const Tasks& changes);
    static const Tasks& Refused() { return _refused; }
    static void ForgetRefused() {
        _refused.clear();
        SaveSoon();
    }

    static void KeepGift(const std::string& receiver, const std::string& gift);
    static std::vector<std::string> TakeGifts(const std::string& receiver);

    // What must happen once, whatever ends in between, leaves a mark: that is on the disk together with the changes
    // which it made, and goes with them when they are refused.
    static bool IsMarked(const std::string& deed) { return _marks.contains(deed); }
    static void Mark(const std::string& deed) {
        _marks.insert(deed);
        SaveSoon();
    }
    static void Unmark(const std::string& deed) {
        _marks.erase(deed);
        SaveSoon();
    }

    // A setting of the account that holds only with the changes of
    // this frame: both are on the disk, or neither. None deletes it.
    static void SaveWith(const std::string& setting, const std::optional<StoredSettings::Value>& value) {
        _settings[setting] = value;
        SaveSoon();
    }
    static void SaveSoon() { _needSave = true; }  // something has joined the waiting changes or left them
    static void SaveNow();                        // if anything has
    static bool IsSaved() { return !_needSave; }
    static bool CanSave() { return _canSave; }  // the disk took it the last time
    static void ForgetAll();                    // here, not on the disk
    // This game has lost the account. Another one may keep its changes
    // in the same folder: from here on this one keeps nothing.
    static void Leave() { _isLeft = true; }
    static void DeleteAllPrefs();

    static void OpenAccount(const std::string& name);
    static void Reload();  // more has come into its settings

private:
    struct Gift {
        std::string Receiver, What;

        DESCRIBE(Gift, (), (Receiver, What))
    };

    static inline Tasks _dataTasks;  // each about other things, so their order doesn't matter
    static inline Tasks _refused;
    static inline std::string _madeUnder;
    static inline std::vector<Gift> _gifts;
    static inline std::set<std::string> _marks;
    static inline std::map<std::string, std::optional<StoredSettings::Value>> _settings;
    static inline bool _needSave = false, _canSave = true, _isLeft = false;
    BEGINS_ANEW(_dataTasks, _refused, _madeUnder, _gifts, _marks, _settings, _needSave, _canSave, _isLeft)

    static void Load();
    void Begin() override { Load(); }
    void OnFirstRun() override;
    void OnQuit() override;
    Routine PostponeVisorTasks();
    Routine SendFromTimeToTime();

    DESCRIBE(PostponeController, (SingletonComponent<PostponeController>), (NeedUpdate))
};
