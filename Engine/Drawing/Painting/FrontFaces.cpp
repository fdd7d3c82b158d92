/*
 * Finds on the processor which triangles turn towards the eye, and gathers their corners for one
 * view in a single index buffer. FacePlanes sorts a batch once into runs of neighbouring triangles
 * that share a plane. FrontFaces brings the eye into the space of every part and tests it once per
 * plane instead of once per triangle. Corners pile up between Begin and End; End uploads them and
 * points the taken items at their stretches, so their faces are not valid before it.
 */
#include "FrontFaces.h"

#include <algorithm>

// Keeps a pointer into the indices of the model, so the data has to outlive it. At least one part
// is counted, since Take steps through the eyes by this number.
FacePlanes::FacePlanes(const ModelData& data, const ModelData::Batch& batch)
    : parts(std::clamp<size_t>(batch.parts, 1, Shaders::MostParts)), _corners(data.indices.data() + batch.firstIndex) {
    if (!batch.indices) return;
    const auto [lowest, highest] = std::minmax_element(_corners, _corners + batch.indices);
    firstVertex = *lowest;
    vertices = *highest - *lowest + 1;
    for (uint32_t i = 0; i < batch.indices; i += 3) {
        const auto place = [&](uint32_t corner) {
            const ModelVertex& vertex = data.vertices[_corners[i + corner]];
            return Vector3{float(vertex.place[0]), float(vertex.place[1]), float(vertex.place[2])};
        };
        Plane plane{.part = data.vertices[_corners[i]].part, .end = i + 3};
        plane.normal = Vector3::Cross(place(2) - place(0), place(1) - place(0)).Normalized();
        plane.away = Vector3::Dot(plane.normal, place(0));
        // With no normal and -1, the test in AddFronts becomes 0 > -1 for an eye with w = 1, which
        // holds, and 0 > 0 for an eye of zeros, which doesn't.
        if (batch.kind == ModelData::Kind::Cut) {  // is seen from both sides
            plane.normal = {};
            plane.away = -1;
        }
        // A plane can take in a face only if that follows directly, because a run is known by its
        // end alone.
        constexpr float same = 1e-5f, near = 0.01f;
        const Plane* const last = _planes.empty() ? nullptr : &_planes.back();
        if (last && last->part == plane.part && Vector3::Distance(last->normal, plane.normal) < same &&
            std::abs(last->away - plane.away) < near)
            _planes.back().end = plane.end;
        else _planes.push_back(plane);
    }
}

void FacePlanes::AddFronts(std::span<const Ogre::Vector4> eyes, uint32_t first, std::vector<uint32_t>& corners) const {
    // May wrap below zero, which evens out in the sum: from 10 in the model to 0 in the buffer,
    // corner 12 becomes 2.
    const uint32_t up = first - firstVertex;
    size_t end = corners.size();
    corners.resize(end + (_planes.empty() ? 0 : _planes.back().end));
    uint32_t begin = 0;
    for (const Plane& plane : _planes) {
        const Ogre::Vector4& eye = eyes[plane.part];
        if (plane.normal.x * eye.x + plane.normal.y * eye.y + plane.normal.z * eye.z > plane.away * eye.w)
            for (uint32_t i = begin; i < plane.end; i++) corners[end++] = _corners[i] + up;
        begin = plane.end;
    }
    corners.resize(end);
}

void FrontFaces::Begin(const View& view) {
    constexpr float far = 1e5f;  // from there all looks as from nowhere
    _eye = ToLibrary(view.orthographicSize > 0 ? view.eye - view.turn * Vector3::Forward * far : view.eye);
    _corners.clear();
    _taken.clear();
}

bool FrontFaces::Take(Item& item, const FacePlanes& planes, uint32_t firstVertex) {
    const Ogre::Vector4& place = item.Get(Item::Place);
    const size_t first = _corners.size();
    _eyes.clear();
    for (const Ogre::Affine3& part : item.parts) {
        // A part scaled to nothing has no inverse.
        if (part.determinant() == 0) _eyes.push_back(Ogre::Vector4::ZERO);
        else _eyes.push_back(Ogre::Vector4(part.inverse() * _eye - place.xyz(), place.w) / place.w);
    }
    for (size_t one = 0; one < _eyes.size(); one += planes.parts, firstVertex += planes.vertices)
        planes.AddFronts(std::span(_eyes).subspan(one, planes.parts), firstVertex, _corners);
    _taken.push_back({&item, first, _corners.size() - first});
    return _corners.size() > first;
}

void FrontFaces::End() {
    if (_corners.empty()) return;
    // Half as much again is reserved, so a slowly growing view seldom needs a new buffer.
    if (!_buffer || _buffer->getNumIndexes() < _corners.size())
        _buffer = Ogre::HardwareBufferManager::getSingleton().createIndexBuffer(Ogre::HardwareIndexBuffer::IT_32BIT,
            _corners.size() * 3 / 2, Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE);
    _buffer->writeData(0, _corners.size() * 4, _corners.data(), true);
    for (const Taken& taken : _taken) taken.item->SetFaces(_buffer, taken.first, taken.corners);
}
