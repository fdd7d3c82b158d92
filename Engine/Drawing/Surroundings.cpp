/*
 * Works out the light, the air and the sky colors that a scene is seen in. Own starts from the
 * map's values or a clear day and lays the component's ambient color and sky material over them.
 * OfScene puts the sun lamp on top, and Now adds the hour that Sky tells and, last, the
 * component's fog and strengths. OfScene leaves out what Sky has decided, because Sky asks it how
 * dark the scene is by itself.
 */
#include "Surroundings.h"

#include "Engine/Scenes/Scene.h"
#include "Engine/Time/RunState.h"
#include "Light.h"
#include "Sky.h"

static std::vector<Surroundings*> active;
static int shadowTexels = 2048;
BEGINS_ANEW(shadowTexels)

void Surroundings::OnActivated() { active.push_back(this); }
void Surroundings::OnDeactivated() { std::erase(active, this); }

int Surroundings::ShadowTexels() { return shadowTexels; }
void Surroundings::SetShadowTexels(int count) {
    if (count < 0 || count > 4096)
        throw BadValue("a map of shadows has 0 to 4096 texels along a side, not " + std::to_string(count));
    shadowTexels = count;
}

Ref<Surroundings> Surroundings::Active() {
    const auto isHere = [](const Surroundings* one) { return one->Object()->InScene() == &Scenes::Active(); };
    // Searched from the back, so of several in the active scene the one activated last holds.
    const auto own = std::find_if(active.rbegin(), active.rend(), isHere);
    return own != active.rend() ? *own : nullptr;
}

namespace {
    constexpr Color Seen(uint32_t hex) {
        return {float(hex >> 16) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255};
    }
    // Squared, as light is added up in other numbers than colors are seen in: 0xb8 is 0.72 as
    // seen, 0.52 squared, and 0.26 at strength 0.5.
    constexpr Color Lit(uint32_t hex, float strength) { return (Seen(hex) * Seen(hex) * strength).WithAlpha(1); }
    float Brightness(const Color& color) { return color.r + color.g + color.b; }

    Air ClearDay() {
        Air day;
        day.toSun = Vector3{-0.48f, 0.76f, 0.5f}.Normalized();
        day.sun = Lit(0xffe2ae, 1.12f);
        day.sky = Lit(0xa8c6da, 0.62f);
        day.ground = Lit(0xb88f68, 0.4f);
        day.fogStart = 45;
        day.fogEnd = 900;
        day.fogMost = 0.88f;
        day.horizon = Seen(0xf1e4cb);
        day.middle = Seen(0x9fd2da);
        // Its parts add up to 1.47, above the 1.2 below which a zenith counts as evening; that of
        // Evening has 1.10.
        day.zenith = Seen(0x3588ba);
        day.glow = Seen(0xfff2d4);
        day.glowStrength = 0.5f;
        return day;
    }

    // The sun stands low, and the air is warm.
    Air Evening(Air place) {
        place.toSun = Vector3{-0.72f, 0.5f, -0.36f}.Normalized();
        place.sun = Lit(0xffb066, 1.35f);
        place.sky = Lit(0xa49ac0, 0.58f);
        place.ground = Lit(0xb8786a, 0.5f);
        place.horizon = Seen(0xf2b27c);
        place.middle = Seen(0xb9808a);
        place.zenith = Seen(0x4d4f7c);
        place.glow = Seen(0xffd79a);
        place.glowStrength = 0.75f;
        return place;
    }
    // Those that change with the time of day.
    constexpr Color Air::*Colors[] = {
        &Air::sun, &Air::sky, &Air::ground, &Air::horizon, &Air::middle, &Air::zenith, &Air::glow};

    // Fog, stars, lamps and turn stay those of the place. A part that Evening changes must be
    // taken back here and mixed in Between as well.
    Air Day(Air place) {
        const Air day = ClearDay();
        for (const auto part : Colors) place.*part = day.*part;
        place.toSun = day.toSun;
        place.glowStrength = day.glowStrength;
        return place;
    }

    Air Between(const Air& from, const Air& to, float share) {
        Air now = from;
        for (const auto part : Colors) now.*part = Color::Lerp(from.*part, to.*part, share);
        now.toSun = Vector3::Slerp(from.toSun, to.toSun, share).Normalized();
        now.glowStrength = Lerp(from.glowStrength, to.glowStrength, share);
        return now;
    }

