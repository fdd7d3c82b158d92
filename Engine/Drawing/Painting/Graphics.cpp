/*
 * Starts the drawing library inside a window and context that exist already, and keeps its copies
 * of our textures up to date. Begin has to come before everything else but HasBegun, since the
 * rest reaches into the state it leaves. Upload keeps one copy per picture, found by the picture's
 * address, and sends only the rows that have changed since the last time.
 */
#include "Graphics.h"

#include <map>
#include <utility>

#include "Engine/Drawing/TextureData.h"
#include "Shaders.h"

namespace {
    struct State {
        Ogre::Root* root;
        Ogre::RenderWindow* window;
        Ogre::SceneManager* scene;
    };
    State* state = nullptr;  // stays until the program ends

    constexpr const char* RenderSystem = "/usr/lib/x86_64-linux-gnu/OGRE/RenderSystem_GL3Plus";
}

void Graphics::Begin(int width, int height) {
    if (state) return;
    (new Ogre::LogManager)->createLog("", true, false, true);
    auto* root = new Ogre::Root("", "", "");
    root->loadPlugin(RenderSystem);
    root->setRenderSystem(root->getAvailableRenderers().front());
    // The library is not to open a window by itself; the next lines wrap the one whose context is
    // current, so that must be current here.
    root->initialise(false);
    const Ogre::NameValuePairList window{{"currentGLContext", "true"}, {"externalGLControl", "true"}};
    Ogre::RenderWindow* target = root->createRenderWindow("window", unsigned(width), unsigned(height), false, &window);
    target->setAutoUpdated(false);
    state = new State{root, target, root->createSceneManager()};
}

bool Graphics::HasBegun() { return state; }
Ogre::RenderWindow& Graphics::Window() { return *state->window; }

// The library's own way resizes a window that it has made. This one isn't, and that ends the program.
void Graphics::FitWindow(int width, int height) {
    // The sizes are protected in the library. A derived type may name them, and the member
    // pointers it gets that way work on any target.
    struct Size : Ogre::RenderTarget {
        static void Set(Ogre::RenderTarget& target, unsigned width, unsigned height) {
            target.*& Size::mWidth = width;
            target.*& Size::mHeight = height;
        }
    };
    Ogre::RenderWindow& window = Window();
    if (int(window.getWidth()) == width && int(window.getHeight()) == height) return;
    Size::Set(window, unsigned(width), unsigned(height));
    // Viewports keep their size in pixels, worked out from the target's, so they have to be told.
    for (unsigned short i = 0; i < window.getNumViewports(); i++) window.getViewport(i)->_updateDimensions();
}

Ogre::SceneManager& Graphics::Scene() { return *state->scene; }

Ogre::TexturePtr Graphics::MakeTarget(const std::string& name, int width, int height, Ogre::PixelFormat format) {
    return Ogre::TextureManager::getSingleton().createManual(name, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D,
        unsigned(width), unsigned(height), 0, format, Ogre::TU_RENDERTARGET);
}

const Ogre::TexturePtr& Graphics::Upload(const Texture& texture) {
    struct Copy {
        Ogre::TexturePtr texture;
        long changes = -1;
        std::weak_ptr<Texture::Picture> source;
    };
    // Never destroyed, so no texture is released at the end of the program, when the library may
    // be gone.
    static auto& copies = *new std::map<const Texture::Picture*, Copy>;
    static const Texture white(1, 1, Color::White);
    static long made = 0;

    const Texture& shown = texture ? texture : white;
    Texture::Picture& picture = *shown.Data();
    picture.Complete();
    Copy& copy = copies[&picture];
    const auto drop = [](const Copy& old) {
        if (!old.texture) return;
        Shaders::Forget(old.texture);
        Ogre::TextureManager::getSingleton().remove(old.texture->getHandle());
    };
    // A new entry counts as expired too; it has no texture yet, so nothing is dropped.
    if (copy.source.expired()) drop(std::exchange(copy, {}));  // another picture lay at this place in memory before
    if (copy.changes == picture.changes && copy.texture) return copy.texture;

    const int height = picture.height;
    // Takes the changed rows and resets them for the next time. Rows 3 to 5 give 3 and 6; if none
    // are marked, `from` is not below `to` and nothing is sent.
    int from = std::min(std::exchange(picture.lowest, std::numeric_limits<int>::max()), height);
    int to = std::exchange(picture.highest, -1) + 1;
    if (!copy.texture) {
        from = 0;
        to = height;
        // Pictures that are gone make room for new ones.
        std::erase_if(copies, [&](auto& entry) {
            // The entry at hand has no source yet and would look gone, so it is spared by its
            // address.
            if (&entry.second == &copy || !entry.second.source.expired()) return false;
            drop(entry.second);
            return true;
        });
        copy.source = shown.Share();
        // The running number keeps names apart, as the library wants them to be unique.
        copy.texture = Ogre::TextureManager::getSingleton().createManual("picture " + std::to_string(made++),
            Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, unsigned(picture.width), unsigned(picture.height), 0,
            Ogre::PF_BYTE_RGBA, Ogre::TU_DYNAMIC_WRITE_ONLY);
    }
    // Of a large picture, such as the sheet of all letters, only a few rows change at a time.
    if (from < to) {
        const auto width = unsigned(picture.width);
        Texel* const first = &picture.Texels()[size_t(from) * width];
        const Ogre::PixelBox rows(width, unsigned(to - from), 1, Ogre::PF_BYTE_RGBA, first);
        copy.texture->getBuffer()->blitFromMemory(rows, Ogre::Box(0, unsigned(from), width, unsigned(to)));
    }
    copy.changes = picture.changes;
    // Refers into the map, so it holds until a later call drops this entry.
    return copy.texture;
}
