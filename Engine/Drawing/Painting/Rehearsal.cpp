/*
 * Makes an item for each look of models that hasn't been rehearsed yet, with all three indices on
 * one corner so that no pixel is covered.
 */
#include "Rehearsal.h"

#include "ModelBuffers.h"

Rehearsal::Rehearsal()
    : _corners(MakeVertices(std::vector<ModelVertex>(1))), _indices(MakeIndices(std::vector<uint32_t>(3))) {}

std::vector<Item*> Rehearsal::Items(bool withShadows) {
    // Ends the items whose pointers the last call returned.
    _items.clear();
    std::vector<Item*> items;
    for (const unsigned switches : Shaders::OfModels()) {
        // The shadow test comes first, so a look passed over isn't marked as done and still comes
        // later.
        if ((switches & Shaders::Shadows && !withShadows) || !_done.insert(switches).second) continue;
        const Ogre::TexturePtr picture = switches & Shaders::Pictured ? Graphics::Upload({}) : nullptr;
        const Ogre::MaterialPtr material = Shaders::Material(switches, picture);
        items.push_back(_items.emplace_back(std::make_unique<Item>(material, Item::Solid)).get());
        items.back()->SetVertices(_corners.get(), _indices, 0, 3);
    }
    return items;
}
