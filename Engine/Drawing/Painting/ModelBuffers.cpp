/*
 * Copies the corners and faces of models into buffers of the library that are written once and
 * then only drawn from. The layout declared here is the contract between ModelVertex and the
 * programs that draw it.
 */
#include "ModelBuffers.h"

std::unique_ptr<Ogre::VertexData> MakeVertices(std::span<const ModelVertex> vertices) {
    auto made = std::make_unique<Ogre::VertexData>();
    made->vertexCount = vertices.size();
    Ogre::VertexDeclaration& layout = *made->vertexDeclaration;
    // Offsets are in bytes and have to match ModelVertex: four shorts take 8, and each of the
    // other elements 4. The places stay whole numbers, which the item's Place brings to meters.
    layout.addElement(0, 0, Ogre::VET_SHORT4, Ogre::VES_POSITION);
    // The library does not bring these to -1..1; the program does.
    layout.addElement(0, 8, Ogre::VET_BYTE4, Ogre::VES_NORMAL);
    layout.addElement(0, 12, Ogre::VET_USHORT2, Ogre::VES_TEXTURE_COORDINATES, 0);
    layout.addElement(0, 16, Ogre::VET_UBYTE4_NORM, Ogre::VES_TEXTURE_COORDINATES, 1);
    layout.addElement(0, 20, Ogre::VET_UBYTE4_NORM, Ogre::VES_TEXTURE_COORDINATES, 2);
    const auto buffer = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
        sizeof(ModelVertex), vertices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    buffer->writeData(0, vertices.size() * sizeof(ModelVertex), vertices.data());
    made->vertexBufferBinding->setBinding(0, buffer);
    return made;
}

Ogre::HardwareIndexBufferSharedPtr MakeIndices(std::span<const uint32_t> indices) {
    // Indices have 32 bits, hence the 4 bytes each below.
    auto made = Ogre::HardwareBufferManager::getSingleton().createIndexBuffer(
        Ogre::HardwareIndexBuffer::IT_32BIT, indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    made->writeData(0, indices.size() * 4, indices.data());
    return made;
}
