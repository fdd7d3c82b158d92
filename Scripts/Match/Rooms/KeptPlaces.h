#pragma once
#include "Engine/Engine.h"

// Keeps the places of those in the squad who aren't heard, as their network is gone or their game was killed: as soon
// as they are back all have each other again, and nobody is asked. The player reads once that somebody is gone, and
// that he is back. When his own line is lost he waits as long for all others.
class KeptPlaces : public Component {
public:
    static bool IsLongGone(const std::string& member);  // so that nobody else needs to wait for him, too

private:
    static inline double _cutOff = -1000;  // when the player's own line was last lost
    BEGINS_ANEW(_cutOff)

    void OnCreated() override;
    static void TellThatHeIsCutOff();
    static Routine Watch();
    static void LookFor(const std::string& member);
    static void Tell(const std::string& member);

    DESCRIBE(KeptPlaces, (Component), ())
};
