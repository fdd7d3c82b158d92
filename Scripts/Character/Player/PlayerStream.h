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
    bool isShoot = false, isNoAmmo = false, isGrounded = false;
};
void Write(PacketWriter& to, const PlayerState& state);
void Read(PacketReader& from, PlayerState& state);

// Tells the others how this machine's character is. Those of others glide after what is told of them: nobody sees a packet that comes late,
// and hardly one that is lost.
class PlayerStream : public Component, public Streamed {
public:
    void CorrectPosition(const Vector3& position, const Vector3& eulerAngles);  // at once, as its owner says
    const PlayerState& Told() const { return _told; }

private:
    Ref<PlayerManager_2> _player;
    Ref<Motor> _motor;
    Ref<CameraController> _look;
    PlayerState _told;
    double _toldAt = 0;             // when it was so, by the clock of the rooms; 0 before the first time
    float _rise = 0;                // meters a second, upward
    Vector3 _before;                // how he looked when he was told
    float _passed = 0, _pause = 1;  // seconds since then, and between the last two times

    void OnCreated() override { _told.position = Object()->Position(); }
    void OnAfterUpdates() override;
    void WriteState(PacketWriter& to) override;
    void ReadState(PacketReader& from, double sentAt) override;
    void Glide();
    void Turn();

    DESCRIBE(PlayerStream, (Component), (CorrectPosition), (_player, _motor, _look))
};
