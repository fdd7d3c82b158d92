/*
 * Builds the model anew on each activation, below its own object, so what the last one made is
 * cleared first.
 */
#include "MapMiniature.h"

#include "BuiltMap.h"
#include "Engine/Drawing/Model.h"
#include "Engine/Models/ModelData.h"
#include "ObjectTrees.h"

static void Put(const std::string& model, const Pose& place, const Ref<SceneObject>& below) {
    // A name that has no model is passed over, and the rest of the map still appears.
    if (!ModelData::Find(model)) return;
    const Ref<SceneObject> made = SceneObject::Make("Small " + model, below);
    made->SetLocalPose(place);
    made->Add<Model>()->SetPath(model);
}

void MapMiniature::OnActivated() {
    ObjectTrees::DestroyAllChildren(Object());
    const UserMaps::Map map = UserMaps::Newest().value_or(UserMaps::Map());
    Put(BuiltMap::ModelOfTerrain(map.terrain, map.material), {}, Object());
    for (const auto& block : map.products) Put(block.Name(), BuiltMap::PoseOf(block), Object());
}
