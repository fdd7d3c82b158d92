/*
 * Turns the pictures, texts and shapes of one widget into colored quads in screen pixels and
 * appends them to its Drawing. Sprites and letters are taken as stamps from a shared sheet and go
 * through Quad, which applies the widget's turn and scale; Shape does that for itself. Everything
 * ends in Add, which cuts it at the visible rectangle and at the edges that Cut sets while it
 * draws, and opens a new run when the texture changes. Quads are kept in the order of the calls.
 */
#include "Brush.h"

#include <algorithm>
#include <span>
#include <utility>

#include "Style.h"

namespace {
    bool IsUpright(const Brush::Place& place) { return place.across.y == 0 && place.down.x == 0; }
    // What is drawn at its own size goes on whole pixels; what grows or shrinks moves freely.
    bool IsPlain(const Brush::Place& place) {
        return IsUpright(place) && std::abs(place.across.x - place.pixels) < 1e-3f;
    }

    // Nothing of it lies in what can be seen. Slots of a long list are mostly so.
    bool IsHidden(const Brush::Place& place, const Area& area) {
        if (!place.clipped) return false;
        const Vector2 corner = place.corner + place.across * area.x + place.down * area.y;
        const Vector2 across = place.across * area.width;
        const Vector2 down = place.down * area.height;
        // One and other are how far the two sides reach along one axis. Their positive parts give
        // the farthest point, their negative parts the nearest, so this also holds for a turned
        // widget.
        const auto isBeyond = [](float at, float one, float other, float from, float to) {
            return at + std::max(0.f, one) + std::max(0.f, other) < from ||
                at + std::min(0.f, one) + std::min(0.f, other) > to;
        };
        return isBeyond(corner.x, across.x, down.x, place.from.x, place.to.x) ||
            isBeyond(corner.y, across.y, down.y, place.from.y, place.to.y);
    }

    // Letters of one color. Everything else, also digits, stands alone: numbers change too often to be words.
    size_t EndOfWord(const std::vector<TextBlock::Letter>& letters, size_t from, size_t to) {
        // This also takes in the space and the punctuation with codes below the digits. "HP 25"
        // becomes "HP", " ", "2" and "5".
        const auto stands = [&](size_t i) { return letters[i].code <= '9'; };
        size_t end = from + 1;
        while (!stands(from) && end < to && !stands(end) && letters[end].color == letters[from].color) end++;
        return end;
    }
    uint64_t KeyOf(std::span<const TextBlock::Letter> word, const Font& font, float pixels, int shift, float outline) {
        // Each part is mixed into the result of those before it, so the order of letters counts.
        // The font counts by its address, sizes in sixteenths of a pixel.
        uint64_t key = 14695981039346656037u;
        const auto add = [&](uint64_t part) { key = (key ^ part) * 1099511628211u; };
        for (const TextBlock::Letter& letter : word) add(letter.code);
        for (const uint64_t part : {uint64_t(&font), uint64_t(pixels * 16), uint64_t(shift), uint64_t(outline * 16)})
            add(part);
        return key | uint64_t(1) << 63;  // letters have smaller ones
    }
}

void Brush::Sprite(std::string_view name, const Area& area, const Color& tint) {
    if (const Pictures::Picture* picture = Pictures::Find(name)) Sprite(*picture, area, tint);
}

