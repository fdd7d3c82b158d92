#include "ModelPainter.h"

#include "Engine/Drawing/Light.h"

namespace {
    Vector3 Nearest(const Vector3& to, const Vector3& lowest, const Vector3& highest) {
        return {Clamp(to.x, lowest.x, highest.x), Clamp(to.y, lowest.y, highest.y), Clamp(to.z, lowest.z, highest.z)};
    }

    // Meters from a place to a box that is moved and turned.
    float DistanceTo(const Vector3& place, const ModelData::Batch& batch, const Pose& pose) {
        const Vector3 inside = pose.PointFromOutside(place);
        return Vector3::Distance(inside, Nearest(inside, batch.lowest, batch.highest)) * pose.scale.x;
    }

    bool IsLitByLamp(const ModelData::Batch& batch, const Pose& pose) {
        for (const Light* light : Light::All())
            if (light->Intensity() > 0 && DistanceTo(light->Object()->Position(), batch, pose) < light->range) return true;
        return false;
    }
}

const ModelPainter::Buffers& ModelPainter::BuffersOf(const ModelData& data) {
    Buffers& made = _buffers[&data];
    if (made.vertices) return made;

    auto& manager = Ogre::HardwareBufferManager::getSingleton();
    made.vertices = std::make_unique<Ogre::VertexData>();
    made.vertices->vertexCount = data.vertices.size();
    Ogre::VertexDeclaration& layout = *made.vertices->vertexDeclaration;
    layout.addElement(0, 0, Ogre::VET_SHORT4, Ogre::VES_POSITION);
    layout.addElement(0, 8, Ogre::VET_BYTE4, Ogre::VES_NORMAL);  // the library does not bring these to -1..1; the program does
    layout.addElement(0, 12, Ogre::VET_USHORT2, Ogre::VES_TEXTURE_COORDINATES, 0);
    layout.addElement(0, 16, Ogre::VET_UBYTE4_NORM, Ogre::VES_TEXTURE_COORDINATES, 1);
    layout.addElement(0, 20, Ogre::VET_UBYTE4_NORM, Ogre::VES_TEXTURE_COORDINATES, 2);
    const auto vertices = manager.createVertexBuffer(sizeof(ModelVertex), data.vertices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    vertices->writeData(0, data.vertices.size() * sizeof(ModelVertex), data.vertices.data());
    made.vertices->vertexBufferBinding->setBinding(0, vertices);
    made.indices = manager.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_32BIT, data.indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    made.indices->writeData(0, data.indices.size() * 4, data.indices.data());
    return made;
}

unsigned ModelPainter::SwitchesFor(const ModelData::Batch& batch, bool moves) const {
    return (moves ? Shaders::Bones : 0u) | (batch.kind == ModelData::Kind::Cut ? Shaders::Cut : batch.kind == ModelData::Kind::Clear ? Shaders::Clear : 0u);
}

void ModelPainter::Follow() {
    for (auto& [model, drawn] : _drawn) drawn.seen = false;
    for (Model* model : Model::All()) {
        if (!model->Data() || model->Data()->indices.empty()) continue;
        Drawn& drawn = _drawn[model];
        if (!SameTarget(drawn.model, Ref<Model>(model)) || drawn.data != model->Data()) {
            drawn = {model, model->Data(), {}, model->Data()->isMap};
            const Buffers& buffers = BuffersOf(*drawn.data);
            for (const ModelData::Batch& batch : drawn.data->batches) {
                auto item = std::make_unique<Item>(
                    Shaders::Material(SwitchesFor(batch, !drawn.still || batch.parts > 0)), batch.kind == ModelData::Kind::Clear ? Item::SeeThrough : Item::Solid);
                item->SetVertices(buffers.vertices.get(), buffers.indices, batch.firstIndex, batch.indices);
                item->Set(0, {batch.origin.x, batch.origin.y, batch.origin.z, batch.unit});
                drawn.items.push_back(std::move(item));
            }
            _stillVersion += drawn.still;
        }
        drawn.seen = true;
        Place(drawn);
    }
    std::erase_if(_drawn, [&](const auto& entry) {
        if (!entry.second.seen) _stillVersion += entry.second.still;
        return !entry.second.seen;
    });
}

void ModelPainter::Place(Drawn& drawn) {
    const Model& model = *drawn.model;
    const std::vector<Pose>& poses = model.PartPoses();
    for (size_t i = 0; i < drawn.items.size(); i++) {
        const ModelData::Batch& batch = drawn.data->batches[i];
        Item& item = *drawn.items[i];
        item.Set(1, {batch.fog, batch.alpha * model.tint.a, model.glow, 1});
        item.Set(2, {model.tint.r, model.tint.g, model.tint.b, 1});
        if (drawn.still && !batch.parts) continue;
        item.parts.resize(std::clamp<size_t>(batch.parts, 1, Shaders::MostParts));
        for (size_t part = 0; part < item.parts.size(); part++) item.parts[part] = ToLibrary(poses[batch.firstPart + part]);
    }
}

void ModelPainter::AddItems(const View& view, std::vector<Item*>& items) {
    for (auto& [model, drawn] : _drawn) {
        if (!view.layers.Has(model->Object()->Layer())) continue;
        const Pose pose = drawn.still ? Pose() : model->Object()->WorldPose();
        for (size_t i = 0; i < drawn.items.size(); i++) {
            const ModelData::Batch& batch = drawn.data->batches[i];
            const float away = DistanceTo(view.eye, batch, pose);
            if (away < batch.from || away >= batch.to || !view.Sees(batch.lowest, batch.highest, pose)) continue;
            Item& item = *drawn.items[i];
            item.away = away * away;
            const bool clear = batch.kind == ModelData::Kind::Clear || model->tint.a < 1;
            item.order = clear ? Item::SeeThrough : Item::Solid;
            const unsigned lamps = IsLitByLamp(batch, pose) ? Shaders::Lamps : 0u;
            item.SetMaterial(Shaders::Material(SwitchesFor(batch, !drawn.still || batch.parts > 0) | (clear ? Shaders::Clear : 0u) | Shaders::Shadows | lamps));
            items.push_back(&item);
        }
    }
}

void ModelPainter::AddCasters(bool still, const View& sun, std::vector<Item*>& items) {
    for (auto& [model, drawn] : _drawn) {
        if (!model->castsShadow) continue;
        const Pose pose = drawn.still ? Pose() : model->Object()->WorldPose();
        for (size_t i = 0; i < drawn.items.size(); i++) {
            const ModelData::Batch& batch = drawn.data->batches[i];
            if (!batch.castsShadow || batch.from > 0 || batch.kind == ModelData::Kind::Clear || (drawn.still && !batch.parts) != still) continue;
            if (sun.Sees(batch.lowest, batch.highest, pose)) items.push_back(drawn.items[i].get());
        }
    }
}
