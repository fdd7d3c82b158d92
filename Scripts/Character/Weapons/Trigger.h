#pragma once

// When a character shoots. The pause after a shot is his, not the weapon's: whatever
// he takes into his hand meanwhile waits for its end too, and then a moment longer, as
// it has to come up first. So nobody shoots more often because he changes his weapon.
class Trigger {
public:
    bool isHeld = false;        // by his player
    bool isHeldForHim = false;  // automatic fire shoots

    void Draw();                       // he has something else in his hand
    bool IsFromBefore();               // he has held it since before that
    void WaitFor(float seconds);       // from now on, unless he waits longer already
    void WaitForNext(float fireRate);  // he has shot
    bool IsResting() const;            // after the last shot, of whichever weapon
    bool MustWait() const;             // for that, or for the weapon in his hand
    void Spend() { _isSpent = true; }  // this press does nothing more: what he threw takes it along
    bool IsPulled();                   // by his player, or for him

private:
    double _rests = 0, _comes = 0;  // until then
    bool _isSpent = false;          // it has to be let go first
    bool _isFromBefore = false;
};
