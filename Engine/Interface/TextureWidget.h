#pragma once
#include "Engine/Drawing/Texture.h"
#include "Fill.h"
#include "Widget.h"

// Shows a texture, or a part of it. Another texture never changes the widget's size.
class TextureWidget : public Widget {
public:
    FillDirection direction = FillDirection::Right;
    bool covers = false;  // fills its place in its own proportions: what has no room is cut off at the sides

    const ::Texture& Texture() const { return _texture; }
    void SetTexture(const ::Texture& texture);
    // Where the part begins and how large it is, as shares of the
    // texture from its lower left. Beyond its edge the texture repeats.
    void SetSource(Vector2 from, Vector2 size);
    float FillAmount() const { return _amount; }
    void SetFillAmount(float amount);  // 0 to 1

private:
    void Draw(Brush& brush) override;

    ::Texture _texture;
    Vector2 _from, _part{1, 1};
    float _amount = 1;

    DESCRIBE(TextureWidget, (Widget), (direction, covers, Texture, SetTexture, SetSource, FillAmount, SetFillAmount),
        (_texture, _from, _part, _amount))
};
