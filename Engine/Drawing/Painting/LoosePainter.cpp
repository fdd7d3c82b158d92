/*
 * Collects loose quads from registered functions and draws them with up to three items per source:
 * solid, added and clear. Every frame AddItems lets each source fill its lists anew, and Fill
 * copies these one after the other into one vertex buffer. All quads share the index buffer from
 * QuadIndices, so the lists must hold whole groups of four corners.
 */
#include "LoosePainter.h"

using PaintFaces = void (*)(const Viewer&, LooseFaces&);
// Made at first use, so that sources can register from the constructors of static objects, in
// whatever order those run.
static std::vector<PaintFaces>& Sources() {
    static std::vector<PaintFaces> sources;
    return sources;
}
LooseFaces::Source::Source(PaintFaces paint) { Sources().push_back(paint); }

// A buffer handed out earlier stays alive through its shared pointer when a larger one takes its
// place.
Ogre::HardwareIndexBufferSharedPtr QuadIndices(size_t quads) {
    static auto& known = *new Ogre::HardwareIndexBufferSharedPtr;
    if (known && known->getNumIndexes() >= quads * 6) return known;
    const size_t count = std::max<size_t>(1024, quads * 2);
    std::vector<uint32_t> indices;
    // Quad 1 gives 4, 5, 6 and 4, 6, 7.
    for (uint32_t quad = 0; quad < count; quad++)
        for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(quad * 4 + corner);
    known = Ogre::HardwareBufferManager::getSingleton().createIndexBuffer(
        Ogre::HardwareIndexBuffer::IT_32BIT, indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    known->writeData(0, indices.size() * 4, indices.data());
    return known;
}

void LoosePainter::AddItems(const Viewer& viewer, std::vector<Item*>& items) {
    while (_drawn.size() < Sources().size()) _drawn.push_back(std::make_unique<Drawn>());
    for (size_t i = 0; i < _drawn.size(); i++) {
        Drawn& drawn = *_drawn[i];
        // Empties the lists but keeps their memory for the next frame.
        for (auto* list : {&drawn.faces.solid, &drawn.faces.clear, &drawn.faces.added}) list->clear();
        Sources()[i](viewer, drawn.faces);
        Fill(drawn, items);
    }
}
// Four equal corners cover no pixel, yet an item with its material goes through the whole way of
// drawing. Reaches only sources that AddItems has met before.
void LoosePainter::AddRehearsal(std::vector<Item*>& items) {
    for (const std::unique_ptr<Drawn>& drawn : _drawn) {
        for (auto* list : {&drawn->faces.solid, &drawn->faces.clear, &drawn->faces.added}) list->assign(4, {});
        Fill(*drawn, items);
    }
}

void LoosePainter::Fill(Drawn& drawn, std::vector<Item*>& items) {
    const LooseFaces& faces = drawn.faces;
    const size_t count = faces.solid.size() + faces.clear.size() + faces.added.size();
    // Destroys the items of the last call, so lists that still point to them must not be used any
    // more.
    drawn.solid.reset();
    drawn.clear.reset();
    drawn.added.reset();
    if (!count) return;

    // Twice the need is reserved, so that a few more faces don't ask for a new buffer.
    if (!drawn.vertices || drawn.vertices->vertexBufferBinding->getBuffer(0)->getNumVertices() < count) {
        drawn.vertices = std::make_unique<Ogre::VertexData>();
        Ogre::VertexDeclaration& layout = *drawn.vertices->vertexDeclaration;
        // The offsets have to match LooseVertex: 12 bytes of place, 8 of texture place and two
        // colors of 4.
        layout.addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
        layout.addElement(0, 12, Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 0);
        layout.addElement(0, 20, Ogre::VET_UBYTE4_NORM, Ogre::VES_TEXTURE_COORDINATES, 1);
        layout.addElement(0, 24, Ogre::VET_UBYTE4_NORM, Ogre::VES_TEXTURE_COORDINATES, 2);
        const auto buffer = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
            sizeof(LooseVertex), count * 2, Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE);
        drawn.vertices->vertexBufferBinding->setBinding(0, buffer);
    }
    drawn.vertices->vertexCount = count;
    std::vector<LooseVertex> all;
    all.reserve(count);
    const Ogre::TexturePtr& texture = Graphics::Upload(faces.texture);
    const auto indices = QuadIndices(count / 4);
    const auto add = [&](const auto& list, unsigned switches, Item::Order order, std::unique_ptr<Item>& item) {
        if (list.empty()) return;
        item = std::make_unique<Item>(Shaders::Material(Shaders::Loose | switches, texture), order);
        // Reads the size of `all` before its own corners are added: after 8 corners, the next list
        // begins at index 8 / 4 * 6 = 12.
        item->SetVertices(drawn.vertices.get(), indices, all.size() / 4 * 6, list.size() / 4 * 6);
        items.push_back(item.get());
        all.insert(all.end(), list.begin(), list.end());
    };
    add(faces.solid, 0, Item::Solid, drawn.solid);
    add(faces.added, Shaders::Additive, Item::SeeThrough, drawn.added);
    add(faces.clear, Shaders::Clear, Item::SeeThrough, drawn.clear);
    // Only now are the corners of all three lists together.
    drawn.vertices->vertexBufferBinding->getBuffer(0)->writeData(0, all.size() * sizeof(LooseVertex), all.data(), true);
}
