/*
 * Holds sheets as corners plus runs that say which texture and blending the next quads use; a
 * sheet stands in the shared list from its making to its end.
 */
#include "Canvas.h"

#include "CanvasSheets.h"

std::vector<CanvasSheet*>& CanvasSheets::All() {
    static std::vector<CanvasSheet*> sheets;
    return sheets;
}

CanvasSheet::CanvasSheet(int order) : _order(order) { CanvasSheets::All().push_back(this); }
CanvasSheet::~CanvasSheet() { std::erase(CanvasSheets::All(), this); }

void CanvasSheet::Clear() {
    _corners.clear();
    _runs.clear();
    _changed = true;
}

void CanvasSheet::Add(const Texture& texture, const std::vector<CanvasVertex>& corners, bool additive) {
    if (corners.empty()) return;
    const auto quads = uint32_t(corners.size() / 4);
    // Quads that follow others with the same texture and blending join their run: 2 quads and then
    // 3 make one run of 5.
    if (!_runs.empty() && _runs.back().texture == texture && _runs.back().additive == additive)
        _runs.back().quads += quads;
    else _runs.push_back({texture, quads, additive});
    _corners.insert(_corners.end(), corners.begin(), corners.end());
    _changed = true;
}

void CanvasSheet::SetOrder(int order) {
    _order = order;
    _changed = true;
}
