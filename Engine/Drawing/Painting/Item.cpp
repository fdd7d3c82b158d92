/*
 * Feeds the library with single draws. An Item answers its questions about faces, places and
 * constants, and one made by Again answers with those of the item it repeats, but with its own
 * material. ItemQueue sorts the items of a view and passes them on when the library asks for them.
 */
#include "Item.h"

#include <SDL_opengl.h>
#include <SDL_video.h>

// The operation points at the indices within this same item, so an item must not move in memory
// once it is made.
Item::Item(const Ogre::MaterialPtr& material, Order order) : order(order), _material(material) {
    _operation.operationType = Ogre::RenderOperation::OT_TRIANGLE_LIST;
    _operation.useIndexes = true;
    _operation.indexData = &_indices;
}
Item::~Item() { _operation.indexData = nullptr; }

void Item::SetVertices(
    Ogre::VertexData* vertices, const Ogre::HardwareIndexBufferSharedPtr& indices, size_t first, size_t count) {
    SetVertices(vertices);
    SetFaces(indices, first, count);
}
void Item::SetFaces(const Ogre::HardwareIndexBufferSharedPtr& indices, size_t first, size_t count) {
    _indices.indexBuffer = indices;
    _indices.indexStart = first;
    _indices.indexCount = count;
}

// Material and order count at the first call only; later calls return the same item and just renew
// its distance.
Item& Item::Again(const Ogre::MaterialPtr& material, Order order) {
    if (!_again) {
        _again = std::make_unique<Item>(material, order);
        _again->_first = this;
    }
    _again->away = away;
    return *_again;
}

void Item::getRenderOperation(Ogre::RenderOperation& operation) {
    operation = Shown()._operation;
    operation.srcRenderable = this;
}

void Item::_updateCustomGpuParameter(
    const Ogre::GpuProgramParameters::AutoConstantEntry& entry, Ogre::GpuProgramParameters* parameters) const {
    const Item& shown = Shown();
    // Lights have no slot in `_constants`. They are written in one go, 8 floats for each part: 3
    // parts make 24.
    if (entry.data == Lights)
        parameters->_writeRawConstants(entry.physicalIndex, shown.lights.front().lamps.ptr(), shown.lights.size() * 8);
    else parameters->_writeRawConstant(entry.physicalIndex, shown._constants[entry.data], entry.elementCount);
}

const Ogre::LightList& Item::getLights() const {
    static const Ogre::LightList none;
    return none;
}

// Without a graphics card, the drawing threads may begin while later vertices are still worked out.
void Item::postRender(Ogre::SceneManager*, Ogre::RenderSystem*) {
    // Counted in corners over all items: 36000, or 12000 triangles.
    constexpr size_t enough = 6000 * 6;
    static size_t since = 0;
    // Looked up at the first draw, when a context is current.
    static const auto flush = decltype(&glFlush)(SDL_GL_GetProcAddress("glFlush"));
    since += Shown()._indices.indexCount;
    if (since < enough) return;
    flush();
    since = 0;
}

void ItemQueue::Show(std::vector<Item*> items) {
    _items = std::move(items);
    std::ranges::stable_sort(_items, [](const Item* a, const Item* b) {
        if (a->order != b->order) return a->order < b->order;
        // From water on, the farthest come first, so that nearer ones blend over them. Equal ones
        // stay as they were handed over.
        return a->order >= Item::Water ? a->away > b->away : a->away < b->away;
    });
}

const Ogre::String& ItemQueue::getMovableType() const {
    static const Ogre::String type = "ItemQueue";
    return type;
}

// The library draws by material, so that it seldom changes that. What hides others has to come before them all the
// same: by rings around the eye, each 1.4 times as wide as the one before.
static uint16_t RingOf(const Item& item) { return item.order == Item::Solid ? uint16_t(std::log2(1 + item.away)) : 0; }

void ItemQueue::_updateRenderQueue(Ogre::RenderQueue* queue) {
    // The distance is squared, so a step of 1 in the logarithm is a factor of 1.4 in meters: at 10
    // meters, log2(101) gives ring 6.
    for (Item* item : _items) queue->addRenderable(item, uint8_t(item->order), RingOf(*item));
}
