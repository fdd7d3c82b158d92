#pragma once
#include <list>
#include <map>

#include "Engine/Text/DateTime.h"
#include "SingletonComponent.h"

class Label;

// What a counter is there for. There is one of each kind, but any number of simple actions.
enum class TimeCounterType { VipEnd, VipEndReminder, ModificationSlot1, ModificationSlot2, BattleChestReset = 7, SimpleAction = 9, KorBaff, OfferSale };
DESCRIBE_ENUM(TimeCounterType, (VipEnd, VipEndReminder, ModificationSlot1, ModificationSlot2, BattleChestReset, SimpleAction, KorBaff, OfferSale))

// Something that is done once the server's clock has passed a date.
struct TimeCounter {
    TimeCounterType type;
    DateTime dateEnd;
    std::function<void()> actionEnd;
    bool actionInGarage = false;
};

// Lives as long as the game. It does things at dates of the server's clock, or when the player is next in the garage,
// and runs the routines of all code that has no component of its own.
class DateManager : public SingletonComponent<DateManager> {
public:
    DateManager() { Persistent = true; }

    using Action = std::function<void()>;

    void Init();  // begins to look at the counters

    void SetTimeCounter(TimeCounterType type, const DateTime& dateEnd, Action actionEnd, bool doInGarage = false);
    void SetTimeCounter(float waitSeconds, Action actionEnd, bool doInGarage = false);
    void RemoveTimeCounter(TimeCounterType type);
    void CheckCountersImidiately();

    void AddGarageAction(Action action);             // now, if the player is there
    void AddGaragePersistanceAction(Action action);  // now, and each time

    // Shows the time that is left of a kind, each second. When it is over the label goes.
    void WriteTimerOnLabel(const Ref<Label>& label, TimeCounterType type);

    // Told when a purchase with real money has ended, and whether it succeeded.
    static inline HandlerList<bool> OnPurchaseComplete;

private:
    // Shared, so that a writer follows its counter when that gets a new date.
    std::vector<std::shared_ptr<TimeCounter>> _counters;
    std::vector<Action> _garageActions, _garagePersistanceActions;
    std::map<Ref<Label>, Routine, ByTarget> _writers;
    bool _initialized = false;

    void Begin() override;
    void OnSceneLoaded(std::string scene, Loading loading);
    void RunGarageActions();
    std::shared_ptr<TimeCounter> Find(TimeCounterType type) const;
    Routine CheckCounters();
    Routine WriteTimer(Ref<Label> label, TimeCounterType type);

    DESCRIBE(DateManager, (SingletonComponent<DateManager>), (CheckCountersImidiately))
};
