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
    const ::Color tint = HasColor() ? brush.color : ::Color::White;
    // What never changes is sharper when it is made as small as it is shown.
    const bool isStill = _texture && !_texture.Name().empty() && !_texture.Data()->changes && _from == Vector2() && _part == Vector2{1, 1};
    brush.Cut(direction, _amount, all, [&] {
        if (isStill) brush.Sprite(Pictures::Of(_texture), all, tint);
        else brush.Picture(_texture, all, {_from.x, 1 - _from.y - _part.y}, {_from.x + _part.x, 1 - _from.y}, tint);
    });
}
