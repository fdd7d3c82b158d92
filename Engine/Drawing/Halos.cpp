/*
 * Adds a soft glow around lamps each time faces are asked for. A source goes through the lamps
 * that models carry and then the active lights that are lamps, and passes by those on layers the
 * viewer doesn't see. Each one left becomes a few squares turned to the viewer, as strong as the
 * place and the hour allow.
 */
#include <algorithm>

#include "Engine/Models/ModelData.h"
#include "Light.h"
#include "LooseFaces.h"
#include "Model.h"
#include "Sky.h"

// The place is moved into each map's own space, where its rooms are upright boxes, so a turned map
// works too. A place exactly on a wall counts as outside.
static bool IsIndoors(const Vector3& place) {
    return std::ranges::any_of(Model::All(), [&](const Model* map) {
        return map->Data() && std::ranges::any_of(map->Data()->rooms, [&](const ModelData::Room& room) {
            const Vector3 p = map->Object()->ToLocal(place), a = room.lowest, b = room.highest;
            return p.x > a.x && p.x < b.x && p.y > a.y && p.y < b.y && p.z > a.z && p.z < b.z;
        });
    });
}

// By day a lamp in the open has none.
static float ShareSeen(const Vector3& place) {
    const float dusk = Sky::Dusk();
    // Below 0 dusk says nothing, and IsDark decides between 0 and 1. Otherwise a dusk of 0.3
    // leaves 0.3 of the glow.
    return IsIndoors(place) ? 1 : dusk < 0 ? float(Sky::IsDark()) : Clamp01(dusk);
}

// Three squares over each other around every lamp, each cut off at the corners, as everything here is made of blocks.
static void AddHalo(
    const Viewer& viewer, LooseFaces& to, const Vector3& place, float size, const Color& color, float strength) {
    strength *= ShareSeen(place);
    if (strength <= 0) return;
    const Vector3 right = viewer.turn * Vector3::Right, up = viewer.turn * Vector3::Up;
    // With size 1 the first part gives squares of 1 by 0.7 and 0.7 by 1, a cross without corners.
    // All six overlap in the middle, where their alphas add up to 2 * (0.02 + 0.03 + 0.05) = 0.2.
    for (const auto& [part, alpha] : {std::pair{1.f, 0.02f}, {0.66f, 0.03f}, {0.4f, 0.05f}})
        for (const auto& [wide, high] : {std::pair{1.f, 0.7f}, {0.7f, 1.f}}) {
            const Vector3 x = right * (size * part * wide / 2), y = up * (size * part * high / 2);
            const auto byte = [](float value) { return uint8_t(Clamp01(value) * 255 + 0.5f); };
            LooseVertex vertex{{}, {}, {byte(color.r), byte(color.g), byte(color.b), byte(alpha * strength)}, {}, 255};
            for (const Vector3& corner : {place - x - y, place + x - y, place + x + y, place - x + y}) {
                vertex.place = corner;
                to.added.push_back(vertex);
            }
        }
}

static const LooseFaces::Source halos([](const Viewer& viewer, LooseFaces& to) {
    const Color warm{1, 0.7f, 0.35f};
    for (const Model* model : Model::All()) {
        if (!model->Data() || !viewer.layers.Has(model->Object()->Layer())) continue;
        for (const ModelData::Lamp& lamp : model->Data()->lamps) {
            const Pose& part = model->PartPoses()[size_t(lamp.part)];
            // Model::PartPoses gives a part that is switched off a scale of zero, and its lamp
            // goes out with it.
            const bool isThere = !(part.scale == Vector3::Zero);
            if (lamp.halo > 0 && isThere) AddHalo(viewer, to, part.Point(lamp.place), lamp.halo, warm, 1);
        }
    }
    for (const Light* light : Light::All()) {
        const bool shines = light->Intensity() > 0 && light->halo > 0;
        if (!shines || !viewer.layers.Has(light->Object()->Layer())) continue;
        const float strength = std::min(2.f, light->Intensity());
        AddHalo(viewer, to, light->Object()->Position(), light->halo, light->color, strength);
    }
});
