#pragma once
#include "Engine/Engine.h"

// Whether the leader of the player's squad is there. The leader's game says so every two
// seconds. When it has been silent for ten, as after a crash, the others may go into battle
// without him; as soon as he is heard he leads again. The squad stays as it is meanwhile.
class LeaderPulse : public Component {
public:
    static bool IsHeard() { return _isHeard; }

private:
    static inline bool _isHeard = true;
    BEGINS_ANEW(_isHeard)
    double _last = 0;        // when he was heard
    double _returned = 0;    // when what this game had said came back last
    bool _isMissed = false;  // the player knows that he isn't there

    void OnCreated() override;
    void OnFrame() override;
    static Routine Beat();
    Routine TellOfSilence();
    void SetHeard(bool heard);

    DESCRIBE(LeaderPulse, (Component), ())
};
