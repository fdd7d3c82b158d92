/*
 * Keeps three depth maps as the sun sees them: `_still` with what rests, `_next` on which its
 * successor grows share by share, and `_whole`, which the shaders read. Paint decides whether a
 * new map is due, has DrawShare add to it, then mends `_whole` from `_still` where moving things
 * were drawn a frame ago, and draws those anew. A finished `_next` trades places with `_still`.
 * `_reach` is the view that `_still` and `_whole` were drawn from, so it must change together with
 * them.
 */
#include "ShadowPainter.h"

#include <SDL_opengl.h>
#include <SDL_video.h>

#include "Engine/Drawing/Light.h"
#include "Engine/Drawing/Surroundings.h"

namespace {
    constexpr float Away = 200, Ahead = 0.36f;  // the map lies before the eye: so many spans ahead of it
    constexpr float Leap = 6;                   // meters that nobody goes within a frame: the eye is elsewhere now

    // Below 30 degrees a sun that goes on by steps would make shadows
    // leap: from there on they grow as evenly as they did above.
    Vector3 ForShadows(const Vector3& toSun) {
        constexpr float low = 30 / Degrees;
        const float height = std::asin(Clamp(toSun.Normalized().y, -1.f, 1.f));
        if (height >= low) return toSun;
        // Shadow length for a height of 1. Below 30 degrees it follows the tangent of the
        // cotangent: 1.73 at 30 degrees, 3.13 at 10 where the true length is 5.67, and 3.83 at 0
        // where it would be endless.
        const float length = 1 / std::tan(low) + (low - height) / (std::sin(low) * std::sin(low));
        const Vector3 flat = Vector3{toSun.x, 0, toSun.z}.Normalized() * length;
        return {flat.x, 1, flat.z};
    }
}

ShadowPainter::ShadowPainter() {
    Ogre::SceneManager& scene = Graphics::Scene();
    _queue = new ItemQueue("casters");
    _queue->setVisibilityFlags(2);
    scene.getRootSceneNode()->attachObject(_queue);
    _camera = scene.createCamera("sun");
    scene.getRootSceneNode()->createChildSceneNode()->attachObject(_camera);
    // ToPicture goes from the world straight to the picture, so the whole way lies in the
    // projection and the view must add nothing.
    _camera->setCustomViewMatrix(true, Ogre::Affine3::IDENTITY);
}

void ShadowPainter::MakeMaps(int size) {
    if (_size == size) return;
    const auto make = [&](const std::string& name) {
        const Ogre::TexturePtr map = Graphics::MakeTarget(name + std::to_string(size), size, size, Ogre::PF_DEPTH16);
        Ogre::RenderTarget* target = map->getBuffer()->getRenderTarget();
        target->setAutoUpdated(false);
        Ogre::Viewport* viewport = target->addViewport(_camera);
        // Shares and moving things are drawn over what is there already; DrawShare clears by hand
        // before the first share.
        viewport->setClearEveryFrame(false);
        viewport->setOverlaysEnabled(false);
        viewport->setSkiesEnabled(false);
        viewport->setMaterialScheme(Shaders::DepthScheme);
        viewport->setVisibilityMask(2);
        return map;
    };
    const Ogre::TexturePtr before[] = {_still, _next, _whole};
    _still = make("still shadows ");
    _next = make("next shadows ");
    _whole = make("shadows ");
    Shaders::SetShadowMap(_whole);
    for (const Ogre::TexturePtr& map : before)
        if (map) Ogre::TextureManager::getSingleton().remove(map->getHandle());
    _size = size;
    // The new textures hold no map yet: without a reach, Paint draws one at once in a single
    // share.
    _reach.reset();
}

// What nearly touches is one.
void ShadowPainter::Rectangle::AddTo(std::vector<Rectangle>& all) const {
    for (Rectangle& other : all) {
        const Rectangle both{std::min(left, other.left), std::min(bottom, other.bottom), std::max(right, other.right),
            std::max(top, other.top)};
        // Two squares of 10 by 10 side by side cover 200 texels together and become one; with a
        // gap of one texel it would be 210, and they stay apart.
        if (both.Area() <= Area() + other.Area()) return void(other = both);
    }
    if (Area() > 0) all.push_back(*this);
}

void ShadowPainter::Begin(const Vector3& middle, const ModelData::Surroundings& light, int shares) {
    _middle = middle;
    _toSun = light.toSun;
    View sun;
    const Vector3 from = ForShadows(_toSun).Normalized();
    sun.turn = Quaternion::Look(-from);
    sun.eye = middle + from * Away;
    sun.orthographicSize = light.shadowSpan / 2;
    sun.aspect = 1;
    sun.nearPlane = 1;
    sun.farPlane = 2 * Away;
    _nextReach = sun;
    _shares = shares;
    _done = 0;
}

void ShadowPainter::DrawShare(ModelPainter& models) {
    // Noted before the first share, so that what changes during the later ones still counts as a
    // change for Paint.
    if (!_done) {
        _world = models.WorldVersion();
        _left = models.LeftVersion();
    }
    std::vector<Item*> still;
    models.AddResting(*_nextReach, still, _done, _shares);
    if (!_done) _next->getBuffer()->getRenderTarget()->getViewport(0)->clear(Ogre::FBT_DEPTH);
    Draw(_next, *_nextReach, std::move(still));
    if (++_done < _shares) return;
    // The old still map becomes the canvas of the next one. `_whole` is then copied anew in full,
    // and the rectangles are dropped, as they were measured on the old map.
    std::swap(_still, _next);
    models.TakeNextMap();
    _reach = std::exchange(_nextReach, {});
    CopyStill({{0, 0, _size, _size}});
    _touched.clear();
}

