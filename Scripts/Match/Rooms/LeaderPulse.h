#pragma once
#include "Engine/Engine.h"
#include "MessageData.h"

// Whether the leader of the player's squad is there, whoever leads it: so what is noted here doesn't stand with that
// player (Acquaintance). His game says so now and then. When it has been silent for a while, as after a crash, the
// others may go into battle without him; as soon as he is heard he leads again. The squad stays as it is meanwhile.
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
    void OnPulse(const std::string& sender, const GlobalChat::MessageData& data);
    static Routine Beat();
    Routine TellOfSilence();
    void SetHeard(bool heard);

    DESCRIBE(LeaderPulse, (Component), ())
};
