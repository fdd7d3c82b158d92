/*
 * Draws the window's picture whenever one is due, and single pictures of a camera into textures.
 * Both ways lead through DrawCamera, which sees to the shadows, hands light and lamps to the
 * shaders, gathers what can be seen and draws it. One studio serves all targets: its single queue
 * and camera are filled anew for each drawing, so drawings have to go one after another. The
 * models must have followed the scene before a camera draws them. In the window the worlds come
 * first, then the rehearsal and at last the flat things.
 */
#include "Painter.h"

#include <cmath>

#include "CanvasPainter.h"
#include "Engine/Drawing/Camera.h"
#include "Engine/Drawing/Light.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Drawing/TextureData.h"
#include "Engine/Log/Log.h"
#include "Engine/Program/Screen.h"
#include "Engine/Program/Window.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"
#include "LoosePainter.h"
#include "PictureFinisher.h"
#include "Rehearsal.h"
#include "ShadowPainter.h"
#include "SkyPainter.h"

namespace {
    const Frame::Work paint(Stage::Drawing, &Painter::Paint);

    // What draws, from the first picture to the end of the program.
    struct Studio {
        ModelPainter models;
        ShadowPainter shadows;
        SkyPainter sky;
        LoosePainter loose;
        CanvasPainter canvas;
        PictureFinisher finisher;
        Rehearsal rehearsal;
        ItemQueue* queue = new ItemQueue("seen");
        Ogre::Camera* camera;

        Studio() {
            Ogre::SceneManager& scene = Graphics::Scene();
            // This flag has to share a bit with the mask that AddViewport sets, or the library
            // would skip the queue and the picture would stay empty.
            queue->setVisibilityFlags(1);
            scene.getRootSceneNode()->attachObject(queue);
            camera = scene.createCamera("eye");
            scene.getRootSceneNode()->createChildSceneNode()->attachObject(camera);
            // With the view fixed at the identity, the matrix given to Draw has to do the whole
            // way into the picture. So Draw can also take the identity, for things that are
            // already laid out in the picture's own range.
            camera->setCustomViewMatrix(true, Ogre::Affine3::IDENTITY);
        }
        Ogre::Viewport* AddViewport(Ogre::RenderTarget& target) {
            Ogre::Viewport* viewport = target.addViewport(camera);
            viewport->setOverlaysEnabled(false);
            viewport->setSkiesEnabled(false);
            viewport->setVisibilityMask(1);
            return viewport;
        }
        // Borrows the items for one drawing: the queue is emptied right afterwards, so that it
        // keeps no pointer to something that may be gone by the next picture. Several calls may go
        // into one viewport; whether a later one wipes the earlier depends on the clearing that
        // the caller has set.
        void Draw(Ogre::RenderTarget& target, Ogre::Viewport& viewport, const Ogre::Matrix4& toPicture,
            std::vector<Item*> items) {
            camera->setCustomProjectionMatrix(true, toPicture);
            queue->Show(std::move(items));
            target._updateViewport(&viewport);
            queue->Show({});
        }
    };
    // Made at the first call and never deleted, so its parts aren't torn down while the program
    // ends. The constructor needs the scene, which is why Paint calls Graphics::Begin first and
    // Render turns back if graphics haven't begun.
    Studio& TheStudio() {
        static Studio& studio = *new Studio;
        return studio;
    }

    // The light that comes round figures from behind: paler than that of sun and sky, so that it never is red. Its
    // width is a pixel, or in large pictures as much as a pixel is in one 720 high.
    Ogre::Vector4 EdgeOf(const Air& light, float day, int height) {
        const Color around = light.sky + light.sun * 0.5f;
        // The floor of 0.01 keeps the division below from failing in full darkness. By day, a part
        // with a quarter of the strongest one's light gets sqrt(0.25) = 0.5, and then 0.7 after
        // going 0.4 of the way to white.
        const float most = std::max({around.r, around.g, around.b, 0.01f}), bright = Lerp(0.38f, 1.f, day);
        const auto pale = [&](float part) { return bright * Lerp(std::sqrt(part / most), 1.f, 0.4f); };
        return {pale(around.r), pale(around.g), pale(around.b), 2 / float(std::min(height, 720))};
    }

