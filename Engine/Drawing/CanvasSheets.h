#pragma once
#include <vector>

class CanvasSheet;

// All sheets that exist, for whoever paints them.
struct CanvasSheets {
    static std::vector<CanvasSheet*>& All();
};
