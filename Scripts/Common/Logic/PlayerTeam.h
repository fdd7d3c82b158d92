#pragma once
#include "Engine/Time/RunState.h"

// The side on which this machine's player fights: the first one, unless he chooses on his way into a room
// (RoomEntrance). Where nothing can be won or lost, people come and go, and whoever begins a new life goes where he is
// missed.
class PlayerTeam {
public:
    static inline int Mine = 1;  // or 2
    BEGINS_ANEW(Mine)

    static void EvenOut();     // before he gets his place
    static void ChangeTeam();  // to the other one
    static bool HasNoFoe();    // all who are left are mates; of them he came last, so it is he who changes

private:
    static int CountMates();
    static int CountFoes();
};
