/*
 * Makes one button for each texel of a texture on the first run and keeps the buttons and their
 * colors in two lists with matching indices. A click passes the color to SkinEditorController, and
 * each frame reads the current color back from there, so the mark also follows a color that was
 * set elsewhere.
 */
#include "SkinEditorSelectColor.h"

#include "SkinEditorController.h"

void SkinEditorSelectColor::OnFirstRun() {
    constexpr size_t first = 22;  // an orange, as most things here wear some
    for (int y = texture.Height() - 1; y >= 0; y--)
        for (int x = 0; x < texture.Width(); x++) {
            const Color color = texture.Pixel(x, y);
            const Ref<SceneObject> swatch = Copy(_swatch, _swatch->Parent());
            swatch->SetActive(true);
            swatch->SetName("color " + std::to_string(_colors.size() + 1));
            swatch->Child("paint")->Get<Widget>()->SetColor(color);
            _swatches.push_back(swatch->Get<Button>());
            // The color is captured by value, as the loop's variable is gone when a click comes.
            _swatches.back()->onClick.Add({this, [this, color] { Select(color); }});
            _colors.push_back(color);
        }
    // Counted from 0, so this is the 23rd swatch; a picture with fewer texels selects nothing.
    if (first < _colors.size()) Select(_colors[first]);
}
void SkinEditorSelectColor::Select(const Color& color) { SkinEditorController::Instance->SetColor(color); }

void SkinEditorSelectColor::OnFrame() {
    for (size_t i = 0; i < _swatches.size(); i++)
        _swatches[i]->SetChosen(_colors[i] == SkinEditorController::Instance->CurrentColor());
}
