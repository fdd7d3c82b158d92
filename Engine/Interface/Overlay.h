#pragma once
#include <string_view>

#include "Brush.h"

// Flat things over everything else, drawn anew in each frame. Places are pixels of the screen from its upper left.
class Overlay {
public:
    void Rectangle(const Area& area, const Color& color);
    void Picture(const Texture& texture, const Area& area, const Color& tint = Color::White);
    // In the middle of the area. Colors are marked as in labels: "[e2553b]".
    void Text(std::string_view text, const Area& area, float size = 14, const Color& color = Color::White);

private:
    friend class OverlayNotices;
    explicit Overlay(CanvasSheet& sheet) : _sheet(sheet) {}
    CanvasSheet& _sheet;
};

// A component that also derives from this is asked to draw in each frame, while it is active.
class OverlayNotices {
public:
    virtual void OnOverlay(Overlay& overlay) = 0;
    static void AskAll();

protected:
    OverlayNotices();
    ~OverlayNotices();
    OverlayNotices(const OverlayNotices&) = delete;
    OverlayNotices& operator=(const OverlayNotices&) = delete;
};