void ShadowPainter::Draw(const Ogre::TexturePtr& map, const View& sun, std::vector<Item*> items) {
    Shaders::Share("toShadow", sun.ToPicture());
    _camera->setCustomProjectionMatrix(true, sun.ToPicture());
    _queue->Show(std::move(items));
    map->getBuffer()->getRenderTarget()->update(false);
    _queue->Show({});
}

void ShadowPainter::CopyStill(const std::vector<Rectangle>& places) {
    static const auto bind = PFNGLBINDFRAMEBUFFERPROC(SDL_GL_GetProcAddress("glBindFramebuffer"));
    static const auto copy = PFNGLBLITFRAMEBUFFERPROC(SDL_GL_GetProcAddress("glBlitFramebuffer"));
    const auto readFrom = [](const Ogre::TexturePtr& map) {
        GLuint frame;
        map->getBuffer()->getRenderTarget()->getCustomAttribute("GL_FBOID", &frame);
        bind(GL_READ_FRAMEBUFFER, frame);
    };
    if (places.empty()) return;
    // Setting the viewport makes Ogre bind the framebuffer of `_whole`, which is what the copy
    // writes to.
    Ogre::Root::getSingleton().getRenderSystem()->_setViewport(_whole->getBuffer()->getRenderTarget()->getViewport(0));
    readFrom(_still);
    for (const auto& [left, bottom, right, top] : places)
        copy(left, bottom, right, top, left, bottom, right, top, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    readFrom(_whole);  // as the library knows it
}

ShadowPainter::Rectangle ShadowPainter::Covered(const View& sun, const Bounds& space) const {
    const Vector3 middle = Pose{sun.eye, sun.turn}.PointFromOutside(space.Middle()), half = space.Size() / 2;
    const auto reach = [&](const Vector3& axis) {
        return std::abs(axis.x) * half.x + std::abs(axis.y) * half.y + std::abs(axis.z) * half.z;
    };
    const float wide = reach(sun.turn * Vector3::Right), high = reach(sun.turn * Vector3::Up);
    const auto texel = [&](float meters) {
        return Clamp(int((meters / sun.orthographicSize / 2 + 0.5f) * float(_size)), 0, _size);
    };
    // Right and top are exclusive, hence the 1 more. A box wholly beyond the right edge gets left
    // and right both at `_size`, an empty rectangle that AddTo doesn't list.
    return {texel(middle.x - wide), texel(middle.y - high), std::min(texel(middle.x + wide) + 1, _size),
        std::min(texel(middle.y + high) + 1, _size)};
}

void ShadowPainter::Paint(ModelPainter& models, const View& view, const ModelData::Surroundings& light) {
    const Ref<Light> source = Light::Sun();
    const int texels = Surroundings::ShadowTexels();
    if (!texels || (source && !source->shadows)) return Clear();
    MakeMaps(source && source->shadowDetail == ShadowDetail::High ? std::min(texels, 1024) : texels);
    const Vector3 ahead = view.turn * Vector3::Forward;
    Vector3 middle = view.eye + Vector3{ahead.x, 0, ahead.z}.Normalized() * (light.shadowSpan * Ahead);
    // The map moves in large steps, and seldom. Who turns round fast needs it soon, who looks from elsewhere at once.
    const float away = Vector3::Distance(middle, _middle) / light.shadowSpan;
    const bool hasLeapt = Vector3::Distance(view.eye, std::exchange(_eye, view.eye)) > Leap;
    const bool isOther = !_reach || (hasLeapt && away > 0.15f) || away > 1 || _world != models.WorldVersion() ||
        _reach->orthographicSize != light.shadowSpan / 2 || Vector3::Dot(light.toSun, _toSun) < 0.99f;
    const bool hasLeft = _left != models.LeftVersion();
    // With a span of 100 meters, a middle that is 20 off brings a new map over 12 frames, 35 off
    // one over 4, and 110 off one at once. After a leap, 20 is enough for one at once.
    if (isOther) Begin(middle, light, 1);
    else if (!_nextReach && (hasLeft || away > 0.15f || _toSun != light.toSun || models.IsMapDue()))
        Begin(middle, light, hasLeft || away > 0.3f ? 4 : 12);
    if (_nextReach) DrawShare(models);

    // `_reach` is set by now: without it isOther held, and a single share has just finished a map.
    const View& sun = *_reach;
    // Drawing a share leaves the next map's matrix in here; the shaders need that of the map in
    // use.
    Shaders::Share("toShadow", sun.ToPicture());
    CopyStill(_touched);
    _touched.clear();
    std::vector<Item*> moving;
    const Vector3 toSun = light.toSun.Normalized();
    // Where a shadow goes while it falls one meter. The divisor stays at 0.01 or more, so a sun at
    // the horizon gives about 100 meters and not an endless way.
    const Vector3 way = -toSun / std::max(toSun.y, 0.01f);
    for (const Bounds& space : models.AddMoving(sun, view, way, light.waterLevel, moving))
        Covered(sun, space).AddTo(_touched);
    if (!moving.empty()) Draw(_whole, sun, std::move(moving));
}

void ShadowPainter::Clear() {
    _reach.reset();
    _nextReach.reset();
}