void Brush::Sprite(const Pictures::Picture& picture, const Area& area, const Color& tint) {
    if (IsHidden(_place, area)) return;
    const float pixels = _place.pixels;
    const bool plain = IsPlain(_place);
    // In pixels from the widget's corner; the corner's own fraction counts when everything goes on whole pixels.
    const Vector2 corner = plain ? _place.corner : Vector2();
    const auto whole = [&](float value) { return plain ? std::floor(value + 0.5f) : value; };
    // Rounds on the screen, then takes the corner off again because Quad adds it. With the corner
    // at 10.3 and a distance of 5, 15.3 becomes 15 and the result is 4.7.
    const auto place = [&](float x, float y) {
        return Vector2{whole(corner.x + x * pixels) - corner.x, whole(corner.y + y * pixels) - corner.y};
    };
    const Vector2 from = place(area.x, area.y), to = place(area.x + area.width, area.y + area.height);
    const Vector2 size = to - from;
    if (size.x <= 0 || size.y <= 0) return;

    const float scale = pixels / picture.texels;
    // A bordered picture in a common size has a stamp of exactly that size, borders included, so
    // one quad is enough. Within this block, whole is that stamp and not the rounding from above.
    if (plain && picture.HasBorders() && Stamps::IsCommon(picture, int(size.x), int(size.y))) {
        const Stamps::Stamp& whole = Stamps::Of(picture, int(size.x), int(size.y), scale);
        const Texture& sheet = Stamps::Sheet();
        // Both axes are divided by the width, which relies on a square sheet.
        const float texel = 1 / float(sheet.Width());
        const Vector2 uv{float(whole.x), float(whole.y)}, all{float(whole.width), float(whole.height)};
        return Quad(sheet, from, to, uv * texel, (uv + all) * texel, tint);
    }
    // With borders the stamp has the picture's own size in pixels, and its middle is stretched
    // later. Without them it fills the room, but never exceeds the picture: one 64 wide gives 40
    // in a room of 40, and 64 in a room of 100.
    const auto drawn = [&](int own, float room) {
        return int(picture.HasBorders() ? float(own) * scale + 0.5f : std::min(room + 0.5f, float(own)));
    };
    const int width = drawn(picture.width, size.x), height = drawn(picture.height, size.y);
    const Stamps::Stamp& stamp = Stamps::Of(picture, width, height, scale);
    const Texture& sheet = Stamps::Sheet();

    // Borders that don't fit side by side shrink together: 20 and 20 in 30 pixels give 0.75, so 15
    // each. The 1 avoids a division by zero when there are no borders.
    const float fitX = std::min(1.f, size.x / float(std::max(1, stamp.left + stamp.right)));
    const float fitY = std::min(1.f, size.y / float(std::max(1, stamp.top + stamp.bottom)));
    const float left = whole(float(stamp.left) * fitX), right = whole(float(stamp.right) * fitX);
    const float top = whole(float(stamp.top) * fitY), bottom = whole(float(stamp.bottom) * fitY);
    // Four cuts along each axis make nine pieces. The corners keep their size, while the pieces
    // between them stretch. us and vs are the same cuts on the sheet.
    const float xs[] = {from.x, from.x + left, to.x - right, to.x};
    const float ys[] = {from.y, from.y + top, to.y - bottom, to.y};
    const int us[] = {stamp.x, stamp.x + stamp.left, stamp.x + stamp.width - stamp.right, stamp.x + stamp.width};
    const int vs[] = {stamp.y, stamp.y + stamp.top, stamp.y + stamp.height - stamp.bottom, stamp.y + stamp.height};
    const float texel = 1 / float(sheet.Width());
    for (int j = 0; j < 3; j++)
        for (int i = 0; i < 3; i++) {
            // Without borders only the middle piece is left; the others have no width or height.
            const bool isThere = us[i + 1] > us[i] && vs[j + 1] > vs[j] && xs[i + 1] > xs[i] && ys[j + 1] > ys[j];
            if (!isThere) continue;
            const Vector2 uvFrom{float(us[i]), float(vs[j])}, uvTo{float(us[i + 1]), float(vs[j + 1])};
            Quad(sheet, {xs[i], ys[j]}, {xs[i + 1], ys[j + 1]}, uvFrom * texel, uvTo * texel, tint);
        }
}

void Brush::Picture(const Texture& texture, const Area& area, Vector2 from, Vector2 to, const Color& tint) {
    if (!texture || area.width <= 0 || area.height <= 0 || IsHidden(_place, area)) return;
    // Not rounded to whole pixels, unlike a sprite.
    const Vector2 corner = Vector2{area.x, area.y} * _place.pixels;
    Quad(texture, corner, corner + Vector2{area.width, area.height} * _place.pixels, from, to, tint);
}

