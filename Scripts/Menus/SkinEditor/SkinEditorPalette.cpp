/*
 * Draws a field of colors into a texture and asks the same function, At(), for the color below the
 * pointer, so that what is chosen matches what is seen. A move of the slider draws the field anew.
 * Press, drag and release each set the color.
 */
#include "SkinEditorPalette.h"

#include <cmath>

#include "Engine/Interface/InterfaceRoot.h"
#include "Engine/Interface/Touches.h"
#include "SkinEditorController.h"

void SkinEditorPalette::OnFirstRun() {
    _vividness->onChange.Add({this, &SkinEditorPalette::Show});
    Show();
}

Color SkinEditorPalette::At(Vector2 place) const {
    const float hue = place.x * 6, light = place.y * 2;
    // Hue runs from 0 to 6. At 0 only red is 1; at 3, the middle of the field, red is 0 while
    // green and blue are 1, which is cyan.
    const Color pure{Clamp01(std::abs(hue - 3) - 1), Clamp01(2 - std::abs(hue - 2)), Clamp01(2 - std::abs(hue - 4))};
    const Color color = Color::Lerp({0.5f, 0.5f, 0.5f}, pure, _vividness->Value());
    const Color shade =
        light < 1 ? Color::Lerp(Color::Black, color, light) : Color::Lerp(color, Color::White, light - 1);
    return shade.WithAlpha(1);
}

void SkinEditorPalette::Show() {
    constexpr int width = 240, height = 180;  // texels: between them it is smooth
    Texture picture(width, height);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) picture.SetPixel(x, y, At({float(x) / (width - 1), float(y) / (height - 1)}));
    picture.Apply();
    Object()->Get<TextureWidget>()->SetTexture(picture);
}

void SkinEditorPalette::OnPress(bool pressed) {
    Choose();
    if (!pressed) _window->SetActive(false);
}
void SkinEditorPalette::Choose() {
    const Ref<Widget> shown = Object()->Get<Widget>();
    const auto corners = shown->WorldCorners();
    const Vector2 from = shown->ItsRoot().ToPixels(corners[0]);
    const Vector2 to = shown->ItsRoot().ToPixels(corners[2]);
    const Vector2 at = Touches::Current().position;
    // The clamp lets a drag beyond the field go on with the color at its edge.
    const Vector2 place{Clamp01((at.x - from.x) / (to.x - from.x)), Clamp01((at.y - from.y) / (to.y - from.y))};
    SkinEditorController::Instance->SetColor(At(place));
}
