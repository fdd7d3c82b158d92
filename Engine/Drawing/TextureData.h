#pragma once
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "Texture.h"

struct Texel {
    uint8_t r, g, b, a;
};

// What all handles of one texture share. Whoever draws it compares `changes` with what it has seen.
struct Texture::Picture {
    std::string name;
    int width = 0, height = 0;
    bool smooth = false;
    long changes = 0;
    int lowest = std::numeric_limits<int>::max(), highest = -1;  // rows that were set since it was last drawn

    // A file is read by whoever comes first: a helper, or the one who needs it at once. Until then it has no size.
    void Complete();
    std::vector<Texel>& Texels() {  // row 0 at the bottom
        Complete();
        return _texels;
    }
    struct File;
    std::shared_ptr<File> file;

private:
    std::vector<Texel> _texels;
};