// Capitals stand in the middle of the line.
void Brush::Text(const TextBlock& text, const Font& font, float size, float line, const Area& area, float align,
    const Color& color, float outline, float shadow) {
    const float pixels = size * text.Scale() * _place.pixels, capital = font.CapitalHeight() * size * text.Scale();
    // Looked up once, at the first text drawn; a later change of the style's ink does not reach
    // it.
    static const Color ink = Style::ColorOf("ink");
    const float around = size + outline + shadow;  // letters reach so far beyond their line, at most
    const float rim = outline * _place.pixels;
    const Vector2 below{0, shadow * _place.pixels};
    // The block of lines is centered, so lines that need more than the area stick out equally
    // above and below.
    float top = area.y + (area.height - float(text.Lines().size()) * line) / 2;
    for (const TextBlock::Line& one : text.Lines()) {
        // Moves top on at once, so that a hidden line still takes up its room when it is skipped.
        const float y = std::exchange(top, top + line);
        const float width = one.width * size * text.Scale();
        const float x = area.x + (area.width - width) * align;
        if (IsHidden(_place, {x - around, y - around, width + 2 * around, line + 2 * around})) continue;
        // The pen stands on the baseline. With a line of 20 and capitals of 14 it is 17 below the
        // top, which leaves 3 above and 3 below a capital.
        const Vector2 pen = Vector2{x, y + (line + capital) / 2} * _place.pixels;
        // Shadow, outline and letters are drawn in this order, each over the one before. The first
        // two are all ink, whatever colors the letters have.
        if (shadow > 0) Letters(text, font, pixels, pen + below, one, &ink, ink, rim);
        if (outline > 0) Letters(text, font, pixels, pen, one, &ink, ink, rim);
        Letters(text, font, pixels, pen, one, nullptr, color, 0);
    }
}

void Brush::Letters(const TextBlock& text, const Font& font, float pixels, Vector2 pen, const TextBlock::Line& line,
    const Color* all, const Color& own, float outline) {
    const Vector2 corner = IsPlain(_place) ? _place.corner : Vector2();
    pen.y = std::floor(corner.y + pen.y + 0.5f) - corner.y;
    // Letters stand on quarters of a pixel, each drawn for where it stands.
    const auto quarters = [&](float x) { return int(std::floor((corner.x + x) * 4 + 0.5f)); };
    const auto put = [&](const Stamps::Placed& placed, int x, int color) {
        const auto& [stamp, left, top] = placed;
        if (!stamp.width) return;
        const Texture& sheet = Stamps::Sheet();
        const float texel = 1 / float(sheet.Width());
        const Vector2 from{float(x + left) - corner.x, pen.y - float(top)};
        const Vector2 uv{float(stamp.x), float(stamp.y)}, size{float(stamp.width), float(stamp.height)};
        // A letter's color is an index into the text's colors; below 0 it takes the color given
        // for the whole text.
        const Color& tint = all ? *all : color < 0 ? own : text.Colors()[size_t(color)];
        Quad(sheet, from, from + size, uv * texel, (uv + size) * texel, tint);
    };
    const auto write = [&](const TextBlock::Letter& letter) {
        const int place = quarters(pen.x);
        put(font.Letter(letter.code, pixels, place & 3, outline), place >> 2, letter.color);
        pen.x += letter.advance * pixels;
    };

    const std::vector<TextBlock::Letter>& letters = text.Letters();
    for (size_t i = line.from; i < line.to;) {
        const size_t end = EndOfWord(letters, i, line.to);
        const int first = quarters(pen.x);
        // Places the word's letters from the whole pixel in which it starts. Only the starting
        // quarter matters, not where the word stands, which is why the key holds that quarter and
        // no position.
        const auto place = [&] {
            std::vector<Stamps::Placed> placed;
            float x = float(first & 3) / 4;
            for (size_t j = i; j < end; x += letters[j++].advance * pixels) {
                const int own = int(std::floor(x * 4 + 0.5f));
                placed.push_back(font.Letter(letters[j].code, pixels, own & 3, outline));
                placed.back().left += own >> 2;
            }
            return placed;
        };
        const Stamps::Placed* word = nullptr;
        // Without a stamp for the word, its letters are written one by one below.
        if (end - i > 1)
            word = Stamps::OfCommon(KeyOf({&letters[i], end - i}, font, pixels, first & 3, outline), place);
        // The first letter's color holds for all, because EndOfWord stops where the color changes.
        if (word) put(*word, first >> 2, letters[i].color);
        // Moves the pen over the word in either case, as write does so itself. This is also what
        // advances the outer loop.
        for (; i < end; i++) word ? void(pen.x += letters[i].advance * pixels) : write(letters[i]);
    }
    if (line.cut) write({U'…', 0, line.to > line.from ? letters[line.to - 1].color : -1});
}

