/*
 * Keeps one item for the whole sky and paints its corners anew only when ItemFor gets an air that
 * looks different. The constructor fixes the dome's directions, the stars and the indices; Paint
 * then fills `_corners` in the order these expect, the dome first and the squares for stars, sun
 * and moon after it. The corners are written opaque: what should shine through is mixed beforehand
 * with the sky color from ColorAt, and squares are drawn in the order they were added.
 */
#include "SkyPainter.h"

#include "Engine/Maths/Random.h"

namespace {
    // The 15 besides the stars are two discs each for sun and moon, of three squares, and three
    // spots on the moon. With the dome's 33 * 25 corners that makes 5285 corners in all, which
    // fits 16-bit indices.
    constexpr int Around = 32, Up = 24, Stars = 1100, MostSquares = Stars + 15;
    constexpr float SunSize = 0.085f, MoonSize = 0.075f;
    constexpr Color Sunlight{1, 0.97f, 0.86f}, Moonlight{0.96f, 0.93f, 0.84f};

    float Smooth(float from, float to, float value) {
        const float share = Clamp01((value - from) / (to - from));
        return share * share * (3 - 2 * share);
    }

    // Where the glow is: around the sun, and at night around the moon.
    Vector3 ToGlow(const Air& air) {
        const Vector3 toLight = air.toSun.Normalized();
        if (!air.turn) return toLight;
        const Vector3 toSun = *air.turn * -Vector3::Forward;
        // With a turn, the sun and moon that are painted lie exactly opposite; the glow takes the
        // one on the side the light comes from.
        return Vector3::Dot(toSun, toLight) > 0 ? toSun : -toSun;
    }

    Color ColorAt(const Vector3& way, const Air& air, const Vector3& toGlow) {
        const float height = std::max(0.f, way.y);
        const float facing = std::max(0.f, Vector3::Dot(way, toGlow));
        const float squared = facing * facing;
        const Color low = Color::Lerp(air.horizon, air.middle, Smooth(0, 0.22f, height));
        const Color sky = Color::Lerp(low, air.zenith, Smooth(0.15f, 0.75f, height));
        // The sixth power keeps the glow narrow: 30 degrees off it is down to 0.42. At height 0 it
        // is gone, so the dome's edge has the plain horizon color.
        return Color::Lerp(sky, air.glow, air.glowStrength * squared * squared * squared * Smooth(0, 0.06f, height));
    }

    // The day goes by slowly: the sky is painted anew as soon as one could see a difference.
    bool LooksAlike(const Air& a, const Air& b) {
        constexpr float shade = 0.002f, turn = 0.0001f;  // half a step of color, a fifth of a pixel
        const auto near = [](float x, float y, float most) { return std::abs(x - y) < most; };
        constexpr Color Air::*colors[] = {&Air::horizon, &Air::middle, &Air::zenith, &Air::glow, &Air::stars};
        for (const auto part : colors) {
            const Color &x = a.*part, &y = b.*part;
            if (!near(x.r, y.r, shade) || !near(x.g, y.g, shade) || !near(x.b, y.b, shade) || !near(x.a, y.a, shade))
                return false;
        }
        if (a.glowStrength != b.glowStrength || a.turn.has_value() != b.turn.has_value()) return false;
        if (!a.turn) return a.toSun == b.toSun;
        // The light may change from sun to moon while the sky hardly turns; then ToGlow changes
        // sides, and the sky must be painted anew.
        const Quaternion &x = *a.turn, &y = *b.turn;
        return near(x.x, y.x, turn) && near(x.y, y.y, turn) && near(x.z, y.z, turn) && near(x.w, y.w, turn) &&
            Vector3::Dot(a.toSun, b.toSun) > 0;
    }
}

