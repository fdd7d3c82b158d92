#pragma once
#include "Engine/Objects/SceneObject.h"
#include "Material.h"

struct ModelData;

// Draws a model or a map of the art at its object. Each named part is drawn where the object of that name below this
// one stands, or in its place when there is none.
class Model : public Component {
public:
    bool castsShadow = true, receivesShadow = true;
    Color tint = Color::White;  // multiplies its paint; a part of its alpha can be seen through
    float glow = 0;             // 0 to 1: shines by itself

    const std::string& Path() const { return _path; }
    void SetPath(const std::string& path);
    const ModelData* Data() const { return _data; }
    int TriangleCount() const;

    // Models of one path share their material, until they are given others.
    // The own one is a copy that nothing else wears, made at first access.
    const Material& SharedMaterial() const;
    const Material& OwnMaterial();
    void SetMaterial(const Material& material);

    // Where each part stands now, in the world.
    const std::vector<Pose>& PartPoses() const;
    // The object that a part goes with; none where it rests.
    Ref<SceneObject> JointOf(int part) const { return size_t(part) < _joints.size() ? _joints[size_t(part)] : nullptr; }

    static const std::vector<Model*>& All();  // active ones

private:
    std::string _path;
    const ModelData* _data = nullptr;
    Material _material;  // none: that of its path
    bool _ownsMaterial = false;
    std::vector<Ref<SceneObject>> _joints;  // of each part; none where it rests
    mutable std::vector<Pose> _poses;

    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;
    void FindJoints();

    DESCRIBE(Model, (Component),
        (castsShadow, receivesShadow, tint, glow, Path, SetPath, SharedMaterial, OwnMaterial, SetMaterial,
            TriangleCount),
        (_path, _material))
};
