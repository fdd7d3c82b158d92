#pragma once
#include "Engine/Engine.h"

// What comes by itself in the garage, one after the other: news of his account and others, a new level, gems that were earned outside of the
// game. And where nothing is open, the back key asks whether the player wants to leave.
class GarageWindows : public Component {
public:
    // In this run. Before his first match he has seen enough by then: whatever only invites him waits until he comes home from one.
    static bool IsHomeFromMatch();

private:
    void OnActivated() override {
        Start(TellOfAccount());
        Start(OpenWaiting());
    }
    void OnFrame() override;
    static Routine TellOfAccount();
    static Routine OpenWaiting();

    DESCRIBE(GarageWindows, (Component), ())
};
