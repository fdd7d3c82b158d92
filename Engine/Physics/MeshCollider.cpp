#include "MeshCollider.h"

#include <array>

#include "Engine/Drawing/Model.h"
#include "ModelShape.h"
#include "World/PhysicsWorld.h"

namespace {
    // Built once for each model; all its colliders share them.
    struct Faces {
        using Coordinate = std::array<uint16_t, 2>;  // as the model has it
        btTriangleMesh triangles{true, false};
        std::vector<Coordinate> coordinates;  // three for each triangle
        std::unique_ptr<btBvhTriangleMeshShape> shape;

        explicit Faces(const ModelData& model) {
            const std::vector<Pose> parts = ModelShape::PartsAt(model, {});
            // One walks through plants and glints.
            const auto isSolid = [](const ModelData::Batch& batch) { return batch.from == 0 && batch.kind == ModelData::Kind::Solid; };
            size_t corners = 0;
            for (const ModelData::Batch& batch : model.batches)
                if (isSolid(batch)) corners += batch.indices;
            coordinates.reserve(corners);  // a map has a million: growing step by step would take twice the memory
            triangles.preallocateIndices(int(corners));
            triangles.preallocateVertices(int(corners) * 3);  // it counts numbers
            for (const ModelData::Batch& batch : model.batches)
                if (isSolid(batch))
                    for (uint32_t i = 0; i < batch.indices; i += 3) Add(model, batch, parts, &model.indices[batch.firstIndex + i]);
            if (!coordinates.empty()) shape = std::make_unique<btBvhTriangleMeshShape>(&triangles, true);
        }

        void Add(const ModelData& model, const ModelData::Batch& batch, const std::vector<Pose>& parts, const uint32_t* indices) {
            Vector3 places[3], outward;
            Coordinate uv[3];
            for (int i = 0; i < 3; i++) {
                const ModelVertex& vertex = model.vertices[indices[i]];
                const Pose& part = parts[size_t(batch.firstPart + vertex.part)];
                places[i] = part.Point(batch.origin + Vector3{float(vertex.place[0]), float(vertex.place[1]), float(vertex.place[2])} * batch.unit);
                outward += part.rotation * Vector3{float(vertex.normal[0]), float(vertex.normal[1]), float(vertex.normal[2])};
                uv[i] = {vertex.uv[0], vertex.uv[1]};
            }
            // Rays from behind pass: the library tells by the order of the corners.
            if (Vector3::Dot(Vector3::Cross(places[1] - places[0], places[2] - places[0]), outward) < 0) {
                std::swap(places[1], places[2]);
                std::swap(uv[1], uv[2]);
            }
            triangles.addTriangle(ToLibrary(places[0]), ToLibrary(places[1]), ToLibrary(places[2]));
            coordinates.insert(coordinates.end(), uv, uv + 3);
        }

        Vector2 CoordinateAt(const Vector3& place, int triangle) const {
            if (triangle < 0) return {};  // only rays know it
            const auto corner = [&](int i) { return reinterpret_cast<const Vector3*>(triangles.getIndexedMeshArray()[0].m_vertexBase)[triangle * 3 + i]; };
            const Vector3 start = corner(0), along = corner(1) - start, aside = corner(2) - start, across = Vector3::Cross(along, aside);
            const float area = across.SquaredLength();
            if (area <= 0) return {};
            const float b = Vector3::Dot(Vector3::Cross(place - start, aside), across) / area, c = Vector3::Dot(Vector3::Cross(along, place - start), across) / area;
            const auto uv = [&](int i) {
                const Coordinate& there = coordinates[size_t(triangle * 3 + i)];
                return Vector2{float(there[0]), float(there[1])} / 2048;
            };
            return uv(0) * (1 - b - c) + uv(1) * b + uv(2) * c;
        }
    };

    const Faces& FacesOf(const ModelData& model) {
        static auto& known = *new std::map<const ModelData*, std::unique_ptr<Faces>>;
        std::unique_ptr<Faces>& faces = known[&model];
        if (!faces) faces = std::make_unique<Faces>(model);
        return *faces;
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
    const Faces& faces = FacesOf(*data);
    if (!faces.shape) return;

    const Vector3 scale = Object()->Scale();
    if (_convex) {
        btConvexTriangleMeshShape all(const_cast<btTriangleMesh*>(&faces.triangles));
        btShapeHull hull(&all);
        hull.buildHull(0);
        auto shape = std::make_unique<btConvexHullShape>(&hull.getVertexPointer()->x(), hull.numVertices());
        shape->setLocalScaling(ToLibrary(scale));
        shape->setMargin(0.01f);
        return Add(std::make_unique<Solid>(std::move(shape), Object()));
    }
    auto solid = std::make_unique<Solid>(std::make_unique<btScaledBvhTriangleMeshShape>(faces.shape.get(), ToLibrary(scale)), Object());
    solid->coordinateAt = [&faces, scale](const Vector3& place, int triangle) {
        return faces.CoordinateAt({place.x / scale.x, place.y / scale.y, place.z / scale.z}, triangle);
    };
    Add(std::move(solid));
}

// Faces have no inside.
bool MeshCollider::ContainsLocal(const Vector3&) const { return false; }
