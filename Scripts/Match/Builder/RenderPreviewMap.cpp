/*
 * Takes two pictures of what is built: a preview from a camera that moves back until everything
 * fits, and a minimap from above on which the walls are drawn over by hand. It also counts the
 * things that are registered in the scene.
 */
#include "RenderPreviewMap.h"

#include "BuildElementsController.h"
#include "BuildGrid.h"
#include "Engine/Maths/Bounds.h"
#include "SceneObjectInstantiater.h"

// All that stands there, as large as it can be seen.
static Bounds Built() {
    constexpr float least = 6, around = 1.5f, high = 3;  // meters around the middle; of one element
    std::optional<Bounds> built;
    const BuildElementsController& map = *BuildElementsController::instance;
    for (const Ref<SceneObject>& parent : {map.parentElements, map.parentPoints})
        for (const Ref<BuildElement>& element : parent->GetAllBelow<BuildElement>()) {
            const Vector3 foot = element->Object()->Position();
            // Begins at the first element instead of the origin, which would otherwise widen the
            // bounds of a map that lies far from it.
            if (!built) built = Bounds{foot, foot};
            built->Include(foot - Vector3{around, 0, around});
            built->Include(foot + Vector3{around, high, around});
        }
    Bounds all = built.value_or(Bounds());
    // A single element gives a box of 3 meters, which grows here to 12 on each side, so that the
    // camera doesn't come too close. An empty map gets the same size.
    const Bounds smallest = Bounds::Around(all.Middle(), Vector3::One * least * 2);
    all.Include(smallest.lowest);
    all.Include(smallest.highest);
    return all;
}

Texture RenderPreviewMap::RenderTexturePreview() const {
    constexpr int width = 154, height = 256;
    const Bounds built = Built();
    // The angle from side to side, which is the narrower one as the picture is higher than wide:
    // 60 degrees of height give about 38.
    const float across = 2 * std::atan(std::tan(_preview->FieldOfView() / 2 / Degrees) * width / height);
    // Far enough for a ball around the whole box, so it fits from whatever angle the camera looks.
    // A box of 12 meters has a radius of 10.4, which at 38 degrees takes about 32 meters.
    const float away = built.Size().Length() / 2 / std::sin(across / 2);
    _preview->Object()->SetPosition(built.Middle() - _preview->Object()->Forward() * away);
    return _preview->Render(width, height);
}

// From above a wall is thinner than what one sees in the corner of the screen. So each is drawn as a line.
static void DrawWall(Texture& picture, float pixels, const Pose& wall, float from, float to) {
    constexpr float wide = 0.4f;  // meters to each side
    const Color color{0.23f, 0.18f, 0.17f, 1};
    const int side = picture.Width();
    // Two opposite corners on the ground. A turned wall may swap them, so range puts them in
    // order.
    const Vector3 one = wall.Point({from, 0, -wide}), other = wall.Point({to, 0, wide});
    const auto range = [&](float first, float last) {
        // The world's origin is the middle of the picture. At 4 pixels to the meter, x from 8 to
        // 12 becomes 288 to 304. What lies outside is clamped to the edge, which leaves an empty
        // range and draws nothing.
        const auto pixel = [&](float place) { return std::clamp(int(Round(place * pixels)) + side / 2, 0, side); };
        return std::pair{pixel(std::min(first, last)), pixel(std::max(first, last))};
    };
    const auto [left, right] = range(one.x, other.x);
    const auto [low, high] = range(one.z, other.z);
    for (int y = low; y < high; y++)
        for (int x = left; x < right; x++) picture.SetPixel(x, y, color);
}
Texture RenderPreviewMap::RenderTextureMinimap() const {
    constexpr int side = 512;
    Texture picture = _minimap->Render(side, side);
    if (!picture) return picture;
    // Pixels to the meter, as orthographicSize is half of the height that the camera sees: 64
    // gives 4.
    const float pixels = float(side) / 2 / _minimap->orthographicSize;
    const Ref<SceneObject>& elements = BuildElementsController::instance->parentElements;
    for (const Ref<BuildElement>& element : elements->GetAllBelow<BuildElement>())
        if (const PlacedElement& placed = element->Placed(); placed.stands == Stands::Border)
            DrawWall(picture, pixels, placed.pose, placed.size.lowest.x, placed.size.highest.x);
    // These walls have no element to measure, so each is drawn one cell long around the middle of
    // its pose.
    for (const Pose& wall : BuildGrid::Walls())
        DrawWall(picture, pixels, wall, -BuildGrid::Cell / 2, BuildGrid::Cell / 2);
    // Once after all walls, as the pixels that were set show only from here on.
    picture.Apply();
    return picture;
}

size_t RenderPreviewMap::CountBlocks() const {
    const Ref<SceneObjectInstantiater>& things = SceneObjectInstantiater::Instance;
    return things ? things->Things().size() : 0;
}
