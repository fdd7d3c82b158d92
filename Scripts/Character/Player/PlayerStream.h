#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/Streamed.h"

class CameraController;
class Motor;
class PlayerManager_2;

// How a character is at one moment, as others hear it: small, because they do so 15 times a second.
struct PlayerState {
    Vector3 position;
    float yaw = 0, pitch = 0;  // where he looks, in degrees
    Vector2 heading;           // where he goes in the world, 1 long or zero
    float speed = 0;           // meters a second, over the ground
    std::string effects;       // that work on him, see DamageEffectsController
    bool isShoot = false, isNoAmmo = false, isGrounded = false, isSafe = false;
    uint8_t shots = 0;  // so far; after 255 they begin anew
};
void Write(PacketWriter& to, const PlayerState& state);
void Read(PacketReader& from, PlayerState& state);

// Tells the others how this machine's character is. Those of others glide after what is told of them: nobody sees a
// packet that comes late, and hardly one that is lost.
class PlayerStream : public Component, public Streamed {
public:
    void CorrectPosition(const Vector3& position, const Vector3& eulerAngles);  // at once, as its owner says
    void Death(int killer, const std::string& weapon, const Vector3& push);     // so he will say nothing for a while
    const PlayerState& Told() const { return _told; }
    double HeardAt() const { return _heardAt; }
    // For how long nobody has heard him, until a moment ago: 0 but for a gap in the network, his or this player's.
    double Silence() const;
    void Hear();  // has said something else: whoever only leaves out where he is has no gap

    // Each shot is counted. Whether he shoots at the moment of a packet would leave out some, and double others.
    void TellShot() { _shots++; }
    bool TakeShot();  // whether one of those that were told is still to be seen and heard here
    void ForgetShots() { _due = 0; }

private:
    Ref<PlayerManager_2> _player;
    Ref<Motor> _motor;
    Ref<CameraController> _look;
    PlayerState _told;
    uint8_t _shots = 0;             // of this machine's character
    int _due = 0;                   // shots of somebody else's
    bool _wasDead = false;          // when he was told last, or since then
    double _toldAt = 0;             // when it was so, by the clock of the rooms; 0 before the first time
    float _rise = 0;                // meters a second, upward
    Vector3 _before;                // where he looked when he was told
    float _passed = 0, _pause = 1;  // seconds since then, and between the last two times
    double _heardAt = 0;            // by this game's time
    double _silence = 0;            // before that, when it was long
    double _backAt = 0;             // and when it was over
    double _returnsAt = 0;          // to life, at the soonest

    void OnCreated() override;
    void OnAfterUpdates() override;
    void WriteState(PacketWriter& to) override;
    void ReadState(PacketReader& from, double sentAt) override;
    void EndSilence();
    void Glide();
    void Turn();

    DESCRIBE(PlayerStream, (Component), (CorrectPosition, Death), (_player, _motor, _look))
};
