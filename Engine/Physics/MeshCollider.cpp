/*
 * Makes the faces of a model solid and finds the texture coordinate of a hit. Build() takes the
 * model's FaceShape, made at its first use and shared from then on, and puts either a scaled view
 * of it or a convex hull around it into a solid. Only the scaled view reports coordinates, by
 * taking the scale off the place and asking CoordinateAt().
 */
#include "MeshCollider.h"

#include "Baking/FaceBaker.h"
#include "Engine/Drawing/Model.h"
#include "World/FaceMesh.h"
#include "World/PhysicsWorld.h"

namespace {
    // Made once for each model; all its colliders share it.
    struct FaceShape {
        // Mesh and tree are made from the faces, and the shape from the mesh, so these members
        // have to stay in this order.
        const ModelData::Faces faces;
        FaceMesh mesh{faces};
        FaceTree tree{faces};
        btBvhTriangleMeshShape shape{&mesh, true, false};

        explicit FaceShape(const ModelData& model)
            : faces(model.faces.tree.empty() ? FaceBaker::Bake(model) : model.faces) {
            shape.setOptimizedBvh(&tree);
        }

        Vector2 CoordinateAt(const Vector3& place, int triangle) const {
            if (triangle < 0) return {};  // only rays know it
            const auto corner = [&](int i) -> const ModelData::Faces::Corner& {
                return faces.corners[faces.indices[size_t(triangle * 3 + i)]];
            };
            const Vector3 start = corner(0).place;
            const Vector3 along = corner(1).place - start;
            const Vector3 aside = corner(2).place - start;
            const Vector3 across = Vector3::Cross(along, aside);
            // The square of twice the triangle's area; at 0 there is no plane to measure in.
            // Below, b and c are the shares of corners 1 and 2: at corner 1, b is 1 and c is 0.
            const float area = across.SquaredLength();
            if (area <= 0) return {};
            const float b = Vector3::Dot(Vector3::Cross(place - start, aside), across) / area;
            const float c = Vector3::Dot(Vector3::Cross(along, place - start), across) / area;
            // Stored in steps of 1/2048: 1024 means 0.5.
            const auto uv = [&](int i) { return Vector2{float(corner(i).uv[0]), float(corner(i).uv[1])} / 2048; };
            return uv(0) * (1 - b - c) + uv(1) * b + uv(2) * c;
        }
    };

    // None where there is nothing to touch.
    FaceShape* ShapeOf(const ModelData& model) {
        // Not freed while the program runs, since solids hold bare pointers to these shapes.
        // Models without faces are remembered too.
        static auto& known = *new std::map<const ModelData*, std::unique_ptr<FaceShape>>;
        std::unique_ptr<FaceShape>& shape = known[&model];
        if (!shape) shape = std::make_unique<FaceShape>(model);
        return shape->faces.indices.empty() ? nullptr : shape.get();
    }
}

void MeshCollider::SetPath(const std::string& path) {
    if (!path.empty() && !ModelData::Find(path)) throw BadValue("there is no model \"" + path + "\"");
    _path = path;
    Rebuild();
}
void MeshCollider::SetConvex(bool convex) {
    _convex = convex;
    Rebuild();
}

void MeshCollider::Build() {
    const Ref<Model> model = Object()->Get<Model>();
    const ModelData* const data = ModelData::Find(_path.empty() && model ? model->Path() : _path);
    if (!data) return;
    FaceShape* const faces = ShapeOf(*data);
    if (!faces) return;

    const Vector3 scale = Object()->Scale();
    if (_convex) {
        btConvexTriangleMeshShape all(&faces->mesh);
        btShapeHull hull(&all);
        hull.buildHull(0);
        // The shape copies the points, so the hull may go at the end of the block.
        auto shape = std::make_unique<btConvexHullShape>(&hull.getVertexPointer()->x(), hull.numVertices());
        shape->setLocalScaling(ToLibrary(scale));
        shape->setMargin(0.01f);
        return Add(std::make_unique<Solid>(std::move(shape), Object()));
    }
    auto shape = std::make_unique<btScaledBvhTriangleMeshShape>(&faces->shape, ToLibrary(scale));
    auto solid = std::make_unique<Solid>(std::move(shape), Object());
    solid->coordinateAt = [faces, scale](const Vector3& place, int triangle) {
        return faces->CoordinateAt({place.x / scale.x, place.y / scale.y, place.z / scale.z}, triangle);
    };
    Add(std::move(solid));
}

// Faces have no inside.
bool MeshCollider::ContainsLocal(const Vector3&) const { return false; }