static void Dye(CanvasVertex& corner, const Color& color, float alpha) {
    // Clamped first, as a part above 1 would not fit into the byte.
    const auto byte = [](float part) { return uint8_t(Clamp01(part) * 255 + 0.5f); };
    corner.color[0] = byte(color.r);
    corner.color[1] = byte(color.g);
    corner.color[2] = byte(color.b);
    corner.color[3] = byte(color.a * alpha);
}

// Takes units straight to the screen, without rounding and without a texture. Parts out of sight
// are left to Add.
void Brush::Shape(const Corner (&corners)[4]) {
    CanvasVertex shape[4];
    for (size_t i = 0; i < 4; i++) {
        shape[i].place = _place.corner + _place.across * corners[i].place.x + _place.down * corners[i].place.y;
        Dye(shape[i], corners[i].color, alpha);
    }
    Add({}, shape);
}

// From and to are pixels from the widget's corner, as if it were neither turned nor scaled.
void Brush::Quad(const Texture& texture, Vector2 from, Vector2 to, Vector2 uvFrom, Vector2 uvTo, const Color& tint) {
    // The steps for one pixel. If a unit is 2 pixels but scaled to 3 on the screen, each pixel
    // given here covers 1.5.
    const Vector2 across = _place.across / _place.pixels, down = _place.down / _place.pixels;
    const auto place = [&](float x, float y) { return _place.corner + across * x + down * y; };
    // The corners go around the quad, which CutOff needs, since it takes neighbors in the list as
    // the ends of a side.
    CanvasVertex corners[] = {{place(from.x, from.y), uvFrom}, {place(to.x, from.y), {uvTo.x, uvFrom.y}},
        {place(to.x, to.y), uvTo}, {place(from.x, to.y), {uvFrom.x, uvTo.y}}};
    for (CanvasVertex& corner : corners) Dye(corner, tint, alpha);
    Add(texture, corners);
}

namespace {
    // Cuts off what lies beyond one side: where `distance` is below 0.
    template <class Distance>
    void CutOff(std::vector<CanvasVertex>& shape, Distance distance) {
        std::vector<CanvasVertex> rest;
        for (size_t i = 0; i < shape.size(); i++) {
            const CanvasVertex &one = shape[i], &next = shape[(i + 1) % shape.size()];
            const float a = distance(one.place), b = distance(next.place);
            if (a >= 0) rest.push_back(one);
            // Only a side that crosses the border gets a new corner. The signs differ then, so a -
            // b is not zero. With a at 3 and b at -1 the corner lies three quarters of the way to
            // next, and texture and color are blended alike.
            if ((a >= 0) == (b >= 0)) continue;
            CanvasVertex between = one;
            between.place += (next.place - one.place) * (a / (a - b));
            between.uv += (next.uv - one.uv) * (a / (a - b));
            for (int i = 0; i < 4; i++)
                between.color[i] = uint8_t(Lerp(float(one.color[i]), float(next.color[i]), a / (a - b)));
            rest.push_back(between);
        }
        shape = std::move(rest);
    }
}

