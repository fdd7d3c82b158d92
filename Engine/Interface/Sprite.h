#pragma once
#include "Fill.h"
#include "Widget.h"

// Shows a named picture, such as "icon coins" or "panel". One with borders is stretched between them; any other fills
// the whole widget. Without a size of its own it is as large as the picture.
class Sprite : public Widget {
public:
    const std::string& Picture() const { return _picture; }
    void SetPicture(const std::string& picture);
    float SourceAspectRatio() const;  // width / height; 1 without a picture

    bool inked = false;  // takes the color of the texts around it, as icons do
    bool fits = false;   // keeps its proportions in place of filling the widget

protected:
    Vector2 Contents(float room) const override;
    void Draw(Brush& brush) override;

private:
    std::string _picture;

    DESCRIBE(Sprite, (Widget), (Picture, SetPicture, SourceAspectRatio, inked, fits), (_picture))
};

// A sprite of which only a share is there.
class FilledSprite : public Sprite {
public:
    FillDirection direction = FillDirection::Right;
    float FillAmount() const { return _amount; }
    void SetFillAmount(float amount);  // 0 to 1

private:
    void Draw(Brush& brush) override;

    float _amount = 1;

    DESCRIBE(FilledSprite, (Sprite), (direction, FillAmount, SetFillAmount), (_amount))
};
