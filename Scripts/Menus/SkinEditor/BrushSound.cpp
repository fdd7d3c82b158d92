/*
 * Turns the speed of the pointer during a stroke into the volume of the looping source on the same
 * object, frame by frame.
 */
#include "BrushSound.h"

#include "SkinEditorController.h"

bool BrushSound::IsPainting() {
    const Ref<SkinEditorController>& editor = SkinEditorController::Instance;
    return TexturePainter::IsPainting() && editor && editor->DrawMode() == TexturePainter::DrawMode::Paint;
}

void BrushSound::OnFrame() {
    constexpr float quick = 350, follows = 14;  // pixels a second; times a second
    if (Time::RealDelta() <= 0) return;
    const std::optional<Vector2> before = _place;
    _place = IsPainting() ? std::optional(TexturePainter::Pointer()) : std::nullopt;
    // Two places in a row are needed, so the first frame of a stroke counts as speed 0 instead of
    // a jump.
    const float speed = before && _place ? (*_place - *before).Length() / Time::RealDelta() : 0;
    float& volume = Object()->Get<AudioSource>()->volume;
    volume += (Clamp01(speed / quick) - volume) * std::min(1.f, follows * Time::RealDelta());
}
