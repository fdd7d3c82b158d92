#include <algorithm>
#include <cmath>

#include "Engine/Models/ModelData.h"
#include "Engine/Time/Time.h"
#include "LooseFaces.h"
#include "Model.h"
#include "Surroundings.h"

// What glitters on the sea: a lane of glints that leads to the
// sun or the moon, and the crests of small waves around the eye.

static float Chance(int x, int z, int seed) {
    uint32_t hash = uint32_t(x) * 0x9e3779b9u ^ uint32_t(z) * 0x85ebca6bu ^ uint32_t(seed) * 0xc2b2ae35u;
    hash = (hash ^ hash >> 15) * 0x2c1b3c6du;
    hash = (hash ^ hash >> 12) * 0x297a2d39u;
    return float((hash ^ hash >> 15) & 0xffff) / 65536;
}

static uint8_t Byte(float value) { return uint8_t(Clamp01(value) * 255 + 0.5f); }
static float AirBetween(const Air& air, float distance) {
    return Clamp01((distance - air.fogStart) / (air.fogEnd - air.fogStart));
}

namespace {
    // Each glint belongs to a place on the water, and is seen while
    // a wave turns there so that it mirrors the light into the eye.
    class Lane {
    public:
        Lane(const Viewer& viewer, const Air& air, float level, LooseFaces& to)
            : _viewer(viewer),
              _air(air),
              _to(to),
              _level(level + 0.03f),
              _ahead(viewer.turn * Vector3::Forward),
              _now(float(std::fmod(Time::Now(), 3600.))) {
            const Color& sun = viewer.sun;
            const float most = std::max({sun.r, sun.g, sun.b, 0.001f});
            _color = {std::sqrt(sun.r / most), std::sqrt(sun.g / most), std::sqrt(sun.b / most)};
            _strength = std::min(0.7f, std::sqrt(most) * 0.62f);
        }

        // The further off, the larger are the cells of which each has one, so that none flickers.
        void Add() const {
            constexpr float nearest = 12, farthest = 1600;  // meters
            for (float away = nearest; away < farthest; away *= 2)
                if (away * 2 > _viewer.eye.y - _level) AddRing(away);
        }

    private:
        static constexpr float steep = 0.2f;  // slope that few waves pass

        // Up to twice as far away. Only there are enough waves turned
        // the right way where the water lies about ahead of the light.
        void AddRing(float away) const {
            const float cell = away / 26;
            const float spread = 2 * steep * (std::min(1.f, (_viewer.eye.y - _level) / away) + _viewer.toSun.y);
            const auto cellOf = [&](float place) { return int(std::floor(place / cell)); };
            const auto cells = [&](float eye, float toSun) {
                const float least = toSun - spread, most = toSun + spread;
                const float from = eye + away * std::min(least, 2 * least);
                const float to = eye + away * std::max(most, 2 * most);
                return std::pair(cellOf(from), cellOf(to));
            };
            const auto [left, right] = cells(_viewer.eye.x, _viewer.toSun.x);
            const auto [south, north] = cells(_viewer.eye.z, _viewer.toSun.z);
            for (int x = left; x <= right; x++)
                for (int z = south; z <= north; z++) {
                    const Vector3 place{
                        (float(x) + Chance(x, z, 1)) * cell, _level, (float(z) + Chance(x, z, 2)) * cell};
                    const Vector3 way = place - _viewer.eye;
                    const float distance = way.Length();
                    if (distance >= away && distance < 2 * away && Vector3::Dot(way, _ahead) > 0)
                        AddGlint(place, way, distance, Chance(x, z, 3), Chance(x, z, 4));
                }
        }

        // How many of the waves there are steep enough, and turned the right way.
        float ShareOfWaves(const Vector3& toEye) const {
            const Vector3 mirror = toEye + _viewer.toSun;
            return std::exp(-(mirror.x * mirror.x + mirror.z * mirror.z) / (mirror.y * mirror.y * steep * steep));
        }

