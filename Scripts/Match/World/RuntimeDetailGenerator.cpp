/*
 * Strews small copies over the land near the followed player and uses them again. Each frame
 * OnFrame measures his step, lets Grow and ForgetFar see to what lies there, and then chooses
 * places for Try: anywhere around him after a landing or a leap, otherwise at the edge ahead of
 * him. Try drops places that don't suit, so a try need not bring a thing. A thing passes from
 * _details to _spare when it is left behind, and Take brings it back for the same tile.
 */
#include "RuntimeDetailGenerator.h"

#include "Engine/Models/Surfaces.h"
#include "Engine/Physics/ModelShape.h"
#include "PlayerEyes.h"

static constexpr float GrowsFor = 0.8f;  // seconds: nothing is seen to appear

void RuntimeDetailGenerator::OnFrame() {
    constexpr float aside = 70, leap = 5;  // degrees from where he goes; meters in a frame that nobody walks
    if (!PlayerEyes::followed) return;
    const Vector3 player = PlayerEyes::followed->Position();
    const Vector3 way = Vector3{player.x - _last.x, 0, player.z - _last.z};
    _last = player;
    Grow();
    ForgetFar(player);
    const bool isHigh = !Physics::Ray(player + Vector3::Up, -Vector3::Up, radius);
    // While he is high this is set anew in each frame, so the filling starts when he lands. Only
    // the level part of his way counts as a leap.
    if (isHigh || way.Length() > leap) {
        _toFill = startCount;
        _tries = 0;
    }
    if (isHigh) return;
    if (_toFill > 0) {
        // One try in a frame: with a startCount of 100 the filling takes 100 frames, and walking
        // brings no tries until it ends.
        _toFill--;
        const Quaternion turn = Quaternion::Euler(0, Random::Between(0.f, 360.f), 0);
        // The root spreads the tries evenly over the disc: a share of 0.25 gives half the radius,
        // within which a quarter of the area lies. Without it they would crowd around him.
        const float away = radius * std::sqrt(Random::Share());
        return Try(player + turn * Vector3::Forward * away);
    }
    // What is less than a whole try is kept: at a density of 10 a step of 0.25 meters makes 2.5
    // tries due, so two are made and 0.5 waits.
    for (_tries += way.Length() * density; _tries >= 1; _tries--)
        Try(player + Quaternion::Euler(0, Random::Between(-aside, aside), 0) * way.Normalized() * radius);
}

void RuntimeDetailGenerator::Grow() {
    for (Detail& detail : _details) {
        if (detail.age >= GrowsFor) continue;
        detail.age += Time::Delta();
        detail.object->SetLocalScale(Vector3::One * (detail.size * Clamp(detail.age / GrowsFor, 0.01f, 1.f)));
    }
}

void RuntimeDetailGenerator::ForgetFar(const Vector3& player) {
    constexpr size_t each = 10;  // in a frame
    constexpr float margin = 2;
    // The size is read again in each round. When the last detail is gone the loop ends, before the
    // remainder below would divide by zero.
    for (size_t i = 0; i < std::min(each, _details.size()); i++) {
        _next = (_next + 1) % _details.size();
        const Vector3 away = _details[_next].object->Position() - player;
        // New things are put right at the radius, so without the margin a small step back would
        // already take them away.
        if (Vector3{away.x, 0, away.z}.Length() <= radius + margin) continue;
        _details[_next].object->SetActive(false);
        // The last one fills the gap, which spares moving all the others; their order means
        // nothing.
        _spare.push_back(std::exchange(_details[_next], _details.back()));
        _details.pop_back();
    }
}

// Only on the land itself: not on roofs, floors and trees.
void RuntimeDetailGenerator::Try(const Vector3& place) {
    constexpr float above = 30, hair = 0.03f;
    const Ref<Model> map = Object()->GetAbove<Model>();
    const std::optional<float> land = ModelShape::LandAt(*map->Data(), place.x, place.z);
    if (!land || std::abs(*land - place.y) > above) return;
    const std::optional<Hit> hit = Physics::Ray({place.x, *land + 2, place.z}, -Vector3::Up, above);
    // A hit more than 3 centimeters off the height of the land belongs to something else that
    // stands there.
    if (!hit || std::abs(hit->point.y - *land) > hair) return;
    const std::string tile = Surfaces::TileAt(*map->Data(), hit->point, hit->normal);
    if (!Object()->Child(tile)) return;
    Detail detail = Take(tile);
    detail.object->SetPosition(hit->point + Vector3::Up * offsetY);
    detail.object->SetEulerAngles({0, Random::Between(0.f, 360.f), 0});
    // Its age is 0 and Grow has already run in this frame, so it must start tiny here, or it would
    // flash up at full size.
    detail.object->SetLocalScale(Vector3::One * 0.01f);
    detail.object->SetActive(true);
    _details.push_back(detail);
}

RuntimeDetailGenerator::Detail RuntimeDetailGenerator::Take(const std::string& tile) {
    constexpr float smallest = 0.75f, largest = 1.25f;
    const auto spare = std::ranges::find(_spare, tile, &Detail::tile);
    if (spare != _spare.end()) {
        Detail detail = std::exchange(*spare, _spare.back());
        _spare.pop_back();
        // Only the age begins anew: a spare one keeps the model and the full size it once got.
        detail.age = 0;
        return detail;
    }
    const Ref<SceneObject> kinds = Object()->Child(tile);
    const Ref<SceneObject> object = Copy(kinds->Child(Random::Between(0, kinds->ChildCount())), Object());
    return {object, tile, Random::Between(smallest, largest), 0};
}
