/*
 * Reads the map's outline once, on creation, and stands a box collider along each edge from one
 * corner to the next.
 */
#include "BattleGround.h"

#include "Engine/Models/ModelData.h"

void BattleGround::OnCreated() {
    constexpr int unseenByCasts = 2;  // layer
    constexpr float height = 200, thickness = 1;
    const ModelData* const map = Object()->Get<::Model>()->Data();
    // The bounds hold x and z in turn, so 8 numbers make 4 corners; without map data the loop
    // builds nothing.
    const size_t corners = map ? map->bounds.size() / 2 : 0;
    const auto corner = [&](size_t i) {
        // The remainder closes the outline: of 4 corners, corner(4) is corner(0) again.
        return Vector3{map->bounds[i % corners * 2], 0, map->bounds[i % corners * 2 + 1]};
    };
    for (size_t i = 0; i < corners; i++) {
        const Vector3 way = corner(i + 1) - corner(i);
        const Ref<SceneObject> wall = SceneObject::Make("Bounds", Object());
        wall->SetLayer(unseenByCasts);
        wall->SetLocalPosition(corner(i) + way / 2);
        wall->SetLocalRotation(Quaternion::Look(way));
        wall->Add<BoxCollider>()->SetSize({thickness, height, way.Length() + thickness});
    }
}
