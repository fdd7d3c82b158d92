/*
 * Looks for solid things between two places, with a ray through the layers Default and Terrain.
 */
#include "Walls.h"

#include "DamageGetter.h"

LayerMask Walls::Layers() {
    static const LayerMask layers = Value("Default Terrain").As<LayerMask>();
    return layers;
}
std::optional<Hit> Walls::Between(const Vector3& from, const Vector3& to) {
    const Vector3 way = to - from;
    for (const Hit& hit : Physics::RayAll(from, way.Normalized(), way.Length(), Layers())) {
        const Ref<DamageGetter> getter = hit.object->Get<DamageGetter>();
        // Triggers, things with a rigid body and parts of enemies are skipped, and the search goes
        // on behind them.
        if (!hit.collider->IsTrigger() && !hit.collider->Body() && !(getter && getter->IsEnemy())) return hit;
    }
    return {};
}
bool Walls::Cover(const DamageGetter& somebody, const Vector3& place, const Vector3& from) {
    return somebody.IsEnemy() && Between(place, from);
}
