/*
 * Compares the current level with workQuality, each time the object is activated and whenever the
 * level changes, and passes the answer to the branch for its type. Camera effects are looked up on
 * the same object, and without them those branches do nothing. The light branch also changes the
 * scene's ambient color, which all objects there share.
 */
#include "SetupSceneObjectQualityEffects.h"

#include "Engine/Drawing/Light.h"
#include "Engine/Drawing/PostEffects.h"
#include "Engine/Drawing/Surroundings.h"

void SetupSceneObjectQualityEffects::Apply() {
    // An inactive object misses the change, but OnActivated applies the level once it is back.
    if (!IsActive()) return;
    const bool isOn = QualityEffectsController::currentQualityLevel >= workQuality;
    const Ref<PostEffects> effects = Object()->Get<PostEffects>();
    switch (type) {
        case Type::ActivateSceneObject:
            if (!isOn) Object()->SetActive(false);
            break;
        case Type::LightShadows:
            SetupLight(isOn);
            break;
        case Type::DoF:
            if (effects) SetupDOF(*effects, isOn);
            break;
        case Type::Bloom:
            if (effects) effects->bloomEnabled = isOn;
            break;
        case Type::OnlyShadows:
            if (const Ref<Light> light = Object()->Get<Light>(); light && !isOn) light->shadows = false;
            break;
    }
}

// Whoever focuses the camera goes on doing so, seen or not.
void SetupSceneObjectQualityEffects::SetupDOF(PostEffects& effects, bool isOn) {
    effects.depthOfFieldControlled = true;
    if (isOn) return;
    effects.depthOfFieldEnabled = false;
    effects.Apply();
    effects.depthOfFieldControlled = false;
}

// Where a light casts shadows, less light comes from everywhere.
void SetupSceneObjectQualityEffects::SetupLight(bool isOn) {
    const Ref<Surroundings> scene = Surroundings::Active();
    if (isOn) {
        // With workQuality Medium, the level Medium gives High detail and Hight gives VeryHigh.
        const bool isLeast = QualityEffectsController::currentQualityLevel == workQuality;
        if (const Ref<Light> light = Object()->Get<Light>())
            light->shadowDetail = isLeast ? ShadowDetail::High : ShadowDetail::VeryHigh;
        if (!scene) return;
        // Kept only once, while its alpha is still 0. Otherwise a second call would halve what is
        // already halved: 0.8, 0.4, 0.2.
        if (_ambient.a == 0) _ambient = scene->AmbientColor();
        scene->SetAmbientColor((_ambient * 0.5f).WithAlpha(1));
        return;
    }
    // Alpha 0 means that this light has darkened nothing, so there is nothing to give back.
    if (scene && _ambient.a > 0) scene->SetAmbientColor(_ambient);
    Object()->SetActive(false);
}
