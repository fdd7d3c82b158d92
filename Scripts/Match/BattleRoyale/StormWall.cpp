/*
 * Shows the storm's edge from the circle that StormController holds. Each frame StormWall moves
 * the sound to the point of the wall nearest the camera, lays its boxes around that point and lets
 * lightning strike now and then. The sheets are drawn apart from that, by a source that builds
 * their faces anew for each viewer. Both place things through OnWall, which needs a living
 * StormController, so both check for it first.
 */
#include "StormWall.h"

#include <numbers>

#include "Engine/Drawing/LooseFaces.h"
#include "Engine/Effects/EffectTiles.h"
#include "FarBang.h"
#include "StormController.h"

constexpr float FullTurn = 2 * std::numbers::pi_v<float>;

// The angle is in radians from forward (z) towards right (x), as atan2(x, z) gives it, and it fits
// a turn about the upright axis: a quarter turn on a radius of 100 is x + 100. Height is left at 0
// for the caller to add.
static Vector3 OnWall(float angle, float out = 0) {
    const ZoneCycles& circle = StormController::instance->Circle();
    const float radius = circle.radius + out;
    return {circle.plannedPosX + std::sin(angle) * radius, 0, circle.plannedPosZ + std::cos(angle) * radius};
}

void StormWall::OnAfterUpdates() {
    constexpr float near = 70;  // meters: beyond it nobody sees the boxes
    const Ref<StormController>& storm = StormController::instance;
    const Ref<Camera> camera = Camera::Main();
    // The radius must be above 0, as the step between boxes is divided by it.
    const bool isThere = camera && storm && storm->Rages() && storm->Circle().radius > 0;
    if (!isThere) {
        _edge->SetActive(false);
        for (const Ref<SceneObject>& box : _boxes) box->SetActive(false);
        return;
    }
    const Vector3 eye = camera->Object()->Position();
    const Vector2 way = Vector2{eye.x, eye.z} - storm->Circle().Middle();
    const float angle = std::atan2(way.x, way.y);
    _edge->SetPosition(OnWall(angle) + Vector3::Up * eye.y);
    _edge->SetActive(StormController::IsHeard());

    const float step = _piece / storm->Circle().radius;
    // The wall is cut into numbered places, and the boxes take those around the nearest. With
    // radius 240 a step is 0.1; at angle 1.23 the nearest is 12, so eight boxes take 8 to 15.
    const int first = int(std::floor(angle / step + 0.5f)) - int(_boxes.size()) / 2, count = int(_boxes.size());
    const bool isNear = std::abs(storm->Circle().radius - way.Length()) < near;
    for (int i = first; i < first + count; i++) {
        // A place belongs to the same box as long as it is in range: when 8 to 15 becomes 9 to 16,
        // only the box of 8 moves, to 16. Adding the count keeps the index positive, so place -3
        // of eight gets box 5.
        const Ref<SceneObject>& box = _boxes[size_t((i % count + count) % count)];
        box->SetPosition(OnWall(float(i) * step));
        box->SetRotation(Quaternion::Euler(0, float(i) * step * Degrees, 0));
        box->SetActive(isNear);
    }
    if (!StormController::IsHeard() || Time::Now() < _nextStrike) return;
    // Set before the strike, so one that is left out uses up its turn too.
    _nextStrike = Time::Now() + Random::Between(2.f, 6.f);
    Strike(angle + Random::Between(-0.9f, 0.9f));
}

// Far flashes may be silent, near ones wait for the next thunder.
void StormWall::Strike(float angle) {
    constexpr float deep = 6, sea = 0.5f, near = 150;  // meters
    constexpr float shortest = 14, longest = 28;       // seconds from thunder to thunder
    const Vector3 above = OnWall(angle, deep) + Vector3::Up * 100;
    // The ray goes from height 100 down to 0.5. If it meets nothing, the flash stands at 0.5, just
    // above the sea.
    const std::optional<Hit> ground = Physics::Ray(above, -Vector3::Up, 100 - sea);
    const Vector3 place = ground ? ground->point : above - Vector3::Up * (100 - sea);
    const bool thunders = Time::Now() >= _nextThunder;
    // A near flash without thunder is left out altogether; from 150 meters on it is shown
    // silently.
    if (!thunders && Vector3::Distance(place, Camera::Main()->Object()->Position()) < near) return;
    Effects::Play("storm-lightning", {place, Quaternion::Euler(0, angle * Degrees, 0)});
    if (!thunders) return;
    _nextThunder = Time::Now() + Random::Between(shortest, longest);
    FarBang::Play(Sound::Find("things/thunder"), place);
}