    void TakeSky(const Material& sky, Air& light) {
        if (!sky) return;
        constexpr float byDay = 0.4f, atNight = 0.87f;
        const float thickness = sky.Has("_AtmosphereThickness") ? sky.GetFloat("_AtmosphereThickness") : byDay;
        // 0 up to a thickness of 0.4, 1 from 0.87 on; 0.635 is halfway. A color that the material
        // names itself is taken as it is, without darkening.
        const float night = Clamp01((thickness - byDay) / (atNight - byDay));
        const auto take = [&](const char* name, Color& part, uint32_t dark) {
            part = sky.Has(name) ? sky.GetColor(name) : Color::Lerp(part, Seen(dark), night);
        };
        take("_Horizon", light.horizon, 0x6d6488);
        take("_Middle", light.middle, 0x3f4470);
        take("_Zenith", light.zenith, 0x232748);
        if (sky.Has("_Glow")) light.glow = sky.GetColor("_Glow");
        if (sky.Has("_Stars")) light.stars = sky.GetColor("_Stars");
    }
}

const Material& Surroundings::SkyMaterial() {
    if (!_sky) {
        _sky = Material(Shading::Unlit, "sky");
        // With 0.4 the night share is 0, so merely asking for the material doesn't change the
        // light.
        _sky.SetFloat("_AtmosphereThickness", 0.4f);
    }
    return _sky;
}

Color Surroundings::AmbientColor() const {
    const Color light = Own().sky;
    return {std::sqrt(light.r), std::sqrt(light.g), std::sqrt(light.b)};
}
// The alpha of 1 marks the color as set, whatever alpha it came with.
void Surroundings::SetAmbientColor(const Color& color) { _ambient = color.WithAlpha(1); }

Air Surroundings::Own() const {
    const ModelData* data = map.empty() ? nullptr : ModelData::Find(map);
    Air light = data ? Air{data->surroundings} : ClearDay();
    if (_ambient.a > 0) {
        const Color sky = (_ambient * _ambient).WithAlpha(1);
        // The ground grows brighter or darker by as much as the sky does and keeps its hue. This
        // must come before the old sky is overwritten; the 0.01 keeps a black sky from dividing by
        // zero.
        light.ground = light.ground * (Brightness(sky) / std::max(0.01f, Brightness(light.sky)));
        light.sky = sky;
    }
    TakeSky(_sky, light);
    if (_heavens) light.turn = _heavens->Rotation();
    return light;
}

Air Surroundings::OfScene() {
    const Ref<Surroundings> own = Active();
    Air light = own ? own->Own() : ClearDay();
    if (const Ref<Light> sun = Light::Sun()) {
        // The lamp shines along its forward direction, so the sun lies the opposite way.
        light.toSun = -sun->Object()->Forward();
        light.sun = sun->color * sun->color * sun->Intensity();
    }
    return light;
}

Air Surroundings::Now() {
    Air now = OfScene();
    if (const float dusk = Sky::Dusk(); dusk >= 0) {
        // The scene's own look is one end of the change, and only the other end is made up. The
        // limit must be the one in Sky.cpp, or the two would disagree about which end the scene
        // is.
        const bool isEvening = Brightness(now.zenith) < 1.2f;
        now = isEvening ? Between(Day(now), now, dusk) : Between(now, Evening(now), dusk);
    }
    const Ref<Surroundings> own = Active();
    if (!own) return now;
    // Set after the dusk is mixed in, so these hold at any hour. 0 is a value of its own here;
    // only numbers below it leave the map's.
    if (own->fogStart >= 0) now.fogStart = own->fogStart;
    if (own->fogEnd >= 0) now.fogEnd = own->fogEnd;
    if (own->fogDensity >= 0) now.fogMost = Clamp01(own->fogDensity);
    if (own->fogColor.a > 0) now.horizon = own->fogColor;
    // Comes after fogDensity, so that switching the fog off wins over it.
    if (!own->fog) now.fogMost = 0;
    now.sky = now.sky * own->ambientIntensity;
    now.ground = now.ground * own->ambientIntensity;
    now.sun = now.sun * own->sunIntensity;
    now.lamps = own->lampIntensity;
    return now;
}
