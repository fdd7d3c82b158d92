/*
 * Turns sheets into items to draw, one for each run. AddItems sorts the sheets, refills the
 * buffers of those that are new or changed, and then sets material, scale and order on every item,
 * changed or not. Sheets not met in a call are forgotten, and their buffers wait for others.
 */
#include "CanvasPainter.h"

#include <utility>

#include "Engine/Drawing/CanvasSheets.h"
#include "LoosePainter.h"

void CanvasPainter::AddItems(int width, int height, std::vector<Item*>& items) {
    std::vector<CanvasSheet*> sheets = CanvasSheets::All();
    // Sorts a copy, so the shared list keeps the order of creation. Sheets of equal order stay in
    // it, the later one on top.
    std::ranges::stable_sort(sheets, {}, &CanvasSheet::_order);
    for (auto& [sheet, drawn] : _drawn) drawn.seen = false;
    float order = 0;
    for (CanvasSheet* sheet : sheets) {
        const bool isNew = !_drawn.contains(sheet);
        Drawn& drawn = _drawn[sheet];
        drawn.seen = true;
        // The exchange comes first so that the flag is cleared for new sheets too; otherwise they
        // would be filled again next time.
        if (std::exchange(sheet->_changed, false) || isNew) Fill(drawn, *sheet);
        for (size_t i = 0; i < drawn.items.size(); i++) {
            Item& item = *drawn.items[i];
            // Items and runs match by index, since Fill makes one item for each run and any change
            // to the runs marks the sheet as changed.
            const CanvasSheet::Run& run = sheet->Runs()[i];
            const unsigned switches = Shaders::Canvas | (run.additive ? Shaders::Additive : 0u);
            // Its texture may have been changed or made anew meanwhile.
            item.SetMaterial(Shaders::Material(switches, Graphics::Upload(run.texture)));
            // Clip space is 2 wide: at a width of 1280, 640 pixels times 2 / 1280 make 1.
            item.Set(Item::Place, {2 / float(width), 2 / float(height), 0, 0});
            item.away = --order;  // like see-through things: the far ones come first
            items.push_back(&item);
        }
    }
    // Buffers must be moved out before the entries are erased, or they would go with them.
    for (auto& [sheet, drawn] : _drawn)
        if (!drawn.seen && drawn.vertices) _spare.push_back(std::move(drawn.vertices));
    std::erase_if(_drawn, [](const auto& entry) { return !entry.second.seen; });
}

void CanvasPainter::Fill(Drawn& drawn, const CanvasSheet& sheet) {
    // Items point to the vertex data, so they go before it can be replaced below.
    drawn.items.clear();
    const std::vector<CanvasVertex>& corners = sheet.Corners();
    if (corners.empty()) return;

    if (!drawn.vertices && !_spare.empty()) {
        drawn.vertices = std::move(_spare.back());
        _spare.pop_back();
    }
    // A spare buffer may be too small, and is then replaced as well.
    if (!drawn.vertices || drawn.vertices->vertexBufferBinding->getBuffer(0)->getNumVertices() < corners.size()) {
        drawn.vertices = std::make_unique<Ogre::VertexData>();
        Ogre::VertexDeclaration& layout = *drawn.vertices->vertexDeclaration;
        // The offsets follow the layout of CanvasVertex: two floats, two floats, four bytes.
        layout.addElement(0, 0, Ogre::VET_FLOAT2, Ogre::VES_POSITION);
        layout.addElement(0, 8, Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 0);
        layout.addElement(0, 16, Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
        // Half as much again leaves room to grow: 100 corners get space for 150.
        const auto buffer = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
            sizeof(CanvasVertex), corners.size() * 3 / 2, Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE);
        drawn.vertices->vertexBufferBinding->setBinding(0, buffer);
    }
    drawn.vertices->vertexCount = corners.size();
    const auto& buffer = drawn.vertices->vertexBufferBinding->getBuffer(0);
    // The last argument discards the old content, so the driver need not wait until it has been
    // drawn.
    buffer->writeData(0, corners.size() * sizeof(CanvasVertex), corners.data(), true);
    size_t first = 0;
    const auto indices = QuadIndices(corners.size() / 4);
    for (const CanvasSheet::Run& run : sheet.Runs()) {
        // Additive is left out here, because AddItems sets the final material before the item is
        // handed on.
        const Ogre::MaterialPtr material = Shaders::Material(Shaders::Canvas, Graphics::Upload(run.texture));
        auto& item = drawn.items.emplace_back(std::make_unique<Item>(material, Item::Over));
        // A quad has 4 corners but 6 indices, so a run after 3 quads starts at index 18.
        item->SetVertices(drawn.vertices.get(), indices, first * 6, run.quads * 6);
        first += run.quads;
    }
}