SkyPainter::SkyPainter() {
    std::vector<uint16_t> indices;
    const auto addFace = [&](int a, int b, int c, int d) {
        for (const int corner : {a, b, c, a, c, d}) indices.push_back(uint16_t(corner));
    };
    for (int row = 0; row <= Up; row++) {
        // Most colors change near the horizon, so most rows lie there.
        const float share = float(row) / Up;
        // Row 12 of 24 lies at 0.2, so half the rows share the lowest fifth. The first dips just
        // below 0, so that no gap shows at the horizon.
        const float height = row == 0 ? -0.02f : share * share * share * 0.4f + share * 0.6f * share;
        const float flat = std::sqrt(std::max(0.f, 1 - height * height));
        for (int column = 0; column <= Around; column++) {
            const float angle = float(column) / Around * 6.2831853f;
            _directions.push_back({std::sin(angle) * flat, height, std::cos(angle) * flat});
            // The last column repeats the place of the first to close the ring; it and the top row
            // begin no faces.
            if (row == Up || column == Around) continue;
            const int at = row * (Around + 1) + column, above = at + Around + 1;
            addFace(at, at + 1, above + 1, above);
        }
    }
    for (int square = 0; square < MostSquares; square++) {
        const int first = int(_directions.size()) + square * 4;
        addFace(first, first + 1, first + 2, first + 3);
    }
    RandomSequence chance(7);
    // Points too near the middle give no sure direction and are drawn again, so the loop counts
    // stars, not tries.
    while (_stars.size() < Stars) {
        const Vector3 way = chance.InSphere();
        const float rank = chance.Share();  // few are large
        const float size = rank > 0.97f ? 0.0062f : rank > 0.8f ? 0.0044f : 0.0028f;
        if (way.Length() > 0.1f) _stars.push_back({way.Normalized(), size, 0.35f + 0.65f * rank * rank});
    }

    const size_t corners = _directions.size() + MostSquares * 4;
    auto& manager = Ogre::HardwareBufferManager::getSingleton();
    _vertices = std::make_unique<Ogre::VertexData>();
    _vertices->vertexCount = corners;
    _vertices->vertexDeclaration->addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    _vertices->vertexDeclaration->addElement(0, 12, Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    const auto buffer =
        manager.createVertexBuffer(sizeof(Corner), corners, Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE);
    _vertices->vertexBufferBinding->setBinding(0, buffer);
    _order = manager.createIndexBuffer(
        Ogre::HardwareIndexBuffer::IT_16BIT, indices.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    _order->writeData(0, indices.size() * 2, indices.data());
    _item = std::make_unique<Item>(Shaders::Material(Shaders::Sky), Item::Behind);
}

void SkyPainter::AddSquare(const Vector3& way, float wide, float high, const Color& color) {
    const Vector3 right = Vector3::Cross(Vector3::Up, way).Normalized() * (wide / 2);
    const Vector3 up = Vector3::Cross(way, right).Normalized() * (high / 2);
    const auto byte = [](float part) { return uint8_t(Clamp01(part) * 255 + 0.5f); };
    for (const Vector3& place : {way - right - up, way + right - up, way + right + up, way - right + up}) {
        const float height = std::max(place.y, 0.f);  // nothing is seen below the horizon
        _corners.push_back({{place.x, height, place.z}, {byte(color.r), byte(color.g), byte(color.b), 255}});
    }
}
void SkyPainter::AddDisc(const Vector3& way, float size, const Color& color) {
    // For size 1 the outline's corners lie 0.58 and 0.59 from the middle, so three squares pass
    // for a disc.
    AddSquare(way, size, size * 0.6f, color);
    AddSquare(way, size * 0.6f, size, color);
    AddSquare(way, size * 0.84f, size * 0.84f, color);
}

void SkyPainter::Paint(const Air& air) {
    _corners.clear();
    const Vector3 toGlow = ToGlow(air);
    const auto byte = [](float part) { return uint8_t(Clamp01(part) * 255 + 0.5f); };
    for (const Vector3& way : _directions) {
        const Color seen = ColorAt(way, air, toGlow);
        _corners.push_back({{way.x, way.y, way.z}, {byte(seen.r), byte(seen.g), byte(seen.b), 255}});
    }
    const auto over = [&](const Vector3& way, const Color& color, float alpha) {
        return Color::Lerp(ColorAt(way, air, toGlow), color, alpha);
    };
    if (air.turn) {
        for (const Star& star : _stars) {
            const Vector3 way = *air.turn * star.way;
            const float alpha = air.stars.a * star.strength * Smooth(0.02f, 0.25f, way.y);
            if (alpha > 0.02f) AddSquare(way, star.size, star.size, over(way, air.stars, alpha));
        }
        const Vector3 toSun = *air.turn * -Vector3::Forward, toMoon = -toSun;
        // The halo reaches 0.064 up from its middle, less than SunSize, so nothing of it is left
        // above the horizon once the sun is skipped.
        if (toSun.y > -SunSize) {
            AddDisc(toSun, SunSize * 1.5f, over(toSun, Sunlight, 0.3f));
            AddDisc(toSun, SunSize, over(toSun, Sunlight, 0.9f));
        }
        if (toMoon.y > -MoonSize) {
            AddDisc(toMoon, MoonSize * 1.6f, over(toMoon, Moonlight, 0.12f));
            AddDisc(toMoon, MoonSize, over(toMoon, Moonlight, 0.95f));
            const Vector3 right = Vector3::Cross(Vector3::Up, toMoon).Normalized() * MoonSize;
            // Both axes are one MoonSize long, so the places of the spots count in widths of the
            // moon, whose edge lies at about 0.5.
            const Vector3 up = Vector3::Cross(toMoon, right);
            const Color dark = over(toMoon, Moonlight, 0.78f);
            const auto addSpot = [&](float x, float y, float size) {
                AddSquare((toMoon + right * x + up * y).Normalized(), MoonSize * size, MoonSize * size, dark);
            };
            addSpot(-0.2f, 0.15f, 0.24f);
            addSpot(0.2f, -0.1f, 0.16f);
            addSpot(-0.08f, -0.26f, 0.12f);
        }
    }
    _vertices->vertexBufferBinding->getBuffer(0)->writeData(0, _corners.size() * sizeof(Corner), _corners.data(), true);
    const size_t squares = (_corners.size() - _directions.size()) / 4;
    // Just the squares filled this time are drawn: the dome's 768 faces and, say, 500 squares make
    // 7608 indices. What the buffer holds beyond them stays unused.
    _item->SetVertices(_vertices.get(), _order, 0, (size_t(Around * Up) + squares) * 6);
}

Item& SkyPainter::ItemFor(const Air& air) {
    // Compared with the air last painted, not last asked for, so small changes add up until they
    // show.
    if (!LooksAlike(air, _painted)) {
        Paint(air);
        _painted = air;
    }
    return *_item;
}