        void AddGlint(const Vector3& place, const Vector3& way, float distance, float size, float beat) const {
            constexpr float rate = 0.35f;  // a second
            const Vector3 toEye = way / -distance;
            const float wave = std::abs(2 * std::fmod(beat * 7 + _now * rate * (0.6f + size), 1.f) - 1);
            const float seen = ShareOfWaves(toEye) - wave;
            if (seen <= 0) return;
            const float haze = AirBetween(_air, distance), fog = haze * (2 - haze) * _air.fogMost;
            const float wide = distance * (0.002f + 0.006f * size) * std::min(1.f, 0.3f + seen * 3);
            const float deep = distance * 0.0012f / std::max(0.08f, toEye.y);
            const float light = _strength * (1 - fog) * (1 - haze * haze * haze) * std::min(1.f, 0.35f + seen);
            AddStrip(place, toEye, wide, deep, light);
            // The water around it shines too.
            if (size > 0.5f) AddStrip(place, toEye, wide * 5, deep * 7, light * 0.12f);
        }
        void AddStrip(const Vector3& place, const Vector3& toEye, float wide, float deep, float light) const {
            const Vector3 x = Vector3::Cross(Vector3::Up, toEye).Normalized() * wide;
            const Vector3 z = Vector3{toEye.x, 0, toEye.z}.Normalized() * deep;
            LooseVertex vertex{{}, {}, {Byte(_color.r), Byte(_color.g), Byte(_color.b), Byte(light)}, {}, 255};
            for (const Vector3& corner : {place - x - z, place + x - z, place + x + z, place - x + z}) {
                vertex.place = corner;
                _to.added.push_back(vertex);
            }
        }

        const Viewer& _viewer;
        const Air& _air;
        LooseFaces& _to;
        float _level;
        Vector3 _ahead;
        float _now;
        Color _color;
        float _strength;
    };

    // The texels of the water are meters wide, so from close by it would be a plain floor.
    class Crests {
    public:
        Crests(const Viewer& viewer, float level, LooseFaces& to)
            : _eye(viewer.eye),
              _ahead(viewer.turn * Vector3::Forward),
              _to(to),
              _level(level + 0.025f),
              _now(float(std::fmod(Time::Now(), 3600.))) {
            const Color light = viewer.sky + viewer.sun * std::max(0.f, viewer.toSun.y);
            _tint[0] = Byte(std::sqrt(light.r));
            _tint[1] = Byte(std::sqrt(light.g));
            _tint[2] = Byte(std::sqrt(light.b));
        }

        void Add() const {
            if (_eye.y > _level + reach) return;
            const auto cellOf = [](float place) { return int(std::floor(place / cell)); };
            for (int x = cellOf(_eye.x - reach); x <= cellOf(_eye.x + reach); x++)
                for (int z = cellOf(_eye.z - reach); z <= cellOf(_eye.z + reach); z++) AddCrest(x, z);
        }

    private:
        static constexpr float reach = 20, cell = 1.1f, texel = 0.0625f;  // meters

        // One after the other rises in a cell, each at another place, and runs a little way.
        void AddCrest(int x, int z) const {
            constexpr float lasts = 2.6f;  // seconds
            const float age = _now / lasts + Chance(x, z, 5);
            const float part = age - std::floor(age);
            const float rise = 1 - std::abs(2 * part - 1);
            const int turn = int(age);
            const auto texels = [](float length) { return std::round(length / texel) * texel; };
            const float wide = texels(0.15f + 0.6f * Chance(x, z, turn + 6) * rise);
            const float left = texels((float(x) + Chance(x, z, turn + 7)) * cell);
            const float near = texels((float(z) + Chance(x, z, turn + 8)) * cell + part * 0.5f);
            const Vector3 way = Vector3{left, _level, near} - _eye;
            const float distance = way.Length();
            if (distance > reach || Vector3::Dot(way, _ahead) < 0) return;
            const uint8_t light = Byte(0.22f * rise * std::min(distance / 4, 1 - distance / reach));
            const Vector3 across{wide, 0, 0}, deep{0, 0, texel};
            for (const Vector3& corner : {Vector3::Zero, deep, across + deep, across})
                _to.added.push_back({_eye + way + corner, {}, {_tint[0], _tint[1], _tint[2], light}, {}, 255});
        }

        const Vector3 _eye, _ahead;
        LooseFaces& _to;
        float _level, _now;
        uint8_t _tint[3];
    };
}

static const LooseFaces::Source seaLight([](const Viewer& viewer, LooseFaces& to) {
    const auto hasSea = [&](const Model* model) {
        if (!model->Data() || !viewer.layers.Has(model->Object()->Layer())) return false;
        return std::isfinite(model->Data()->surroundings.waterLevel);
    };
    const auto map = std::ranges::find_if(Model::All(), hasSea);
    if (map == Model::All().end()) return;
    const float level = (*map)->Object()->Position().y + (*map)->Data()->surroundings.waterLevel;
    if (viewer.eye.y <= level) return;
    Crests(viewer, level, to).Add();
    if (viewer.toSun.y > 0) Lane(viewer, Surroundings::Now(), level, to).Add();
});
