#include "SkyPainter.h"

namespace {
    struct Corner {
        float place[3];
        uint8_t color[4];
    };
    constexpr int Around = 32, Up = 24;

    float Smooth(float from, float to, float value) {
        const float share = Clamp01((value - from) / (to - from));
        return share * share * (3 - 2 * share);
    }
}

SkyPainter::SkyPainter() {
    std::vector<uint16_t> indices;
    for (int row = 0; row <= Up; row++) {
        // Most colors change near the horizon, so most rows lie there.
        const float share = float(row) / Up,
                    height = row == 0 ? -0.02f : share * share * share * 0.4f + share * 0.6f * share,
                    flat = std::sqrt(std::max(0.f, 1 - height * height));
        for (int column = 0; column <= Around; column++) {
            const float angle = float(column) / Around * 6.2831853f;
            _directions.push_back({std::sin(angle) * flat, height, std::cos(angle) * flat});
            if (row == Up || column == Around) continue;
            const auto at = uint16_t(row * (Around + 1) + column), above = uint16_t(at + Around + 1);
            for (const uint16_t index : {at, uint16_t(at + 1), uint16_t(above + 1), at, uint16_t(above + 1), above}) indices.push_back(index);
        }
    }
    auto& manager = Ogre::HardwareBufferManager::getSingleton();
    _vertices = std::make_unique<Ogre::VertexData>();
    _vertices->vertexCount = _directions.size();
    _vertices->vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    _vertices->vertexDeclaration->addElement(0, 12, Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    _vertices->vertexBufferBinding->setBinding(0, manager.createVertexBuffer(sizeof(Corner), _directions.size(), Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY));
    const auto order = manager.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_16BIT, indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    order->writeData(0, indices.size() * 2, indices.data());
    _item = std::make_unique<Item>(Shaders::Material(Shaders::Sky), Item::Behind);
    _item->SetVertices(_vertices.get(), order, 0, indices.size());
}

void SkyPainter::Color(const ModelData::Surroundings& light) {
    const Vector3 toSun = light.toSun.Normalized();
    std::vector<Corner> corners;
    for (const Vector3& way : _directions) {
        const float height = std::max(0.f, way.y), facing = std::max(0.f, Vector3::Dot(way, toSun));
        const ::Color sky = ::Color::Lerp(::Color::Lerp(light.horizon, light.middle, Smooth(0, 0.22f, height)), light.zenith, Smooth(0.15f, 0.75f, height));
        const ::Color seen = ::Color::Lerp(sky, light.glow, light.glowStrength * std::pow(facing, 6.f) * Smooth(0, 0.06f, height));
        const auto byte = [](float part) { return uint8_t(Clamp01(part) * 255 + 0.5f); };
        corners.push_back({{way.x, way.y, way.z}, {byte(seen.r), byte(seen.g), byte(seen.b), 255}});
    }
    _vertices->vertexBufferBinding->getBuffer(0)->writeData(0, corners.size() * sizeof(Corner), corners.data(), true);
}

Item& SkyPainter::ItemFor(const ModelData::Surroundings& light) {
    const auto same = [&](auto ModelData::Surroundings::*value) { return light.*value == _colored.*value; };
    if (!same(&ModelData::Surroundings::horizon) || !same(&ModelData::Surroundings::zenith) || !same(&ModelData::Surroundings::middle) || light.toSun != _colored.toSun) {
        Color(light);
        _colored = light;
    }
    return *_item;
}
