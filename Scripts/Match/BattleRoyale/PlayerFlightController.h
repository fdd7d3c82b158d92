#pragma once
#include "Engine/Engine.h"

class FallingPlayer;
class PlayerManager_2;

// How this machine's player comes to the ground: he rides the carrier,
// jumps or is pushed out, falls freely or under his parachute, and lands.
class PlayerFlightController : public Component {
public:
    static inline Ref<PlayerFlightController> instance;  // of a battle royale
    static inline HandlerList<> onLanding;
    // Whether the player's hands are free to do something, and whether they may hold a weapon.
    static inline HandlerList<bool, bool> onHands;

    bool MayJump() const;  // there is something that Jump does now
    void Jump();           // out of the carrier; in the air it opens the parachute, or lets go of it
    float Reach() const;   // meters forward that he gets before he lands

private:
    Ref<PlayerManager_2> _player;  // from the take-off to the landing
    Ref<FallingPlayer> _shown;
    float _height = 0;               // above the ground
    float _sinceJump = 0;            // seconds
    float _dive = 0;                 // how steeply he looks down: 0.5 to 1
    Vector3 _seen;                   // his view in the frame before
    bool _levels = false;            // it turns by itself
    float _lowest = 0, _stands = 0;  // how deep he has come, and for how many seconds no deeper

    void OnCreated() override;
    void OnFrame() override;
    void OnDeactivated() override;
    void Board();
    void Ride();
    void WatchIsland();
    void LeaveCarrier();
    void Fall();
    void Open(bool open);
    void Steer();
    bool GlidesOutToSea() const;
    void Look() const;
    void LevelView();
    bool HasLanded();
    void Land();
    void Die();
    Ref<PlayerManager_2> LeaveAir();

    DESCRIBE(PlayerFlightController, (Component), (MayJump, Jump))
};
