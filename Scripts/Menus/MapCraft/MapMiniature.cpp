/*
 * Builds a small model of the player's saved map below its own object, anew at each activation.
 * The land is there even when no map is saved.
 */
#include "MapMiniature.h"

#include "Engine/Drawing/Model.h"
#include "ObjectTrees.h"

static void Put(const std::string& model, const Pose& place, const Ref<SceneObject>& below) {
    // Tested before the object is made, so an unknown model leaves no empty object behind.
    if (!ModelData::Find(model)) return;
    const Ref<SceneObject> made = SceneObject::Make("Small " + model, below);
    made->SetLocalPose(place);
    made->Add<Model>()->SetPath(model);
}

void MapMiniature::OnActivated() {
    ObjectTrees::DestroyAllChildren(Object());
    const UserMaps::Map* const saved = UserMaps::GetMapData(1);
    Put("map-land", {}, Object());
    if (!saved) return;
    for (const auto& block : saved->products)
        Put(block.Name(), {{block.pX, block.pY, block.pZ}, Quaternion::Euler(block.rX, block.rY, block.rZ), Vector3::One}, Object());
}
