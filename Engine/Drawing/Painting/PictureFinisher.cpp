#include "PictureFinisher.h"

#include <SDL_opengl.h>
#include <SDL_video.h>

PictureFinisher::PictureFinisher() {
    constexpr float corners[] = {-1, -1, 1, -1, 1, 1, -1, 1};
    constexpr uint16_t order[] = {0, 1, 2, 0, 2, 3};
    auto& manager = Ogre::HardwareBufferManager::getSingleton();
    _corners = std::make_unique<Ogre::VertexData>();
    _corners->vertexCount = 4;
    _corners->vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT2, Ogre::VES_POSITION);
    const auto vertices = manager.createVertexBuffer(8, 4, Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    vertices->writeData(0, sizeof corners, corners);
    _corners->vertexBufferBinding->setBinding(0, vertices);
    const auto indices = manager.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_16BIT, 6, Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    indices->writeData(0, sizeof order, order);
    _item = std::make_unique<Item>(Ogre::MaterialPtr(), Item::Over);
    _item->SetVertices(_corners.get(), indices, 0, 6);
}

void PictureFinisher::Take(int width, int height) {
    if (!_colors || int(_colors->getWidth()) != width || int(_colors->getHeight()) != height) {
        static int made = 0;
        auto& manager = Ogre::TextureManager::getSingleton();
        for (const Ogre::TexturePtr& old : {_colors, _depth})
            if (old) {
                Shaders::Forget(old);
                manager.remove(old->getHandle());
            }
        const auto make = [&](const char* name, int levels, Ogre::PixelFormat format) {
            return manager.createManual(
                name + std::to_string(made), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, unsigned(width), unsigned(height), levels, format, Ogre::TU_DYNAMIC_WRITE_ONLY);
        };
        made++;
        _colors = make("taken colors ", 5, Ogre::PF_BYTE_RGBA);
        _depth = make("taken depth ", 0, Ogre::PF_DEPTH32);
    }
    // These name the texture that they work on, so that the library's own bindings stay as it knows them.
    using Copy = void (*)(GLuint, GLint, GLint, GLint, GLint, GLint, GLsizei, GLsizei);
    static const auto copy = Copy(SDL_GL_GetProcAddress("glCopyTextureSubImage2D"));
    static const auto blur = reinterpret_cast<void (*)(GLuint)>(SDL_GL_GetProcAddress("glGenerateTextureMipmap"));
    GLuint colors, depth;
    _colors->getCustomAttribute("GLID", &colors);
    copy(colors, 0, 0, 0, 0, 0, width, height);
    blur(colors);
    _depth->getCustomAttribute("GLID", &depth);
    copy(depth, 0, 0, 0, 0, 0, width, height);
}

Item& PictureFinisher::WithEffects(int width, int height, const View& view, const PostEffects::Shown& effects) {
    Take(width, height);
    _item->SetMaterial(Shaders::Material(Shaders::Finish, _colors, _depth));
    _item->Set(Item::Look, {effects.focusDistance, effects.focalLength, effects.bloom ? 1.f : 0.f, 0});
    _item->Set(Item::Paint, {view.nearPlane, view.farPlane, 0, 0});
    return *_item;
}

Item& PictureFinisher::Stretched(const Ogre::TexturePtr& picture) {
    _item->SetMaterial(Shaders::Material(Shaders::Stretched, picture));
    return *_item;
}