// --- The sheets

// They turn against each other, and light runs through their columns.
static const LooseFaces::Source sheets([](const Viewer& viewer, LooseFaces& to) {
    constexpr float foot = -2, apart = 4, wide = 10, heights[] = {50, 58, 66}, turns[] = {0.006f, -0.004f, 0.005f};
    const Ref<StormController>& storm = StormController::instance;
    if (!storm || !storm->Rages() || storm->Circle().radius <= 0 || !viewer.layers.Has(storm->Object()->Layer()))
        return;
    if (!to.texture) to.texture = EffectTiles::Picture();

    struct Piece {
        int sheet, index;
        Vector3 from, end;
        float away;
    };
    std::vector<Piece> pieces;
    // As many as fit, but always twice as many or half: so that they seldom change.
    const int count = std::max(16, int(std::exp2(std::ceil(std::log2(storm->Circle().radius * FullTurn / wide)))));
    const float step = FullTurn / float(count), time = float(std::fmod(Time::Now(), 3600.));
    const Vector3 ahead = viewer.turn * Vector3::Forward;
    // Nothing is cut off there: it has faded before.
    const float sight = Camera::Main() ? Camera::Main()->farPlane : 2000;
    const int shown = Effects::share < 0.5f ? 2 : 3;
    for (int sheet = 0; sheet < shown; sheet++) {
        const auto corner = [&](int index) {
            return OnWall(float(index) * step + time * turns[sheet], float(sheet) * apart) + Vector3::Up * foot;
        };
        Vector3 from = corner(0);
        for (int index = 0; index < count; index++) {
            const Vector3 end = corner(index + 1), way = (from + end) / 2 - viewer.eye;
            // Only the level part counts. A piece stays until its middle is 80 meters behind the
            // viewer, so that the wall doesn't end beside him.
            if (Vector3::Dot(Vector3{way.x, 0, way.z}, ahead) > -80)
                pieces.push_back({sheet, index, from, end, way.x * way.x + way.z * way.z});
            // Neighbors share the very same corner, which leaves no gap.
            from = end;
        }
    }
    // Farthest first, since see-through faces must be laid over what is behind them. Squared
    // distances give the same order.
    std::ranges::sort(pieces, std::greater(), &Piece::away);
    for (const Piece& piece : pieces) {
        static const std::string names[] = {"storm 1", "storm 2", "storm 3"};
        // Depends on index and sheet alone, so a piece keeps its picture and its rhythm from frame
        // to frame; the product wraps around, as unsigned numbers may.
        const auto seed = uint32_t(piece.index * 7 + piece.sheet * 3) * 2654435761u;
        const EffectTiles::Place& tile = EffectTiles::Find(names[(seed >> 20) % 3]);
        const float part = (tile.right - tile.left) / 4, left = tile.left + part * float(piece.index % 4);
        const float wave = std::sin(time * 1.3f + float(seed >> 16 & 255)) * 0.5f + 0.5f;
        // Full up to 70 percent of the sight, then down to nothing at its end: with 2000 meters,
        // half at 1700.
        const float faded = Clamp01((sight - std::sqrt(piece.away)) / (sight * 0.3f));
        // Four steps of brightness, 0.55 to 0.85: a wave of 0.6 gives 0.75. With 3.99 instead of 4
        // the full wave doesn't reach a fifth.
        const auto alpha = uint8_t(255 * faded * (0.55f + 0.1f * std::floor(wave * 3.99f)));
        const Vector3 up = Vector3::Up * heights[piece.sheet];
        const std::pair<Vector3, Vector2> corners[] = {
            {piece.from, {left, tile.bottom}},
            {piece.end, {left + part, tile.bottom}},
            {piece.end + up, {left + part, tile.top}},
            {piece.from + up, {left, tile.top}},
        };
        for (const auto& [place, uv] : corners) to.clear.push_back({place, uv, {255, 255, 255, alpha}, {}, 255});
    }
});
