#pragma once
#include "Engine/Models/ModelData.h"
#include "FrontFaces.h"

// Many small things of one kind in few draws: their mesh lies in one
// buffer many times over, and each copy moves with matrices of its own.
class MeshCrowd {
public:
    MeshCrowd(const ModelData& data, const ModelData::Batch& batch, const FacePlanes& planes,
        const Ogre::MaterialPtr& material);
    // Is it worth it?
    static bool Suits(const ModelData::Batch& batch);

    void Clear() { _members.clear(); }
    void Add(const Item& one) { _members.push_back(&one); }
    void AddItems(FrontFaces& faces, std::vector<Item*>& items);

private:
    const ModelData::Batch& _batch;
    const FacePlanes& _planes;
    Ogre::MaterialPtr _material;
    std::unique_ptr<Ogre::VertexData> _vertices;
    std::vector<const Item*> _members;
    std::vector<std::unique_ptr<Item>> _items;

    Item& Gather(size_t number, std::span<const Item* const> members);
};
