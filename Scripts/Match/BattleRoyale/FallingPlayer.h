#pragma once
#include "Engine/Engine.h"

class Parashute;
class PlayerManager_2;
class TrailPlayer;

// How a player comes down, as everybody sees it: with the trail and the parachute that he has chosen. It hangs on his
// character from the jump to the landing.
class FallingPlayer : public Component {
public:
    static Ref<FallingPlayer> Begin();  // of this machine's player
    void Open(bool open);               // his parachute; without it he falls freely
    void End();                         // he has landed, or died

private:
    Ref<PlayerManager_2> _player;
    Ref<Parashute> _parashute;
    Ref<TrailPlayer> _trail;
    Ref<SceneObject> _wind;  // round the eyes of this machine's player
    std::string _flier, _trailId;
    bool _isOpen = false;
    float _yaw = 0, _lean = 0;  // degrees

    void OnFirstRun() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Show();
    void Clear();

    DESCRIBE(FallingPlayer, (Component), (Open))
};
