#pragma once
#include "CameraRotate.h"
#include "Engine/Engine.h"

// Where the player looks: turned by mouse or finger, slower through a scope, not at all while a menu is open.
class CameraController : public Component {
public:
    static constexpr float MIN_X = -80, MAX_X = 80;
    static inline Ref<CameraController> instance;
    static inline bool canControl = true;
    static inline float aimCoef = 1;  // the scope's factor
    // Such a scope hides the weapon and all around; open sights, which bring less near, hide nothing.
    static bool IsInTube() { return aimCoef >= 2; }
    BEGINS_ANEW(canControl, aimCoef)

    Vector3 currentViewRotation;  // pitch, down is positive, and yaw
    Quaternion View() const { return Quaternion::Euler(currentViewRotation); }
    void SetRotation(const Vector3& degrees);

private:
    std::unique_ptr<CameraRotate> componentRotate;
    float _ownPitch = 0;  // where he looked before he was helped to aim
    Vector3 _stroke;      // degrees that he has turned in the last moments

    void OnCreated() override;
    void OnFrame() override;
    void OnPhysicsStep() override;
    void Remember(const Vector3& turn);
    bool WeaponPass() const;

    DESCRIBE(CameraController, (Component), (currentViewRotation, SetRotation))
};
