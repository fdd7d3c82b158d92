#pragma once

// Gives this machine's player what somebody of a level usually has: experience, a skin, something to fall with, and
// blueprints. For partners, and for testers who don't want to earn it: `--set Level=12 --set Coins=2000`.
class Career {
public:
    static void Begin();           // as the setting says
    static void Reach(int level);  // whoever is there already stays as he is
};
