#pragma once
#include "Engine/Engine.h"

// The player's character in the garage: it stands there in his suit and shows itself.
class GarageCharacter : public Component {
private:
    Ref<SceneObject> _suit;

    void OnCreated() override;
    void SetUpCurrentSuit();

    DESCRIBE(GarageCharacter, (Component), (), (_suit))
};
