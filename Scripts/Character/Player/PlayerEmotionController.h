#pragma once
#include "Engine/Engine.h"

class PlayerManager_2;

// Lets a character make a gesture, which all see. Meanwhile his weapon
// is away, he stands still, and the player sees him from outside.
class PlayerEmotionController : public Component {
public:
    static inline HandlerList<> onEmotionStart, onEmotionEnd;  // of this machine's player

    void StartAnimation(const std::string& emotion);  // the key of one
    void End();                                       // before it is over; he gets no weapon by that

private:
    Ref<PlayerManager_2> playerManager;
    Routine _gesture;
    bool _wasInside = false;   // saw through his own eyes before
    Ref<SceneObject> _effect;  // some gestures have one

    void OnCreated() override;
    Routine Gesture(std::string clip, std::string effect);
    void EndGesture();
    void TakeWeaponBack() const;

    DESCRIBE(PlayerEmotionController, (Component), (StartAnimation), (playerManager))
};
