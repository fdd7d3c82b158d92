#pragma once
#include <map>
#include <optional>
#include <string>

// How often somebody can have shot, as far as another game can tell. The pause after a shot is his, whatever he holds,
// and a magazine is full again only after its weapon's time for that, whatever he says. Shots that arrive together over
// a bad line count one after the other: no honest one is lost, and nobody hits more often than his weapon shoots.
class ShotPace {
public:
    struct Moment {
        double now, late;  // seconds; for so long this game has heard nobody
    };
    // In how many seconds he can have shot once more: 0 when he can by now. It counts. None: it would be too far ahead.
    // Of a shot that hits several times each hit is a share.
    std::optional<double> Next(const std::string& weapon, const Moment& moment, float share = 1);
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
