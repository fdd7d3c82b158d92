#pragma once
#include "Engine/Objects/SceneObject.h"
#include "Engine/Sound/Sound.h"
#include "TouchNotices.h"

// What is heard when its object is clicked.
class ClickSound : public Component, public TouchNotices {
public:
    const Sound* clip = nullptr;

private:
    void OnClick() override;

    DESCRIBE(ClickSound, (Component), (clip))
};
