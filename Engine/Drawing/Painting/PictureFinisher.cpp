/*
 * Copies what has been drawn so far out of the frame buffer into two textures, and hands back a
 * rectangle that covers the target and draws a picture again. WithEffects has Take fill the color
 * and depth textures first and then dresses the rectangle in them; Stretched copies nothing and
 * wears the picture it is given. Both return the same item, so the next call changes what the last
 * one gave back.
 */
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
    // Two floats make a corner, 8 bytes. They lie in clip space, so -1 to 1 spans the target
    // without a camera.
    const auto vertices = manager.createVertexBuffer(8, 4, Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    vertices->writeData(0, sizeof corners, corners);
    _corners->vertexBufferBinding->setBinding(0, vertices);
    const auto indices =
        manager.createIndexBuffer(Ogre::HardwareIndexBuffer::IT_16BIT, 6, Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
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
                // Before the removal, since Forget finds materials by the texture's name.
                Shaders::Forget(old);
                manager.remove(old->getHandle());
            }
        const auto make = [&](const char* name, int levels, Ogre::PixelFormat format) {
            return manager.createManual(name + std::to_string(made), Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D,
                unsigned(width), unsigned(height), levels, format, Ogre::TU_DYNAMIC_WRITE_ONLY);
        };
        // A new number gives each size new names, because Shaders::Material keeps its materials
        // under the texture's name.
        made++;
        // Five smaller levels, as the bloom in the pixel program reads down to level 5.
        _colors = make("taken colors ", 5, Ogre::PF_BYTE_RGBA);
        _depth = make("taken depth ", 0, Ogre::PF_DEPTH32);
    }
    static const auto choose = PFNGLACTIVETEXTUREPROC(SDL_GL_GetProcAddress("glActiveTexture"));
    static const auto ask = decltype(&glGetIntegerv)(SDL_GL_GetProcAddress("glGetIntegerv"));
    static const auto bind = decltype(&glBindTexture)(SDL_GL_GetProcAddress("glBindTexture"));
    static const auto copy = decltype(&glCopyTexSubImage2D)(SDL_GL_GetProcAddress("glCopyTexSubImage2D"));
    static const auto blur = PFNGLGENERATEMIPMAPPROC(SDL_GL_GetProcAddress("glGenerateMipmap"));
    const auto take = [&](const Ogre::TexturePtr& into) {
        GLuint texture;
        into->getCustomAttribute("GLID", &texture);
        bind(GL_TEXTURE_2D, texture);
        copy(GL_TEXTURE_2D, 0, 0, 0, 0, 0, width, height);
    };
    GLint chosen;
    ask(GL_ACTIVE_TEXTURE, &chosen);
    choose(GL_TEXTURE15);  // nothing is drawn with this unit, so the library's own bindings stay as it knows them
    take(_colors);
    // Works on the texture that is bound, so it must come before the depth is taken.
    blur(GL_TEXTURE_2D);
    take(_depth);
    choose(GLenum(chosen));
}

Item& PictureFinisher::WithEffects(int width, int height, const View& view, const PostEffects::Shown& effects) {
    Take(width, height);
    _item->SetMaterial(Shaders::Material(Shaders::Finish, _colors, _depth));
    _item->Set(Item::Look, {effects.focusDistance, effects.focalLength, effects.bloom ? 1.f : 0.f, 0});
    // The program needs both planes to turn depth back into distance.
    _item->Set(Item::Paint, {view.nearPlane, view.farPlane, 0, 0});
    return *_item;
}

Item& PictureFinisher::Stretched(const Ogre::TexturePtr& picture) {
    _item->SetMaterial(Shaders::Material(Shaders::Stretched, picture));
    return *_item;
}
