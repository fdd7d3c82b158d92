#pragma once

// Nothing but calls of the driver, with about as many faces and pixels as a picture of the island in a match. The
// game's pictures are compared with it, so that their goals hold on every machine.
class PlainPicture {
public:
    PlainPicture();  // in the open window, where the game goes on after it as if it weren't there
    void Draw(int times);
    static void Complete();  // waits until all threads are done with what the game or this one has drawn

private:
    void* _context;
    unsigned _placeAt = 0;  // of the shader's value

    void MakeProgram();
    void MakePatch();
    void MakeTarget();
};
