#pragma once
#include <functional>

#include "Pictures.h"

// Pictures, icons and letters, each at exactly the size in which it is shown, side by side on one texture. So they are
// sharp at every size of the screen, and a whole panel is drawn in one go.
class Stamps {
public:
    struct Stamp {
        int x = 0, y = 0, width = 0, height = 0;       // in texels of the texture, from its upper left
        int left = 0, top = 0, right = 0, bottom = 0;  // borders
    };
    static const Texture& Sheet();
    static void Apply();  // once all that a frame shows is drawn
    // Rises when the sheet was full and had to begin anew: then everything on it is to be asked for again.
    static int Edition();

    // A picture so many pixels large. The borders of one that has some are `scale` pixels for each texel.
    static const Stamp& Of(const Pictures::Picture& picture, int width, int height, float scale = 0);

    // A small frame that is asked for again and again in one size is better
    // stamped whole: then it is drawn as one piece in place of nine.
    static bool IsCommon(const Pictures::Picture& picture, int width, int height);

    // A letter is known by its number, and drawn when it is asked for the first time.
    struct Letter {
        int left = 0, top = 0;  // where its picture begins, from the pen on the line; up is positive
        int width = 0, height = 0;
        const unsigned char* cover = nullptr;  // how much of each pixel it covers, row by row
        int pitch = 0;
    };
    struct Placed {
        Stamp stamp;
        int left = 0, top = 0;
    };
    static const Placed& Of(uint64_t letter, const std::function<Letter()>& draw);

    // A word that is asked for again and again is better stamped whole,
    // too. None until then; `letters` are told from the word's pen.
    static const Placed* OfCommon(uint64_t word, const std::function<std::vector<Placed>()>& letters);
};
