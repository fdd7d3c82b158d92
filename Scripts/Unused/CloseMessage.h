#pragma once
#include "Engine/Engine.h"

// Hides a message when its button is clicked.
class CloseMessage : public Component {
public:
    Ref<SceneObject> goMessage;

    void Close() { goMessage->SetActive(false); }

private:
    DESCRIBE(CloseMessage, (Component), (goMessage, Close))
};
