/*
 * On creation takes its object's local pose, and the field of view of a camera on it, from the
 * map's data.
 */
#include "MapView.h"

#include "Engine/Models/ModelData.h"

void MapView::OnCreated() {
    const ModelData* data = ModelData::Find(map);
    if (!data) throw BadValue("there is no map \"" + map + "\"");
    Object()->SetLocalPose(data->surroundings.camera);
    if (const Ref<Camera> camera = Object()->Get<Camera>()) camera->SetFieldOfView(data->surroundings.fieldOfView);
}