void Brush::Add(const Texture& texture, const CanvasVertex (&corners)[4]) {
    const auto put = [&](const CanvasVertex& a, const CanvasVertex& b, const CanvasVertex& c, const CanvasVertex& d) {
        // Corners carry no texture of their own: they belong to the runs by order, four for each
        // quad counted.
        if (_drawing.runs.empty() || !(_drawing.runs.back().texture == texture)) _drawing.runs.push_back({texture});
        _drawing.runs.back().quads++;
        _drawing.corners.insert(_drawing.corners.end(), {a, b, c, d});
    };
    const Vector2 from = _place.from, to = _place.to;
    const auto isInside = [&](const CanvasVertex& one) {
        return one.place.x >= from.x && one.place.y >= from.y && one.place.x <= to.x && one.place.y <= to.y;
    };
    if (_edges.empty() && (!_place.clipped || std::ranges::all_of(corners, isInside)))
        return put(corners[0], corners[1], corners[2], corners[3]);

    std::vector<CanvasVertex> shape(corners, corners + 4);
    if (_place.clipped) {
        CutOff(shape, [&](Vector2 at) { return at.x - from.x; });
        CutOff(shape, [&](Vector2 at) { return at.y - from.y; });
        CutOff(shape, [&](Vector2 at) { return to.x - at.x; });
        CutOff(shape, [&](Vector2 at) { return to.y - at.y; });
    }
    // The distance is not in pixels, as inwards can have any length. That does no harm, since
    // CutOff uses only its sign and a ratio.
    for (const auto& [corner, inwards] : _edges)
        CutOff(shape, [&](Vector2 at) { return (at.x - corner.x) * inwards.x + (at.y - corner.y) * inwards.y; });
    // Splits the shape into quads around its first corner. Five corners give 0, 1, 2, 3 and 0, 3,
    // 4, 4, the last one being a triangle. Fewer than three corners draw nothing.
    for (size_t i = 1; i + 1 < shape.size(); i += 2)
        put(shape[0], shape[i], shape[i + 1], shape[std::min(i + 2, shape.size() - 1)]);
}

void Brush::Cut(FillDirection direction, float share, const Area& area, const std::function<void()>& draw) {
    if (share <= 0) return;
    if (share >= 1) return draw();
    const auto place = [&](float x, float y) {
        return _place.corner + _place.across * (area.x + x * area.width) + _place.down * (area.y + y * area.height);
    };
    // The edges hold only while draw runs, and it must use this brush to be cut. A partial Cut
    // within draw would replace and then clear them, so they don't nest.
    const auto drawWithin = [&](std::initializer_list<Edge> edges) {
        _edges = edges;
        draw();
        _edges.clear();
    };
    const Vector2 across = _place.across, down = _place.down;
    switch (direction) {
        case FillDirection::Right:
            // Inwards points to the side that stays: at a share of 0.25 this keeps the left
            // quarter.
            return drawWithin({{place(share, 0), across * -1}});
        case FillDirection::Left:
            return drawWithin({{place(1 - share, 0), across}});
        case FillDirection::Down:
            return drawWithin({{place(0, share), down * -1}});
        case FillDirection::Up:
            return drawWithin({{place(0, 1 - share), down}});
        case FillDirection::Round: {
            const float angle = share * 2 * 3.14159265f;
            // Behind points back from the clock hand at this angle. At a share of 0.25 the hand
            // points right and behind points up, so together with the right half the upper right
            // quarter stays.
            const Vector2 middle = place(0.5f, 0.5f), behind = across * -std::cos(angle) + down * -std::sin(angle);
            if (share <= 0.5f) return drawWithin({{middle, across}, {middle, behind}});
            // Edges can only narrow each other, and more than half a circle is not the overlap of
            // two halves. So draw runs twice: for the whole right half, then for the rest on the
            // left.
            drawWithin({{middle, across}});
            return drawWithin({{middle, across * -1}, {middle, behind}});
        }
    }
}