    // The shaders keep one set of these values for all targets, so each camera has to share its
    // own before it draws.
    void ShareLight(const View& view, const Air& light) {
        const auto share = [](const char* name, const Color& c) { Shaders::Share(name, Ogre::Vector3(c.r, c.g, c.b)); };
        share("sun", light.sun);
        share("sky", light.sky);
        share("ground", light.ground);
        share("horizon", light.horizon * light.horizon);
        Shaders::Share("toSun", ToLibrary(light.toSun.Normalized()));
        Shaders::Share("fog", Ogre::Vector3(light.fogStart, light.fogEnd, light.fogMost));
        Shaders::Share("eye", ToLibrary(view.eye));
        constexpr float clearDay = 2.5f;
        const Color all = light.sun + light.sky;
        // From 0 in the dark to 1 once the parts of sun and sky add up to 2.5; a sum of 1.25 gives
        // 0.5.
        const float day = Clamp01((all.r + all.g + all.b) / clearDay);
        Shaders::Share("hour", Ogre::Vector2(light.lamps, day));
        Shaders::Share("edge", EdgeOf(light, day, view.height));
        // Wrapped while still a double, so that the drift stays smooth however long the program
        // runs. The two shifts start again at 0 after about 53 and 91 seconds, which goes
        // unnoticed if the waves repeat after 1.
        const double now = Time::Now();
        // The small waves drift by 0.35 m a second.
        Shaders::Share("drift", Ogre::Vector2(float(std::fmod(now * 0.019, 1)), float(std::fmod(now * 0.011, 1))));
    }

    // The lamps nearest to the eye; the others are seen by their
    // glow alone. Who is about to join those has no light any more.
    void ShareLamps(const View& view) {
        std::vector<Light*> lights;
        for (Light* light : Light::All())
            if (light->Intensity() > 0) lights.push_back(light);
        const size_t count = std::min<size_t>(lights.size(), Shaders::MostLamps);
        // One more than can shine, if there is one: the nearest lamp left out has to be sorted
        // too, as the fading below measures against it.
        const size_t known = std::min(lights.size(), count + 1);
        const auto away = [&](const Light* light) { return Vector3::Distance(light->Object()->Position(), view.eye); };
        std::ranges::partial_sort(lights, lights.begin() + long(known), {}, away);
        constexpr float fades = 3;  // meters
        // Both lists have their full length even with few lamps, so that none of an earlier
        // camera's lamps stays behind. Unused entries are black.
        std::vector<Ogre::Vector4> places(Shaders::MostLamps, {0, 0, 0, 1});
        std::vector<Ogre::Vector4> colors(Shaders::MostLamps, Ogre::Vector4::ZERO);
        for (size_t i = 0; i < count; i++) {
            const Vector3 place = lights[i]->Object()->Position();
            places[i] = {place.x, place.y, place.z, lights[i]->range};
            // If the nearest lamp left out is 20 m away, one at 17 m shines fully, one at 18.5 m
            // by half and one at 20 m not at all. So two lamps can change places without a jump in
            // the light. With no lamp left out, nothing fades.
            const float share = known > count ? Clamp01((away(lights[count]) - away(lights[i])) / fades) : 1;
            colors[i] = ToLibrary(lights[i]->color * lights[i]->color * (lights[i]->Intensity() * share));
        }
        Shaders::ShareList("lampPlaces", places);
        Shaders::ShareList("lampColors", colors);
    }

    // A place that is no number would end the program in the library.
    bool CanSee(const Camera& camera, const Ogre::Matrix4& toPicture) {
        static Ref<SceneObject> blind;
        if (std::isfinite(toPicture.determinant())) return true;
        // Remembers whom it complained about last, so that the same object doesn't fill the log
        // with a line for each picture.
        if (std::exchange(blind, camera.Object()) != camera.Object())
            ::Log::Error("\"" + camera.Object()->Name() + "\" can't draw: its place or its view is no number.");
        return false;
    }

