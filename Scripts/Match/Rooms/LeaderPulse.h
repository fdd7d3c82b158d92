#pragma once
#include "Engine/Engine.h"

// Whether the leader of the player's squad is there. The leader's game says so every two seconds. When it has been silent for ten, as after a crash,
// the others may go into battle without him; as soon as he is heard he leads again. The squad stays as it is meanwhile.
class LeaderPulse : public Component {
public:
    static bool IsHeard() { return _isHeard; }

private:
    static inline bool _isHeard = true;
    BEGINS_ANEW(_isHeard)
    double _last = 0;  // when he was heard

    void OnCreated() override;
    void OnFrame() override;
    static Routine Beat();
    static void SetHeard(bool heard);

    DESCRIBE(LeaderPulse, (Component), ())
};
