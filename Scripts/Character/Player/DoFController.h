#pragma once
#include "Engine/Drawing/PostEffects.h"
#include "Engine/Engine.h"

class PlayerManager_2;

// Keeps what the camera beside it looks at sharp, and blurs what
// is nearer or farther. The quality decides whether it may.
class DoFController : public Component {
public:
    // That of the killer looks on while its player is dead.
    enum class TypeCamera { PlayerCamera, KillerCamera, TrainingBedCamera };

    float FocalLength = 50;  // the longer, the more is blurred
    bool enabledDof = true;

private:
    TypeCamera typeCamera = TypeCamera::PlayerCamera;
    Ref<PlayerManager_2> playerManager;

    void OnFrame() override;
    float Focus() const;

    DESCRIBE(DoFController, (Component), (FocalLength, enabledDof), (typeCamera, playerManager))
};
DESCRIBE_ENUM(DoFController::TypeCamera, (PlayerCamera, KillerCamera, TrainingBedCamera))
