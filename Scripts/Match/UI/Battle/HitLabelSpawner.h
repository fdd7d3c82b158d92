#pragma once
#include "Engine/Engine.h"

// Shows what the player's hits have done, as numbers over whom he hit: one for each hit on a head, one for all others
// of a moment, such as the pellets of a shotgun.
class HitLabelSpawner : public Component {
public:
    void AddSpawn(const Vector3& pos, float damage, bool isHeadShot, bool hasArmor);

private:
    Color noarmorColor = Color::White, headshotColor{1, 0.82f, 0.04f, 1}, armorColor{0, 0.7f, 1, 1};
    float damage = 0;  // of this frame
    Vector3 targetPos;
    bool labelHasArmor = false;

    void OnCreated() override;
    void OnDeactivated() override;  // behind a scene of the story nothing is told, nor afterwards
    void OnAfterUpdates() override;
    void Spawn(float value, bool isHeadShot) const;

    DESCRIBE(HitLabelSpawner, (Component), (), (noarmorColor, headshotColor, armorColor))
};

// A number that grows to its size.
class HitLabel : public Component {
    float scaleVal = 0.01f, scaleSpeed = 5;

    void OnCreated() override { Grow(0); }
    void OnFrame() override {
        if (scaleVal < 1) Grow(scaleSpeed * Time::Delta());
    }
    void Grow(float step) {
        scaleVal = std::min(scaleVal + step, 1.f);
        Object()->SetLocalScale(Vector3::One * scaleVal);
    }

    DESCRIBE(HitLabel, (Component), (), (scaleVal, scaleSpeed))
};
