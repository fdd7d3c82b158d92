#pragma once
#include "BaseMatchController.h"
#include "ConfigurationValues.h"
#include "Engine/Rooms/RelayNotices.h"

// Begins the battle of its scene: gives it the controller of the
// chosen mode. All others ask here who takes part and whether it runs.
class BattleController : public Component, public RelayNotices {
public:
    using Participant = BaseMatchController::Participant;

    static inline int MyId = -1;              // of this machine's player in the room
    static inline int ConnectingSeconds = 0;  // in which others may still join a running match
    BEGINS_ANEW(MyId, ConnectingSeconds)

    static int RespawnTimeDefault() { return ConfigurationValues::GetConfigInt("RespawnTimeDefault_"); }
    static int RespawnTimeVip() { return ConfigurationValues::GetConfigInt("RespawnTimeVip_"); }
    static int RespawnTimeTutorial() { return ConfigurationValues::GetConfigInt("RespawnTimeTutorial_"); }
    static int KillsDifferenceForEndMatch() { return ConfigurationValues::GetConfigInt("KillsDifferenceForEndMatch_"); }

    // None outside a match.
    static Ref<BaseMatchController> GetController() { return _instance ? _instance->_controller : nullptr; }
    static bool IsBattleActive() { return RunningMatch::IsOn(); }
    // Who takes part, after the end all who did. Sorted: the best first.
    static std::vector<Participant> GetPlayerList(bool sorting);

private:
    static inline Ref<BattleController> _instance;
    Ref<BaseMatchController> _controller;

    void OnFirstRun() override;
    void StartBattle();
    void OnPlayerJoined(const std::shared_ptr<RelayPlayer>& player) override;
    void OnPlayerLeft(const std::shared_ptr<RelayPlayer>& player) override;
    void OnRoomPropertiesChanged(const RelayProperties& changed) override;
    void OnPlayerPropertiesChanged(const std::shared_ptr<RelayPlayer>& player, const RelayProperties& changed) override;

    DESCRIBE(BattleController, (Component), (IsBattleActive))
};
