/*
 * Turns the solid batches of a model into one triangle mesh with a ready search tree. Bake poses
 * the parts once, Add appends the corners and triangles of each batch to the shared Faces, and
 * GrowTree lets Bullet build a tree and copies its bounds and nodes out as plain numbers. The tree
 * comes last, since its leaves name triangles of the finished mesh.
 */
#include "FaceBaker.h"

#include <algorithm>

#include "Engine/Physics/ModelShape.h"
#include "Engine/Physics/World/FaceMesh.h"

namespace {
    // One walks through plants and foam.
    bool IsSolid(const ModelData::Batch& batch) {
        // Add dereferences the smallest and largest index, so a batch without indices must not get
        // there.
        return batch.from == 0 && batch.kind == ModelData::Kind::Solid && batch.indices;
    }

    Vector3 Outward(const ModelVertex& vertex, const Pose& part) {
        // The length stays as stored, since Add uses only the sign of the product with the sum.
        return part.rotation * Vector3{float(vertex.normal[0]), float(vertex.normal[1]), float(vertex.normal[2])};
    }

    void Add(ModelData::Faces& faces, const ModelData& model, const ModelData::Batch& batch,
        const std::vector<Pose>& parts) {
        const uint32_t* const indices = &model.indices[batch.firstIndex];
        const auto [first, last] = std::minmax_element(indices, indices + batch.indices);
        // The vertex range is copied whole, so one shift serves all its indices: with 40 corners
        // present and vertices 100 to 103, index 102 becomes 42. The unsigned shift may wrap below
        // zero, and adding it wraps back.
        const uint32_t shift = uint32_t(faces.corners.size()) - *first;
        const auto partOf = [&](const ModelVertex& vertex) -> const Pose& {
            return parts[size_t(batch.firstPart + vertex.part)];
        };
        for (uint32_t i = *first; i <= *last; i++) {
            const ModelVertex& vertex = model.vertices[i];
            const Vector3 units{float(vertex.place[0]), float(vertex.place[1]), float(vertex.place[2])};
            const Vector3 place = batch.origin + units * batch.unit;
            faces.corners.push_back({partOf(vertex).Point(place), {vertex.uv[0], vertex.uv[1]}});
        }
        for (uint32_t i = 0; i < batch.indices; i += 3) {
            uint32_t triangle[3];
            Vector3 outward;
            for (int k = 0; k < 3; k++) {
                triangle[k] = indices[i + uint32_t(k)] + shift;
                const ModelVertex& vertex = model.vertices[indices[i + uint32_t(k)]];
                outward += Outward(vertex, partOf(vertex));
            }
            // Rays from behind pass: the library tells by the order of the corners.
            const auto place = [&](int k) { return faces.corners[triangle[k]].place; };
            // Corners (0,0,0), (1,0,0), (0,1,0) give the cross product (0,0,1); if the summed
            // normals point to -z, the product is negative and swapping two corners turns the face
            // round.
            if (Vector3::Dot(Vector3::Cross(place(1) - place(0), place(2) - place(0)), outward) < 0)
                std::swap(triangle[1], triangle[2]);
            for (const uint32_t index : triangle) faces.indices.push_back(index);
        }
    }

    void GrowTree(ModelData::Faces& faces) {
        FaceMesh mesh(faces);
        btBvhTriangleMeshShape shape(&mesh, true);
        const btVector3 &lowest = shape.getLocalAabbMin(), &highest = shape.getLocalAabbMax();
        faces.lowest = {lowest.x(), lowest.y(), lowest.z()};
        faces.highest = {highest.x(), highest.y(), highest.z()};
        const QuantizedNodeArray& nodes = shape.getOptimizedBvh()->getQuantizedNodeArray();
        for (int i = 0; i < nodes.size() - 1; i++) {  // the last one is spare
            const btQuantizedBvhNode& node = nodes[i];
            const auto &least = node.m_quantizedAabbMin, &most = node.m_quantizedAabbMax;
            // Negative in an inner node, where it tells how many nodes to skip when the box is
            // missed; otherwise it names the triangle of a leaf.
            const int next = node.m_escapeIndexOrTriangleIndex;
            faces.tree.push_back({{least[0], least[1], least[2]}, {most[0], most[1], most[2]}, next});
        }
    }
}

ModelData::Faces FaceBaker::Bake(const ModelData& model) {
    ModelData::Faces faces;
    const std::vector<Pose> parts = ModelShape::PartsAt(model, {});
    for (const ModelData::Batch& batch : model.batches)
        if (IsSolid(batch)) Add(faces, model, batch, parts);
    if (!faces.indices.empty()) GrowTree(faces);
    return faces;
}
