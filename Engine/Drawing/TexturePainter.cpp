/*
 * Lets a mouse or a finger paint on the pictures of models. A press begins a stroke, and Follow
 * walks the pointer's way pixel by pixel; PointAt sends a ray through each point and hands the hit
 * to the painter on the object it struck. Use turns the hit into a texel on one side of the box
 * and picks, fills or sets it. Set notes what was there under the number of the stroke, which lets
 * Undo take back a whole stroke at once.
 */
#include "TexturePainter.h"

#include <algorithm>
#include <cmath>

#include "Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Physics/Physics.h"

Texture TexturePainter::Picture() const {
    const Ref<Model> model = Object()->Get<Model>();
    return model ? model->SharedMaterial().MainTexture() : Texture();
}

// --- Strokes

bool TexturePainter::MayPaint() const {
    return IsEnabled() && (Touches::CurrentScheme() == Touches::Scheme::Touch ? touchPainting : mousePainting);
}

void TexturePainter::OnPress(bool pressed) {
    const Touch& touch = Touches::Current();
    if (pressed) {
        // A second finger can't begin a stroke while the first one paints.
        if (IsPainting() || !MayPaint()) return;
        _finger = touch.finger;
        _stroke++;
        // Taken at the press, so a change of mode counts only from the next stroke on.
        _doing = mode;
        _pointer = touch.position;
        // Follow leaves out its starting point, so without this a tap that doesn't move would
        // paint nothing.
        PointAt(_pointer);
    } else if (IsPainting() && touch.finger == _finger) {
        // The pointer may have moved since the last drag; that last bit is painted before the
        // finger is let go.
        Follow(touch.position);
        _finger = -1;
        onStrokeEnded();
    }
}
void TexturePainter::OnDrag(Vector2) {
    if (IsPainting() && Touches::Current().finger == _finger) Follow(Touches::Current().position);
}

// Between two frames a quick hand passes many texels. No texel that can be seen is smaller than a pixel.
void TexturePainter::Follow(Vector2 pointer) {
    const Vector2 from = _pointer, way = pointer - from;
    // Counted along the longer axis, so no step exceeds a pixel on either: a way of (7.2, -3)
    // takes 8. A pointer that rests takes 0, and nothing is divided by it.
    const int steps = int(std::ceil(std::max(std::abs(way.x), std::abs(way.y))));
    for (int i = 1; i <= steps; i++) PointAt(from + way * (float(i) / float(steps)));
    _pointer = pointer;
}

void TexturePainter::PointAt(Vector2 pixel) {
    const Ref<Camera> camera = Camera::Main();
    // What lies under a panel isn't painted through it.
    if (!camera || Touches::OnPanelsAt(pixel)) return;
    const Ray ray = camera->ScreenRay(pixel);
    const std::optional<Hit> hit = Physics::Ray(ray.origin, ray.direction);
    if (const Ref<TexturePainter> painter = hit ? hit->object->Get<TexturePainter>() : nullptr) painter->Use(*hit);
}

void TexturePainter::Undo() {
    if (!CanUndo()) return;
    const int last = _changes.back().stroke;
    // Goes from the newest change back, so a texel that the stroke changed twice ends with its
    // first color. Each change holds its own picture, so it goes back to the right one.
    for (; CanUndo() && _changes.back().stroke == last; _changes.pop_back()) {
        Change& change = _changes.back();
        change.picture.SetPixel(change.x, change.y, change.before);
        change.picture.Apply();
    }
}
void TexturePainter::CancelStroke() {
    if (!IsPainting()) return;
    _finger = -1;
    // A stroke that has changed nothing has no entry; without the check the one before it would be
    // undone.
    if (CanUndo() && _changes.back().stroke == _stroke) Undo();
}
void TexturePainter::BeginAnew() {
    // The picture stays as it is painted; only the way back is forgotten.
    _finger = -1;
    _changes.clear();
}

// --- What they do to the picture

void TexturePainter::Use(const Hit& hit) {
    Texture picture = Picture();
    const Side* const side = picture ? SideAt(hit) : nullptr;
    if (!side) return;
    const float column = hit.textureCoordinate.x * float(picture.Width());
    // Texture coordinates count from the top and rows from the bottom: 0.25 in a picture 64 high
    // is row 48.
    const float row = (1 - hit.textureCoordinate.y) * float(picture.Height());
    // At its rims the numbers may say the next texel.
    const int x = Clamp(int(std::floor(column)), side->left, side->right - 1);
    const int y = Clamp(int(std::floor(row)), side->bottom, side->top - 1);
    // Returns before Apply, as picking leaves the picture unchanged.
    if (_doing == DrawMode::PickColor) return onPicked(picture.Pixel(x, y).WithAlpha(1));
    if (_doing == DrawMode::Fill) Fill(picture, *side, x, y);
    else Set(picture, x, y);
    picture.Apply();
}

// The same for a texel each time, so that it doesn't flicker below a hand that rests.
static Color Speckled(const Color& color, int x, int y) {
    constexpr float most = 0.07f;
    uint32_t chance = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u;
    chance = (chance ^ chance >> 13) * 1274126177u;
    // The byte becomes -1 to 1, then at most 0.07 either way. Dark parts get less of it: one of 0
    // moves by up to 0.025, one of 1 by the full 0.07.
    const float lighter = (float((chance ^ chance >> 16) & 255) / 127.5f - 1) * most;
    const auto change = [&](float part) { return Clamp01(part + lighter * (0.35f + part * 0.65f)); };
    return {change(color.r), change(color.g), change(color.b), color.a};
}

