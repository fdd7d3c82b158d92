#pragma once
#include "Engine/Engine.h"
#include "QualityEffectsController.h"

class PostEffects;

// Turns off what is costly about its object where the machine is asked to draw less than `workQuality`.
// Objects and shadows that are gone stay so until their scene is
// loaded again; what the camera does follows the level both ways.
class SetupSceneObjectQualityEffects : public Component {
public:
    enum class Type { ActivateSceneObject, LightShadows, DoF, Bloom, OnlyShadows };

    Type type = Type::ActivateSceneObject;
    QualityLevel workQuality = QualityLevel::Medium;

private:
    Color _ambient = Color::Clear;  // of the scene before a light with shadows darkened it

    void OnCreated() override { QualityEffectsController::onLevel.Add({this, &SetupSceneObjectQualityEffects::Apply}); }
    void OnActivated() override { Apply(); }
    void Apply();
    void SetupLight(bool isOn);
    static void SetupDOF(PostEffects& effects, bool isOn);

    DESCRIBE(SetupSceneObjectQualityEffects, (Component), (type, workQuality))
};
DESCRIBE_ENUM(SetupSceneObjectQualityEffects::Type, (ActivateSceneObject, LightShadows, DoF, Bloom, OnlyShadows))
