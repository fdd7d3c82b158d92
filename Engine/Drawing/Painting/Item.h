#pragma once
#include "Shaders.h"

// Something that is drawn with one call.
class Item : public Ogre::Renderable {
public:
    // What is drawn earlier; within one, nearer things come first, and see-through ones last. `Passing` gives way to
    // another form of itself. Of water the sea comes first, then what lies on it.
    enum Order { Solid = 10, Behind = 20, Passing = 22, Water = 25, SeeThrough = 30, Over = 40 };

    Item(const Ogre::MaterialPtr& material, Order order);
    ~Item() override;

    void SetVertices(Ogre::VertexData* vertices) { _operation.vertexData = vertices; }
    void SetVertices(
        Ogre::VertexData* vertices, const Ogre::HardwareIndexBufferSharedPtr& indices, size_t first, size_t count);
    void SetFaces(const Ogre::HardwareIndexBufferSharedPtr& indices, size_t first, size_t count);
    void SetMaterial(const Ogre::MaterialPtr& material) { _material = material; }

    // Constants that each item has for itself.
    enum Constant { Place, Look, Paint, Stretch, Shine, Waves, Lights };
    void Set(Constant constant, const Ogre::Vector4& value) { _constants[constant] = value; }
    const Ogre::Vector4& Get(Constant constant) const { return _constants[constant]; }
    // For Shaders::Fading: how dense it is.
    void Fade(float share) { _constants[Paint].w = share; }

    std::vector<Ogre::Affine3> parts{Ogre::Affine3::IDENTITY};
    struct Light {                        // that falls on a part
        Ogre::Vector4 lamps{0, 0, 0, 1};  // and the share of the sky's that arrives
        // On average, shorter than 1 where they stand on several sides. Behind it stands 1 for who stands out.
        Ogre::Vector4 toLamps{0, 0, 0, 0};
    };
    std::vector<Light> lights{{}};
    float away = 0;  // from the eye, squared
    Order order;

    // The same faces at the same places, in another material.
    Item& Again(const Ogre::MaterialPtr& material, Order order);

    const Ogre::MaterialPtr& getMaterial() const override { return _material; }
    void getRenderOperation(Ogre::RenderOperation& operation) override;
    void getWorldTransforms(Ogre::Matrix4* matrices) const override {
        std::copy(Shown().parts.begin(), Shown().parts.end(), matrices);
    }
    unsigned short getNumWorldTransforms() const override { return (unsigned short)(Shown().parts.size()); }
    Ogre::Real getSquaredViewDepth(const Ogre::Camera*) const override { return away; }
    const Ogre::LightList& getLights() const override;
    void _updateCustomGpuParameter(const Ogre::GpuProgramParameters::AutoConstantEntry& entry,
        Ogre::GpuProgramParameters* parameters) const override;
    void postRender(Ogre::SceneManager*, Ogre::RenderSystem*) override;

private:
    Ogre::MaterialPtr _material;
    Ogre::Vector4 _constants[Lights] = {
        {0, 0, 0, 0}, {1, 1, 0, 0}, {1, 1, 1, 1}, {1, 1, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}};
    Ogre::RenderOperation _operation;
    Ogre::IndexData _indices;
    std::unique_ptr<Item> _again;
    const Item* _first = nullptr;  // whose faces it shows; none: its own
    const Item& Shown() const { return _first ? *_first : *this; }
};

// Hands the items of one view to the library.
class ItemQueue : public Ogre::MovableObject {
public:
    explicit ItemQueue(const char* name) : MovableObject(name) { _bounds.setInfinite(); }
    void Show(std::vector<Item*> items);

    const Ogre::String& getMovableType() const override;
    const Ogre::AxisAlignedBox& getBoundingBox() const override { return _bounds; }
    Ogre::Real getBoundingRadius() const override { return 1e6; }
    void _updateRenderQueue(Ogre::RenderQueue* queue) override;
    void visitRenderables(Ogre::Renderable::Visitor*, bool) override {}

private:
    std::vector<Item*> _items;
    Ogre::AxisAlignedBox _bounds;
};
