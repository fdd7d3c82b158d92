#pragma once
#include <cstdint>

#include "Engine/Drawing/Texture.h"

// A large picture that others are laid on. Places are pixels from its upper left.
class Sheet {
public:
    Sheet(int width, int height) : _picture(width, height, Color::Black) {}

    void Put(const Texture& picture, int x, int y, int height = INT32_MAX);  // its upper part
    void Write(const std::string& file) const;                               // a PNG

private:
    Texture _picture;
};

Texture HalfOf(const Texture& picture);
