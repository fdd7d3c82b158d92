#pragma once
#include "BaseMatchController.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Rooms/RelayNotices.h"
#include "Events.h"
#include "Life.h"
#include "PlayerTeam.h"

// A fight without clock, points or end: whoever dies comes back. The room stays in the list as long as somebody plays,
// whoever has opened it. As long as there are two, they have somebody to fight.
class FriendlyMatchController : public BaseMatchController, public RelayNotices {
private:
    MatchResult GetMatchResult() const override { return MatchResult::Leave; }
    bool Counts() const override { return false; }
    void StartMatch() override {
        BaseMatchController::StartMatch();
        ShowRoom();
    }
    // Nobody could die any more, and so nobody would change sides.
    void OnPlayerLeft(const std::shared_ptr<RelayPlayer>&) override {
        if (IsActive && !Life::Mine().isOver && PlayerTeam::HasNoFoe()) Events::BroadcastString("Replay");
    }
    void OnMasterChanged(const std::shared_ptr<RelayPlayer>&) override { ShowRoom(); }
    static void ShowRoom() {
        if (Relay::Room() && Relay::IsMaster()) Relay::SetRoomProperties({{"Invis", false}, {"isCreation", false}});
    }

    DESCRIBE(FriendlyMatchController, (BaseMatchController), ())
};
