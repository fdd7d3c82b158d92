#pragma once
#include <btBulletDynamicsCommon.h>

#include "Engine/Models/ModelData.h"

// The faces of a model as the library asks for them. They stay where they lie, and must live as long.
class FaceMesh : public btTriangleIndexVertexArray {
public:
    explicit FaceMesh(const ModelData::Faces& faces) {
        btIndexedMesh all;
        all.m_numTriangles = int(faces.indices.size() / 3);
        all.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(faces.indices.data());
        all.m_triangleIndexStride = 3 * sizeof(uint32_t);
        all.m_numVertices = int(faces.corners.size());
        all.m_vertexBase = reinterpret_cast<const unsigned char*>(faces.corners.data());
        all.m_vertexStride = sizeof(ModelData::Faces::Corner);
        addIndexedMesh(all);
        const Vector3 &from = faces.lowest, &to = faces.highest;
        if (!faces.tree.empty()) setPremadeAabb({from.x, from.y, from.z}, {to.x, to.y, to.z});
    }
};

// Their tree, which the library grew when they were baked.
class FaceTree : public btOptimizedBvh {
public:
    explicit FaceTree(const ModelData::Faces& faces) {
        using Node = ModelData::Faces::Node;
        static_assert(sizeof(Node) == sizeof(btQuantizedBvhNode) &&
            offsetof(Node, next) == offsetof(btQuantizedBvhNode, m_escapeIndexOrTriangleIndex));
        const Vector3 &from = faces.lowest, &to = faces.highest;
        setQuantizationValues({from.x, from.y, from.z}, {to.x, to.y, to.z});
        m_curNodeIndex = int(faces.tree.size());
        auto* const nodes = const_cast<Node*>(faces.tree.data());  // which it only reads
        m_quantizedContiguousNodes.initializeFromBuffer(nodes, m_curNodeIndex, m_curNodeIndex);
    }
};
