/*
 * Ties a model's data to the objects of the scene. SetPath or OnCreated finds the data, then
 * FindJoints looks below the object for one that bears the name of each part. PartPoses follows
 * those joints anew at each call, so moving an object moves its part.
 */
#include "Model.h"

#include <algorithm>
#include <map>

#include "Engine/Models/ModelData.h"

static std::vector<Model*> active;
const std::vector<Model*>& Model::All() { return active; }

void Model::SetPath(const std::string& path) {
    const ModelData* data = ModelData::Find(path);
    if (!data && !path.empty()) throw BadValue("there is no model \"" + path + "\"");
    _path = path;
    _data = data;
    // Without an object there is nothing to search yet; OnCreated does it then.
    if (Object()) FindJoints();
}

int Model::TriangleCount() const { return _data ? int(_data->indices.size() / 3) : 0; }

void Model::OnCreated() {
    if (!_data) _data = ModelData::Find(_path);
    FindJoints();
}
void Model::OnActivated() { active.push_back(this); }
void Model::OnDeactivated() { std::erase(active, this); }

const Material& Model::SharedMaterial() const {
    static auto& ofPaths = *new std::map<const ModelData*, Material>;
    if (_material) return _material;
    // Models without data share the entry of the null key. Entries of a map stay in place, so the
    // reference returned remains valid as others are added.
    Material& material = ofPaths[_data];
    // "Maps/harbor" gives "harbor". Without a slash rfind gives npos, and npos + 1 is 0, which
    // keeps the whole path.
    if (!material) material = Material(Shading::Lit, _path.substr(_path.rfind('/') + 1));
    return material;
}
const Material& Model::OwnMaterial() {
    if (!_ownsMaterial) _material = SharedMaterial().Copy();
    _ownsMaterial = true;
    return _material;
}
void Model::SetMaterial(const Material& material) {
    _material = material;
    _ownsMaterial = false;
}

// One that is not yet among the joints: a map has many doors.
static Ref<SceneObject> FindBelow(
    const Ref<SceneObject>& object, const std::string& name, const std::vector<Ref<SceneObject>>& joints) {
    // Goes down into a child before it turns to the next one, so the order of the children decides
    // between equal names.
    for (const Ref<SceneObject>& child : object->Children()) {
        if (child->Name() == name && std::ranges::find(joints, child) == joints.end()) return child;
        if (const Ref<SceneObject> found = FindBelow(child, name, joints)) return found;
    }
    return {};
}

void Model::FindJoints() {
    _joints.assign(_data ? _data->parts.size() : 0, {});
    if (Object()->ChildCount() == 0) return;
    // Part 0 is the object itself and gets no joint. A parent has to come before its parts, or its
    // joint would not be found yet.
    for (size_t i = 1; i < _joints.size(); i++) {
        const Ref<SceneObject> above = _joints[size_t(_data->parts[i].parent)];
        _joints[i] = FindBelow(above ? above : Object(), _data->parts[i].name, _joints);
    }
}

const std::vector<Pose>& Model::PartPoses() const {
    // There is one pose even without data. The result is a buffer that the next call overwrites.
    _poses.resize(std::max<size_t>(1, _joints.size()));
    _poses[0] = Object()->WorldPose();
    for (size_t i = 1; i < _joints.size(); i++) {
        const ModelData::Part& part = _data->parts[i];
        // A part without a joint rests relative to its parent, whose pose must already be worked
        // out in this loop.
        _poses[i] = _joints[i] ? _joints[i]->WorldPose() : _poses[size_t(std::max(0, part.parent))] * part.rest;
        // A part that is switched off isn't seen.
        if (_joints[i] && !_joints[i]->IsActive() && Object()->IsActive()) _poses[i].scale = {};
    }
    return _poses;
}
