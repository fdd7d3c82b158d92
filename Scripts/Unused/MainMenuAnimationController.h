#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Tween.h"

// For clips of whole scenes: their events shake the camera, let a ray flash and a gun go off.
class MainMenuAnimationController : public Component {
public:
    // Nods by so many degrees, less and less.
    void ShakeCamera(float shakeAmount) {
        const Ref<ShakeTween> shake = cameraParent->GetOrAdd<ShakeTween>();
        shake->strength = {shakeAmount, 0, 0};
        shake->duration = shakeTime;
        shake->Reset();
        shake->SetEnabled(true);
    }
    void StartLaserFlash() { Restart(*laserFlash); }
    void ShootShotgun() { Restart(*shootParticles); }

private:
    Ref<SceneObject> cameraParent;
    float shakeTime = 0.3f;  // seconds
    Ref<Particles> laserFlash, shootParticles;

    void OnCreated() override {
        laserFlash->Stop();
        shootParticles->Stop();
    }
    static void Restart(Particles& effect) {
        effect.Clear();
        effect.Play();
    }

    DESCRIBE(MainMenuAnimationController, (Component), (ShakeCamera, StartLaserFlash, ShootShotgun),
        (cameraParent, shakeTime, laserFlash, shootParticles))
};
