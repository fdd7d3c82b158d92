#pragma once

// When a character shoots. The pause after a shot is his, not the weapon's: whatever
// he takes into his hand meanwhile waits for its end too, and then a moment longer, as
// it has to come up first. So nobody shoots more often because he changes his weapon.
class Trigger {
public:
    bool isHeld = false;        // by his player; only Hold changes it
    bool isHeldForHim = false;  // automatic fire shoots

    // Whether his player presses fire, and whether he hears it: not during a pause, though it stays the same press.
    void Hold(bool isPressed, bool isHeard = true);

    void Draw();                       // he has something else in his hand
    bool IsFromBefore() const;         // he has held it since before that
    void WaitFor(float seconds);       // from now on, unless he waits longer already
    void WaitForNext(float fireRate);  // he has shot
    bool IsResting() const;            // after the last shot, of whichever weapon
    bool IsComingUp() const;           // the weapon in his hand
    bool MustWait() const;             // for one of both
    void Spend();                      // this press does nothing more
    bool IsPulled() const;             // by his player, or for him

private:
    double _rests = 0, _comes = 0;  // until then
    bool _isPressed = false;
    bool _isSpent = false, _isFromBefore = false;  // until it is let go
};
