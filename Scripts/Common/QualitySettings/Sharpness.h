#pragma once

// How many pixels the world is drawn with.
class Sharpness {
public:
    static void Set(int state);  // 0: as many as the window has, 1: fewer, 2: fewest
};
