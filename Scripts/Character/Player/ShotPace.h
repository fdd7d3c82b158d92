#pragma once
#include <map>
#include <string>

// How often somebody can have shot, as far as another game can tell. The pause after a shot is his, whatever he holds, and a magazine counts as
// full again only after the time that its weapon takes for that, whatever he says. Over a bad line several shots arrive together, so for a moment
// he may be ahead of both.
class ShotPace {
public:
    struct Moment {
        double now, late;  // seconds; so much later than others may his news come
    };
    // Whether he can have shot once more; if so, it counts. Of a shot that hits several times each hit is a share.
    bool Allow(const std::string& weapon, const Moment& moment, float share = 1);
    static float ShareOfHit(const std::string& weapon);
    void SawKill(const std::string& weapon, const Moment& moment);  // which loads some weapons
    void Refill() { _magazines.clear(); }                           // as for another life

private:
    struct Magazine {
        float fired = 0;         // rounds
        double rested = 0;       // when the last of them was over
        double isFullUntil = 0;  // whatever he fires
    };
    double _rested = 0;
    std::map<std::string, Magazine> _magazines;
};
