/*
 * Has libpng read just the header, then frees its state, as no texels are read after it.
 */
#include "PictureSize.h"

#include <png.h>

#include <algorithm>

int PictureSize(std::string_view bytes) {
    png_image file{};
    file.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&file, bytes.data(), bytes.size())) return 0;
    png_image_free(&file);
    return int(std::max(file.width, file.height));
}
