#include "Engine/Drawing/Texture.h"

// Painted skins of other players, pictures of the news.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
    Texture::Decode({data, size});
    return 0;
}