    void DrawCamera(const Camera& camera, Ogre::RenderTarget& target, Ogre::Viewport& viewport, int width, int height) {
        Studio& studio = TheStudio();
        const View view = View::From(camera, width, height);
        const Ogre::Matrix4 toPicture = view.ToPicture();
        if (!CanSee(camera, toPicture)) return;
        const Air light = Surroundings::Now();
        const bool withSky = camera.clearing == Clearing::Sky;
        // A camera with another clearing leaves the shadows as they are, so what it draws over a
        // world still uses those of the camera before.
        if (withSky) {
            if (!Surroundings::Active() || Surroundings::Active()->shadows)
                studio.shadows.Paint(studio.models, view, light);
            else studio.shadows.Clear();
        }
        ShareLight(view, light);
        ShareLamps(view);

        std::vector<Item*> items;
        // Has to come after the shadows are painted, since their reach decides where the models
        // look them up.
        studio.models.AddItems(view, studio.shadows.Reach(), items);
        if (withSky) items.push_back(&studio.sky.ItemFor(light));
        const Viewer viewer{view.eye, view.turn, view.fieldOfView, view.aspect, height, camera.layers,
            light.toSun.Normalized(), light.sun, light.sky, light.ground};
        studio.loose.AddItems(viewer, items);
        // Keeps what earlier cameras drew and clears the depth alone, so that this camera's things
        // come over all of it.
        const bool keepsColors = camera.clearing == Clearing::Depth;
        viewport.setClearEveryFrame(true, keepsColors ? Ogre::FBT_DEPTH : Ogre::FBT_COLOUR | Ogre::FBT_DEPTH);
        const Color& behind = withSky ? light.horizon : camera.background;
        viewport.setBackgroundColour(Ogre::ColourValue(behind.r, behind.g, behind.b, withSky ? 1 : behind.a));
        studio.Draw(target, viewport, toPicture, std::move(items));

        const Ref<PostEffects> effects = camera.Object()->Get<PostEffects>();
        if (!effects || !effects->IsActive() || !(effects->Now().focalLength > 0 || effects->Now().bloom)) return;
        // The effects are a second drawing over the first in the same viewport; clearing would
        // wipe the picture that they are to finish.
        viewport.setClearEveryFrame(false);
        Item& finished =
            studio.finisher.WithEffects(viewport.getActualWidth(), viewport.getActualHeight(), view, effects->Now());
        studio.Draw(target, viewport, Ogre::Matrix4::IDENTITY, {&finished});
    }
}

// Where a world is drawn that has fewer pixels than the window.
static const Ogre::TexturePtr& SmallPicture(int width, int height) {
    static auto& picture = *new Ogre::TexturePtr;
    // One picture is kept and replaced when another size is asked for, so a texture from an
    // earlier call is gone after a call with a new size.
    if (picture && int(picture->getWidth()) == width && int(picture->getHeight()) == height) return picture;
    if (picture) {
        Shaders::Forget(picture);
        Ogre::TextureManager::getSingleton().remove(picture->getHandle());
    }
    static int made = 0;
    // The number gives each picture a name of its own, as the library doesn't take the same name
    // twice.
    picture = Graphics::MakeTarget("small world " + std::to_string(made++), width, height, Ogre::PF_BYTE_RGBA);
    Ogre::RenderTarget& target = *picture->getBuffer()->getRenderTarget();
    target.setAutoUpdated(false);
    TheStudio().AddViewport(target);
    return picture;
}

// A smaller one is stretched before anything flat comes over it.
static void DrawWorld(const std::vector<Ref<Camera>>& cameras, Ogre::RenderWindow& window, Ogre::Viewport& viewport) {
    if (Screen::WorldScale() == 1) {
        for (const Ref<Camera>& camera : cameras)
            DrawCamera(*camera, window, viewport, Window::Width(), Window::Height());
        return;
    }
    // At a scale of 0.75, 1920 by 1080 become 1440 by 810. At least one pixel is left, since a
    // texture can't have a side of 0.
    const auto scaled = [](int pixels) { return std::max(1, int(float(pixels) * Screen::WorldScale())); };
    const int width = scaled(Window::Width()), height = scaled(Window::Height());
    const Ogre::TexturePtr& picture = SmallPicture(width, height);
    Ogre::RenderTarget& small = *picture->getBuffer()->getRenderTarget();
    for (const Ref<Camera>& camera : cameras) DrawCamera(*camera, small, *small.getViewport(0), width, height);
    viewport.setClearEveryFrame(false);
    TheStudio().Draw(window, viewport, Ogre::Matrix4::IDENTITY, {&TheStudio().finisher.Stretched(picture)});
}

