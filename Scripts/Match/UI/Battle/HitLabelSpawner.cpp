/*
 * Collects the hits of a frame and shows them as numbers. AddSpawn shows a hit on the head at once
 * and adds the others up; OnAfterUpdates then makes one number of the sum, so eight pellets of 5
 * become a single 40.
 */
#include "HitLabelSpawner.h"

#include "Engine/Interface/Interface.h"
#include "Events.h"
#include "UIFollowTarget.h"

void HitLabelSpawner::OnCreated() { Events::onAddHitLabel.Add({this, &HitLabelSpawner::AddSpawn}); }
void HitLabelSpawner::OnDeactivated() {
    // Otherwise a sum left from before would appear on return.
    damage = 0;
    for (const Ref<SceneObject>& number : Object()->Children()) number->Destroy();
}

void HitLabelSpawner::AddSpawn(const Vector3& pos, float value, bool isHeadShot, bool hasArmor) {
    if (!IsActive()) return;
    // The last hit of the frame gives the common number its place and its armor color.
    targetPos = pos;
    labelHasArmor = hasArmor;
    if (isHeadShot) Spawn(value, true);
    else damage += value;
}
void HitLabelSpawner::OnAfterUpdates() {
    if (damage > 0) Spawn(std::exchange(damage, 0), false);
}

void HitLabelSpawner::Spawn(float value, bool isHeadShot) const {
    constexpr float above = 0.5f;  // meters
    const Ref<SceneObject> number = Copy("UITemplates/HitLabel", At(Object()));
    const Ref<Label> label = number->GetBelow<Label>();
    // Fractions are cut off, but a hit never reads 0: 12.9 gives 12 and 0.4 gives 1.
    label->SetText(std::to_string(std::max(1, int(value))));
    label->SetColor(isHeadShot ? headshotColor : labelHasArmor ? armorColor : noarmorColor);
    if (isHeadShot) label->SetRole("hit");
    number->Get<UIFollowTarget>()->targetVector = targetPos + Vector3::Up * above;
}