static bool AreSimilar(const Color& one, const Color& other, float most) {
    const auto near = [&](float a, float b) { return std::abs(a - b) <= most; };
    return near(one.r, other.r) && near(one.g, other.g) && near(one.b, other.b) && near(one.a, other.a);
}

void TexturePainter::Set(Texture picture, int x, int y) {
    // Half a step of a byte. What is closer would be stored as the same byte, so a resting hand
    // doesn't pile up changes.
    constexpr float same = 0.5f / 255;
    const Color before = picture.Pixel(x, y), now = noise ? Speckled(color, x, y) : color;
    if (AreSimilar(before, now, same)) return;
    _changes.push_back({_stroke, picture, x, y, before});
    picture.SetPixel(x, y, now);
}

// All around the texel that has its color, speckles included. What this
// stroke has filled already stays: a finger may sweep over all sides.
void TexturePainter::Fill(const Texture& picture, const Side& side, int x, int y) {
    // Speckles of one color lie up to 0.14 apart, from -0.07 to 0.07, so a speckled area still
    // counts as one.
    constexpr float cloth = 0.15f;
    const int width = side.right - side.left, height = side.top - side.bottom;
    std::vector<bool> seen(size_t(width * height));
    // The newest changes are at the end, so the search stops at the first one of an older stroke.
    for (auto change = _changes.rbegin(); change != _changes.rend() && change->stroke == _stroke; ++change)
        if (change->x == x && change->y == y) return;
    // Texels are compared with this one and not with their neighbor, so a fill doesn't creep along
    // a gradual change of color.
    const Color old = picture.Pixel(x, y);
    // A list of its own instead of recursion, so a large side can't exhaust the stack.
    std::vector<std::pair<int, int>> open{{x, y}};
    while (!open.empty()) {
        const auto [atX, atY] = open.back();
        open.pop_back();
        if (atX < side.left || atX >= side.right || atY < side.bottom || atY >= side.top) continue;
        const size_t place = size_t((atY - side.bottom) * width + atX - side.left);
        // The new color may be similar to the old one, so without seen the same texels would be
        // visited without end.
        if (seen[place] || !AreSimilar(picture.Pixel(atX, atY), old, cloth)) continue;
        seen[place] = true;
        Set(picture, atX, atY);
        open.insert(open.end(), {{atX - 1, atY}, {atX + 1, atY}, {atX, atY - 1}, {atX, atY + 1}});
    }
}

// --- The sides of the box

const std::vector<TexturePainter::Side>& TexturePainter::Sides() {
    // Needs a Model on the object. Use and Front make sure of it by asking Picture first, which is
    // none without one.
    const ModelData* const data = Object()->Get<Model>()->Data();
    // Counted anew only when the model has other data than last time; exchange remembers the new
    // and compares the old.
    if (std::exchange(_known, data) == data) return _sides;
    _sides.clear();
    const Texture picture = Picture();
    // Corners lie a hair inside of their outermost texels.
    const auto before = [](float place) { return int(std::floor(place + 0.01f)); };
    // The end is exclusive. Corners at 8.005 and 15.995 give 8 and 16, and so do 7.995 and 16.005.
    const auto behind = [](float place) { return int(std::ceil(place - 0.01f)); };
    for (const ModelVertex& vertex : data->vertices) {
        const int8_t* const out = vertex.normal;
        const Vector3 outward = Vector3{float(out[0]), float(out[1]), float(out[2])} / 127;
        const float x = float(vertex.uv[0] * picture.Width()) / 2048;
        const float y = float((2048 - vertex.uv[1]) * picture.Height()) / 2048;
        // Within about 26 degrees it is the same side; the sides of a box are 90 apart.
        const auto isIts = [&](const Side& one) { return Vector3::Dot(one.outward, outward) > 0.9f; };
        auto side = std::ranges::find_if(_sides, isIts);
        // Begins inside out, with left at the full width and right at 0, so the first corner sets
        // all four edges.
        if (side == _sides.end()) side = _sides.insert(side, {outward, picture.Width(), picture.Height(), 0, 0});
        side->left = std::min(side->left, before(x));
        side->right = std::max(side->right, behind(x));
        side->bottom = std::min(side->bottom, before(y));
        side->top = std::max(side->top, behind(y));
    }
    return _sides;
}

const TexturePainter::Side* TexturePainter::SideAt(const Hit& hit) {
    // The normal of the hit is turned back into the object's own directions, so a turned box finds
    // the same side.
    return SideTo(Object()->Rotation().Inverse() * hit.normal);
}
const TexturePainter::Side* TexturePainter::SideTo(const Vector3& outward) {
    const std::vector<Side>& sides = Sides();
    const auto nearness = [&](const Side& one) { return Vector3::Dot(one.outward, outward); };
    // The nearest side is taken however far off it is; there is none only when the model has no
    // vertices.
    const auto side = std::ranges::max_element(sides, {}, nearness);
    return side == sides.end() ? nullptr : &*side;
}

std::pair<Vector2, Vector2> TexturePainter::Front() {
    const Texture picture = Picture();
    const Side* const side = picture ? SideTo(Vector3::Forward) : nullptr;
    if (!side) return {};
    const auto share = [&](int x, int y) {
        return Vector2{float(x) / float(picture.Width()), float(y) / float(picture.Height())};
    };
    // The lower left corner and then the size, as shares of the picture: columns 8 to 24 of 64
    // give 0.125 and 0.25.
    return {share(side->left, side->bottom), share(side->right - side->left, side->top - side->bottom)};
}
