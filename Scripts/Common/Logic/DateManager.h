#pragma once
#include "GarageActions.h"
#include "SingletonComponent.h"
#include "TimeCounter.h"

class Label;

// Does things once the server's clock has passed a date, whatever scene the player is in then.
class DateManager : public SingletonComponent<DateManager> {
public:
    DateManager() { Persistent = true; }

    using Action = std::function<void()>;

    void Init();  // begins to look at the counters

    void SetTimeCounter(TimeCounterType type, const DateTime& dateEnd, Action actionEnd, bool doInGarage = false);
    void SetTimeCounter(float waitSeconds, Action actionEnd, bool doInGarage = false);
    void RemoveTimeCounter(TimeCounterType type);
    void CheckCountersImidiately();

    // Shows the time that is left of a kind. When it is over the label goes.
    void WriteTimerOnLabel(const Ref<Label>& label, TimeCounterType type);

    // Told when a purchase with real money has ended, and whether it succeeded.
    static inline HandlerList<bool> OnPurchaseComplete;

    // By their old names. New code calls GarageActions itself.
    static void AddGarageAction(Action action) { GarageActions::Add(std::move(action)); }
    static void AddGaragePersistanceAction(Action action) { GarageActions::AddForEachVisit(std::move(action)); }

private:
    std::vector<std::shared_ptr<TimeCounter>> _counters;  // shared with the labels that show them
    bool _initialized = false;

    void Begin() override;
    std::shared_ptr<TimeCounter> Find(TimeCounterType type) const;
    Routine CheckCounters();

    DESCRIBE(DateManager, (SingletonComponent<DateManager>), (CheckCountersImidiately))
};
