#pragma once
#include "Engine/Drawing/Texture.h"

// How a painted skin looks on a figure, for wherever one chooses
// among his. The pictures of all other things are made beforehand.
namespace SkinPicture {
    Texture Of(const std::string& skin);  // the picture that was painted, as text. None without a window
}
