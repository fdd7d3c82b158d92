#pragma once
#include "Engine/Rooms/RelayNotices.h"
#include "ZonePlan.h"

// Takes a battle royale through its phases by the clock and the properties of its room, so that they are the same in
// all games: players gather, one game plans the match, the carrier flies, the storm shows, and circle after circle
// closes. It only tells; others do.
class BattleRoyaleTimer : public Component, public RelayNotices {
public:
    enum class StormState { WAITPLAYERS, WAITFORSHOWSTORM, WAITREDUCE, REDUCE };

    static inline HandlerList<StormState, int64_t> onState;  // a phase begins, and lasts so many seconds
    static inline HandlerList<int64_t> onTimeLeft;           // of it
    static inline HandlerList<> onPlan;                      // the match begins: the carrier takes off
    // How far the safe circle is on its way from one to the other.
    static inline HandlerList<const ZoneCycles&, const ZoneCycles&, float> onStorm;

    void StartNewMatch();
    void StopTimer();
    const PlannedZoneReducing& Plan() const { return _plan; }
    StormState State() const { return _state; }
    int CurrentCircle() const { return _circle; }  // -1 before the first
    // Behind which all is storm.
    bool IsInLastCircle() const { return _hasPlan && _circle + 2 >= int(_plan.zoneCycles.size()); }

private:
    PlannedZoneReducing _plan;
    bool _hasPlan = false;
    std::string _refused;  // as the room has it, but nobody could use it
    StormState _state = StormState::WAITPLAYERS;
    int _circle = -1;

    void OnCreated() override;
    void OnRoomPropertiesChanged(const RelayProperties& changes) override;
    Routine StartingNewMatch();
    Routine WaitForStart();
    void TellWait();
    Routine WaitForPlan();
    Routine PlanWhenOthersDont();
    Routine BattleInProcess();
    bool LacksPlan() const;  // that anybody could play by
    void CreatePlan();
    void ReadPlan(const std::string& text);
    void Enter(StormState state, int64_t until);

    DESCRIBE(BattleRoyaleTimer, (Component), (State, CurrentCircle))
};
DESCRIBE_ENUM(BattleRoyaleTimer::StormState, (WAITPLAYERS, WAITFORSHOWSTORM, WAITREDUCE, REDUCE))
