/*
 * Looks its picture up by name whenever its size or look is needed; an unknown name draws nothing
 * and has no size.
 */
#include "Sprite.h"

#include "Brush.h"

void Sprite::SetPicture(const std::string& picture) {
    if (_picture == picture) return;
    _picture = picture;
    // The size may come from the picture, so a redraw alone wouldn't do.
    Resize();
}

float Sprite::SourceAspectRatio() const {
    const Pictures::Picture* picture = Pictures::Find(_picture);
    return picture ? picture->Wide() / picture->High() : 1;
}

Vector2 Sprite::Contents(float) const {
    const Pictures::Picture* picture = Pictures::Find(_picture);
    return picture ? Vector2{picture->Wide(), picture->High()} : Vector2();
}

void Sprite::Draw(Brush& brush) {
    const Pictures::Picture* picture = Pictures::Find(_picture);
    if (!picture) return;
    const Vector2 size = LocalSize();
    Area area{0, 0, size.x, size.y};
    if (fits) area = area.Fit(picture->Wide(), picture->High());
    brush.Sprite(*picture, area, inked || HasColor() ? brush.color : ::Color::White);
}

void FilledSprite::SetFillAmount(float amount) {
    _amount = Clamp01(amount);
    Redraw();
}

void FilledSprite::Draw(Brush& brush) {
    const Vector2 size = LocalSize();
    // The base is named outright, since a plain call to Draw would come back here without end.
    brush.Cut(direction, _amount, {0, 0, size.x, size.y}, [&] { Sprite::Draw(brush); });
}
