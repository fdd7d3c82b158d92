#pragma once
#include "CameraRotate.h"
#include "Engine/Engine.h"
#include "Engine/Interface/TouchNotices.h"

// Fires for as long as a finger is on it. A second one is there while weapons also fire by themselves.
class FireButton : public Component, public TouchNotices, public PressedWhileAiming {
public:
    enum class TypeFireIcon { Bullet, Melee, Build };  // the icon that stands for each has its name

    static void SetAltStatus(bool armed);  // for the second one: whether the player has a weapon to fire
    static int Fingers();                  // on both
    static bool IsHeld() { return Fingers() > 0; }

private:
    static inline Ref<FireButton> instance, altInstance;
    Ref<SceneObject> icons;
    bool isAltFire = false, _isArmed = true;
    int _fingers = 0;

    void OnCreated() override;
    void OnFirstRun() override;
    void OnPress(bool pressed) override { _fingers += pressed ? 1 : -1; }
    void Show();  // the second one
    void SwitchFireIcon(const std::string& weapon);

    DESCRIBE(FireButton, (Component), (), (icons, isAltFire))
};
DESCRIBE_ENUM(FireButton::TypeFireIcon, (Bullet, Melee, Build))
