#include "Surroundings.h"

static std::vector<Surroundings*> active;

void Surroundings::OnActivated() { active.push_back(this); }
void Surroundings::OnDeactivated() { std::erase(active, this); }

Ref<Surroundings> Surroundings::Active() { return active.empty() ? nullptr : active.back(); }

static constexpr Color Seen(uint32_t hex) { return {float(hex >> 16) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255}; }
static constexpr Color Lit(uint32_t hex, float strength) { return (Seen(hex) * Seen(hex) * strength).WithAlpha(1); }

static ModelData::Surroundings ClearDay() {
    ModelData::Surroundings day;
    day.toSun = Vector3{-0.48f, 0.76f, 0.5f}.Normalized();
    day.sun = Lit(0xffe2ae, 1.12f);
    day.sky = Lit(0xa8c6da, 0.62f);
    day.ground = Lit(0xb88f68, 0.4f);
    day.fogStart = 45;
    day.fogEnd = 900;
    day.fogMost = 0.88f;
    day.horizon = Seen(0xf1e4cb);
    day.middle = Seen(0x9fd2da);
    day.zenith = Seen(0x3588ba);
    day.glow = Seen(0xfff2d4);
    day.glowStrength = 0.5f;
    return day;
}

ModelData::Surroundings Surroundings::Now() {
    if (active.empty()) return ClearDay();
    const Surroundings& own = *active.back();
    const ModelData* map = own.map.empty() ? nullptr : ModelData::Find(own.map);
    ModelData::Surroundings now = map ? map->surroundings : ClearDay();
    if (own.fogStart >= 0) now.fogStart = own.fogStart;
    if (own.fogEnd >= 0) now.fogEnd = own.fogEnd;
    if (own.fogDensity >= 0) now.fogMost = Clamp01(own.fogDensity);
    if (own.fogColor.a > 0) now.horizon = own.fogColor;
    if (!own.fog) now.fogMost = 0;
    now.sky = now.sky * own.ambientIntensity;
    now.ground = now.ground * own.ambientIntensity;
    now.sun = now.sun * own.sunIntensity;
    return now;
}
