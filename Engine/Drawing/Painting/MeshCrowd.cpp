/*
 * Draws many equal small things together. The constructor writes the mesh into one buffer as often
 * as the matrices of one draw allow. Each frame members are added, AddItems sorts them and packs
 * their matrices into shared items, and Clear empties the list again.
 */
#include "MeshCrowd.h"

#include "ModelBuffers.h"

static size_t CopiesOf(const FacePlanes& planes) { return Shaders::MostParts / planes.parts; }

bool MeshCrowd::Suits(const ModelData::Batch& batch) {
    return batch.kind == ModelData::Kind::Solid && batch.parts <= 5 && batch.indices <= 100 * 6;
}

// Batch and planes are kept by reference and have to outlive the crowd.
MeshCrowd::MeshCrowd(
    const ModelData& data, const ModelData::Batch& batch, const FacePlanes& planes, const Ogre::MaterialPtr& material)
    : _batch(batch), _planes(planes), _material(material) {
    std::vector<ModelVertex> vertices;
    for (size_t copy = 0; copy < CopiesOf(planes); copy++)
        for (uint32_t i = 0; i < planes.vertices; i++) {
            vertices.push_back(data.vertices[planes.firstVertex + i]);
            // Every copy gets a range of matrices to itself: with 2 parts, part 1 of copy 3
            // becomes 7.
            vertices.back().part = uint16_t(vertices.back().part + copy * planes.parts);
        }
    _vertices = MakeVertices(vertices);
}

// The nearest come first, since they hide others.
void MeshCrowd::AddItems(FrontFaces& faces, std::vector<Item*>& items) {
    std::ranges::stable_sort(_members, {}, &Item::away);
    const size_t copies = CopiesOf(_planes);
    for (size_t first = 0; first < _members.size(); first += copies) {
        const size_t count = std::min(copies, _members.size() - first);
        Item& item = Gather(first / copies, std::span(_members).subspan(first, count));
        // Vertices count from 0 here, as the crowd has a buffer of its own.
        if (faces.Take(item, _planes, 0)) items.push_back(&item);
    }
}

Item& MeshCrowd::Gather(size_t number, std::span<const Item* const> members) {
    // Numbers come in order from 0, so at most one item is missing. Items are kept and refilled
    // later.
    if (number == _items.size()) {
        _items.push_back(std::make_unique<Item>(_material, Item::Solid));
        _items.back()->SetVertices(_vertices.get());
        _items.back()->Set(Item::Place, {_batch.origin.x, _batch.origin.y, _batch.origin.z, _batch.unit});
        _items.back()->Set(Item::Look, {_batch.fog, 1, 0, 0});
    }
    Item& item = *_items[number];
    item.parts.clear();
    item.lights.clear();
    item.away = members.front()->away;
    for (const Item* one : members) {
        // Each member has to bring exactly as many parts as the mesh counts, or all that follow
        // would move with the wrong matrices.
        item.parts.insert(item.parts.end(), one->parts.begin(), one->parts.end());
        item.lights.insert(item.lights.end(), one->lights.begin(), one->lights.end());
    }
    return item;
}
