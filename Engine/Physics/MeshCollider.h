#pragma once
#include "Collider.h"

// All faces of a model, as they are drawn; for whatever boxes would not fit. Hits tell the texture coordinate there.
// A body that moves by itself needs a convex one: the smallest hull around the model.
class MeshCollider final : public Collider {
public:
    const std::string& Path() const { return _path; }
    void SetPath(const std::string& path);  // empty: that of the Model beside it
    bool IsConvex() const { return _convex; }
    void SetConvex(bool convex);

private:
    void Build() override;
    bool ContainsLocal(const Vector3& place) const override;

    std::string _path;
    bool _convex = false;

    DESCRIBE(MeshCollider, (Collider), (Path, SetPath, IsConvex, SetConvex), (_path, _convex))
};
