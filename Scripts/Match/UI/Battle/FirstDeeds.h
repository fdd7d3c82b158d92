#pragma once
#include "Engine/Engine.h"

// Teaches a newcomer to craft and to build: what is for it blinks from when he could, until he has done it for the
// first time. Beside it stands what it is good for, of one thing at a time; of walls while he is under fire.
class FirstDeeds : public Component {
    Ref<SceneObject> _craft, _build, _craftHint, _buildHint;
    bool _isOver = false;  // for him: his place or victory stands where the hints would

    bool _isUnderFire = false;
    Routine _calming;

    void OnCreated() override;
    // What would have calmed him down has ended.
    void OnActivated() override {
        _isUnderFire = false;
        _buildHint->SetActive(false);
    }
    void End(int place, int seconds);
    void FeelFire(const Ref<SceneObject>& attacker);
    Routine CalmDown();
    void Learn(const char* deed);
    void Teach();

    DESCRIBE(FirstDeeds, (Component), (), (_craft, _build, _craftHint, _buildHint))
};
