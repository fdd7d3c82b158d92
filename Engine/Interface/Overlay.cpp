/*
 * Collects the flat drawings of all active drawers on one sheet, anew in each frame. A drawer
 * enters the list in its constructor and leaves it in its destructor; AskAll runs at the layout
 * stage and hands each an Overlay, whose methods turn rectangles, pictures and texts into corners
 * on the sheet.
 */
#include "Overlay.h"

#include <algorithm>

#include "Engine/Log/Log.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Time/Frame.h"
#include "Stamps.h"

static const Frame::Work ask(Stage::Layout, &OverlayNotices::AskAll);

// The list is made at the first call, so a drawer that is itself a static object finds it ready,
// whatever is initialized first.
static std::vector<OverlayNotices*>& Drawers() {
    static std::vector<OverlayNotices*> drawers;
    return drawers;
}
OverlayNotices::OverlayNotices() { Drawers().push_back(this); }
OverlayNotices::~OverlayNotices() { std::erase(Drawers(), this); }

void OverlayNotices::AskAll() {
    constexpr int overAllPanels = 1 << 20;
    static CanvasSheet& sheet = *new CanvasSheet(overAllPanels);
    // When the last drawer has gone, the sheet still holds its drawings, so one more pass is
    // needed to clear it.
    if (sheet.Corners().empty() && Drawers().empty()) return;
    sheet.Clear();
    Overlay overlay(sheet);
    // Drawing may create or destroy drawers, which changes the list, so a copy is walked. Its
    // references tell below which ones are gone by their turn.
    std::vector<Ref<Component>> asked;
    for (OverlayNotices* drawer : Drawers())
        if (auto* component = dynamic_cast<Component*>(drawer); component && component->IsActive())
            asked.push_back(component);
    for (const Ref<Component>& component : asked) {
        if (!component) continue;
        const auto draw = [&] { dynamic_cast<OverlayNotices&>(*component).OnOverlay(overlay); };
        Guard([&] { return component->ItsClass().name + ", drawing"; }, draw);
    }
    Stamps::Apply();
}

void Overlay::Rectangle(const Area& area, const Color& color) { Picture({}, area, color); }

void Overlay::Picture(const Texture& texture, const Area& area, const Color& tint) {
    // Adding a half rounds to the nearest step: 0.5 becomes 127.5 + 0.5 = 128. Parts outside 0 to
    // 1 are clamped first, as they would not fit a byte.
    const auto byte = [](float part) { return uint8_t(Clamp01(part) * 255 + 0.5f); };
    std::vector<CanvasVertex> corners;
    for (const Vector2 uv : {Vector2{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
        const Vector2 place{area.x + area.width * uv.x, area.y + area.height * uv.y};
        corners.push_back({place, uv, {byte(tint.r), byte(tint.g), byte(tint.b), byte(tint.a)}});
    }
    _sheet.Add(texture, corners);
}

void Overlay::Text(std::string_view text, const Area& area, float size, const Color& color) {
    const Font& font = Font::Of(false);
    TextBlock block;
    block.Read(text, font);
    block.Fit(1e6f, 0);
    Drawing drawing;
    const Brush::Place place{{0, 0}, {1, 0}, {0, 1}, 1};
    Brush(drawing, place, Color::White, 1).Text(block, font, size, size * 1.2f, area, 0.5f, color);
    // The runs share one array of corners and lie in it one after another, four corners to a quad:
    // a run of 3 quads takes the next 12.
    auto from = drawing.corners.begin();
    for (const CanvasSheet::Run& run : drawing.runs) {
        _sheet.Add(run.texture, {from, from + long(run.quads) * 4});
        from += long(run.quads) * 4;
    }
}
