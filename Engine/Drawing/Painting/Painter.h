#pragma once
#include "Engine/Drawing/Texture.h"

class Camera;

// Draws the scene into the window, each frame that has one. All that draws stands in this folder, on top of the drawing
// library; the rest of the engine only knows what is to be seen.
class Painter {
public:
    static void Paint();
    static Texture Render(const Camera& camera, int width, int height);
};
