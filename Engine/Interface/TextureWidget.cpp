/*
 * Keeps a texture, the part of it to show and how much is filled, and asks to be redrawn when a
 * setter is called. Drawing first narrows the part if it has to cover the place, then chooses
 * between a picture and a plain piece of texture, both cut to the filled amount.
 */
#include "TextureWidget.h"

#include "Brush.h"
#include "Engine/Drawing/TextureData.h"

void TextureWidget::SetTexture(const ::Texture& texture) {
    _texture = texture;
    Redraw();
}
void TextureWidget::SetSource(Vector2 from, Vector2 size) {
    _from = from;
    _part = size;
    Redraw();
}
void TextureWidget::SetFillAmount(float amount) {
    _amount = Clamp01(amount);
    Redraw();
}

void TextureWidget::Draw(Brush& brush) {
    const Area all{0, 0, LocalSize().x, LocalSize().y};
    Vector2 from = _from, part = _part;
    if (covers && _texture && all.width > 0 && all.height > 0) {
        // How much wider the place is than the part, in proportion. A square texture in a place of
        // 200 by 100 gives 2, so half its height is shown, from 0.25 to 0.75.
        const float wider =
            all.width / all.height * float(_texture.Height()) * _part.y / (float(_texture.Width()) * _part.x);
        part = wider > 1 ? Vector2{_part.x, _part.y / wider} : Vector2{_part.x * wider, _part.y};
        from = _from + (_part - part) / 2;
    }
    const ::Color tint = HasColor() ? brush.color : ::Color::White;
    // What never changes is sharper when it is made as small as it is shown.
    const bool isWhole = from == Vector2() && part == Vector2{1, 1};
    // A part, a texture without a name or one whose data changes is drawn directly.
    const bool isStill = isWhole && _texture && !_texture.Name().empty() && !_texture.Data()->changes;
    brush.Cut(direction, _amount, all, [&] {
        // The source counts from below, the brush from above: a part from 0 to 0.25 becomes 0.75
        // to 1.
        if (isStill) brush.Sprite(Pictures::Of(_texture), all, tint);
        else brush.Picture(_texture, all, {from.x, 1 - from.y - part.y}, {from.x + part.x, 1 - from.y}, tint);
    });
}