// Behind the first picture of a world, which has a shadow map
// then. The driver makes programs anew for each kind of target.
static void Rehearse(Ogre::RenderWindow& window, Ogre::Viewport& viewport) {
    Studio& studio = TheStudio();
    std::vector<Item*> items = studio.rehearsal.Items(studio.shadows.Reach());
    if (items.empty()) return;
    if (studio.shadows.Reach()) studio.shadows.Add(items);
    studio.loose.AddRehearsal(items);
    Ogre::RenderTarget& small = *SmallPicture(16, 16)->getBuffer()->getRenderTarget();
    // The window holds the finished world by now, and the last camera may have left the clearing
    // on.
    viewport.setClearEveryFrame(false);
    studio.Draw(window, viewport, Ogre::Matrix4::IDENTITY, items);
    studio.Draw(small, *small.getViewport(0), Ogre::Matrix4::IDENTITY, items);
}

void Painter::Paint() {
    if (!Window::IsPictureDue()) return;
    Graphics::Begin(Window::Width(), Window::Height());
    Studio& studio = TheStudio();
    Ogre::RenderWindow& window = Graphics::Window();
    static Ogre::Viewport* const viewport = studio.AddViewport(window);
    Graphics::FitWindow(Window::Width(), Window::Height());

    // Before any camera draws, so that all of them show the models in the same state.
    studio.models.Follow();
    Window::Show();  // the former picture, which the drawing threads went on with until now
    window._beginUpdate();
    const std::vector<Ref<Camera>> cameras = Camera::All();
    if (!cameras.empty()) {
        DrawWorld(cameras, window, *viewport);
        Rehearse(window, *viewport);
    }

    std::vector<Item*> flat;
    studio.canvas.AddItems(Screen::Width(), Screen::Height(), flat);
    // Over a world nothing is cleared, or the flat things would stand on black.
    viewport->setClearEveryFrame(cameras.empty(), Ogre::FBT_COLOUR | Ogre::FBT_DEPTH);
    viewport->setBackgroundColour(Ogre::ColourValue::Black);
    // Without cameras this is done even with nothing to show, because the clearing happens in the
    // drawing; otherwise old pixels would stay in the window.
    if (!flat.empty() || cameras.empty()) studio.Draw(window, *viewport, Ogre::Matrix4::IDENTITY, std::move(flat));
    window._endUpdate();
    Window::Finish();
}

Texture Painter::Render(const Camera& camera, int width, int height) {
    if (!Graphics::HasBegun()) return {};
    Texture picture(width, height);  // whose size has its limits
    // Read back, as the texture may have become smaller than asked for; target, view and copy have
    // to agree with its real size.
    width = picture.Width();
    height = picture.Height();
    const Ogre::TexturePtr target = Graphics::MakeTarget("render", width, height, Ogre::PF_BYTE_RGBA);
    Ogre::RenderTarget& into = *target->getBuffer()->getRenderTarget();
    into.setAutoUpdated(false);
    Ogre::Viewport* viewport = TheStudio().AddViewport(into);
    into._beginUpdate();
    TheStudio().models.Follow();
    DrawCamera(camera, into, *viewport, width, height);
    into._endUpdate();

    // Writes straight into the texels of the picture, which therefore have to lie as four bytes
    // each in this order. The target can be removed only after this.
    into.copyContentsToMemory(Ogre::Box(0, 0, unsigned(width), unsigned(height)),
        Ogre::PixelBox(unsigned(width), unsigned(height), 1, Ogre::PF_BYTE_RGBA, picture.Data()->Texels().data()));
    Ogre::TextureManager::getSingleton().remove(target->getHandle());
    // The library begins with the upper row.
    std::vector<Texel>& texels = picture.Data()->Texels();
    // Swaps the rows from the outside inwards. Of 5 rows, 0 changes with 4 and 1 with 3, while row
    // 2 stays where it is.
    for (int row = 0; row < height / 2; row++) {
        const auto upper = texels.begin() + long(row) * width;
        std::swap_ranges(upper, upper + width, texels.end() - long(row + 1) * width);
    }
    return picture;
}
