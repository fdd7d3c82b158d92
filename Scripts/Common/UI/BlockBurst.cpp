/*
 * Throws coloured blocks out of the middle of the widget. OnActivated gives each a random way and
 * a size, OnFrame only advances the time, and Draw works out every place from that time alone.
 */
#include "BlockBurst.h"

#include <cmath>

#include "Engine/Engine.h"
#include "Engine/Interface/Brush.h"
#include "Engine/Interface/Style.h"

void BlockBurst::OnActivated() {
    Widget::OnActivated();
    _time = 0;
    _blocks.clear();
    for (int i = 0; i < count; i++) {
        const float angle = Random::Between(0.f, 6.2831853f), speed = Random::Between(260.f, 900.f);
        const char* const colors[] = {"money", "money", "accent", "text"};
        const Vector2 way{std::cos(angle) * speed, std::sin(angle) * speed - 220};
        _blocks.push_back({way, float(4 * Random::Between(1, 5)), Style::ColorOf(colors[i % 4])});
    }
}

void BlockBurst::OnFrame() {
    if (_time > seconds) return;
    // A long frame counts as a thirtieth of a second at most, so a hitch doesn't swallow the
    // burst.
    _time += std::min(Time::RealDelta(), 1 / 30.f);
    Redraw();
}

// They are slowed by the air, fall, and get smaller in steps.
void BlockBurst::Draw(Brush& brush) {
    if (_time >= seconds) return;
    // The speed fades exponentially: after 1.4 seconds a block of 900 units a second has come
    // about 337 far, without its fall.
    const float out = (1 - std::exp(-2.6f * _time)) / 2.6f, fallen = 420 * _time * _time, share = _time / seconds;
    const Vector2 middle = LocalSize() / 2;
    for (const Block& block : _blocks) {
        // Rounded down to even sizes: 16 is 12 at half time and 2 at nine tenths.
        const float size = std::floor(block.size * (1 - share * share) / 2) * 2;
        const float x = middle.x + block.way.x * out, y = middle.y + block.way.y * out + fallen;
        if (size > 0) brush.Sprite("plain", {x - size / 2, y - size / 2, size, size}, block.color);
    }
}
