#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Maths/Color.h"

// A picture of 32-bit texels, row 0 at the bottom. Copies of this handle share one picture.
// It lives in memory, with or without a window; drawing takes it over when it is first seen.
class Texture {
public:
    Texture() = default;
    Texture(int width, int height, Color fill = Color::Clear);

    // A file, or one picture of an atlas ("atlas/picture"). None when there is none.
    static Texture Load(std::string_view path);
    // PNG or JPG. None when the data is damaged or the picture larger than 2048 x 2048.
    static Texture Decode(std::string_view bytes);
    std::string EncodePng() const;

    explicit operator bool() const { return _picture != nullptr; }
    bool operator==(const Texture&) const = default;
    const std::string& Name() const;
    int Width() const;
    int Height() const;

    Color Pixel(int x, int y) const;
    void SetPixel(int x, int y, const Color& color);
    void BlendPixel(int x, int y, const Color& color);  // over what is there, by its alpha
    void Apply();                                       // shows what was set since
    Texture Copy() const;                               // readable and writable, with the same name

    void SetSmooth(bool smooth);

    struct Picture;
    Picture* Data() const { return _picture.get(); }
    const std::shared_ptr<Picture>& Share() const { return _picture; }

private:
    Picture& Own() const;  // fails when there is none
    std::shared_ptr<Picture> _picture;
};
void ReadText(std::string_view text, Texture& value);
std::string PrintText(const Texture& value);
