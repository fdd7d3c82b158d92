/*
 * Draws many small models of one batch with few draw calls. The constructor puts as many copies of
 * the batch into one buffer as the limit on parts allows. AddItems then sorts the members by
 * distance, cuts them into groups of that size, and Gather joins the parts and lights of each
 * group in one item.
 */
#include "Crowd.h"

#include "ModelBuffers.h"

// A batch that names no parts still needs one pose.
static size_t PartsOf(const ModelData::Batch& batch) { return std::max<size_t>(1, batch.parts); }
static size_t CopiesOf(const ModelData::Batch& batch) { return Shaders::MostParts / PartsOf(batch); }

// At most 600 indices, which are 200 triangles.
bool Crowd::Suits(const ModelData::Batch& batch) { return batch.kind == ModelData::Kind::Solid && PartsOf(batch) <= 5 && batch.indices <= 100 * 6; }

Crowd::Crowd(const ModelData& data, const ModelData::Batch& batch, const Ogre::MaterialPtr& material) : _batch(batch), _material(material) {
    std::vector<ModelVertex> vertices;
    std::vector<uint32_t> indices;
    const uint32_t* const first = data.indices.data() + batch.firstIndex;
    // The batch must have at least one index, as both results are read.
    const auto [lowest, highest] = std::minmax_element(first, first + batch.indices);
    for (size_t copy = 0; copy < CopiesOf(batch); copy++) {
        // Runs before the copy's vertices are added, while the size is still where they start. If
        // the lowest is 40 and there are 8 vertices, index 42 becomes 8 + 42 - 40 = 10 in copy 1.
        for (uint32_t i = 0; i < batch.indices; i++) indices.push_back(uint32_t(vertices.size()) + first[i] - *lowest);
        for (uint32_t i = *lowest; i <= *highest; i++) {
            vertices.push_back(data.vertices[i]);
            // Each copy has its own block of parts: with 3 parts, part 1 of copy 2 becomes 1 + 2 *
            // 3 = 7.
            vertices.back().part = uint16_t(vertices.back().part + copy * PartsOf(batch));
        }
    }
    _vertices = MakeVertices(vertices);
    _indices = MakeIndices(indices);
}

// The nearest come first, since they hide others.
void Crowd::AddItems(std::vector<Item*>& items) {
    std::ranges::stable_sort(_members, {}, &Item::away);
    const size_t copies = CopiesOf(_batch);
    // With room for 10 copies, 25 members make groups of 10, 10 and 5.
    for (size_t first = 0; first < _members.size(); first += copies)
        items.push_back(&Gather(first / copies, std::span(_members).subspan(first, std::min(copies, _members.size() - first))));
}

Item& Crowd::Gather(size_t number, std::span<const Item* const> members) {
    // Groups are numbered from 0 without gaps, so a new item is only ever the next one. Older ones
    // are used again.
    if (number == _items.size()) {
        _items.push_back(std::make_unique<Item>(_material, Item::Solid));
        _items.back()->Set(Item::Place, {_batch.origin.x, _batch.origin.y, _batch.origin.z, _batch.unit});
        _items.back()->Set(Item::Look, {_batch.fog, 1, 0, 0});
    }
    Item& item = *_items[number];
    item.parts.clear();
    item.lights.clear();
    item.away = members.front()->away;
    for (const Item* one : members) {
        // The order must be that of the copies: the second member's parts have to land where copy
        // 1 looks for them.
        item.parts.insert(item.parts.end(), one->parts.begin(), one->parts.end());
        item.lights.insert(item.lights.end(), one->lights.begin(), one->lights.end());
    }
    // Draws only as many copies as there are members, so a last group that is not full leaves the
    // rest out.
    item.SetVertices(_vertices.get(), _indices, 0, members.size() * _batch.indices);
    return item;
}
