#pragma once
#include "Marksman.h"

// How a person builds in a fight: a wall between him and whoever
// shoots, stairs where a ledge stops him. One block, and on he goes.
class Bricklayer {
public:
    static constexpr int Wall = 0, Stairs = 2;  // among the blocks that he can choose

    bool MayBuild(int slot) const;
    void Pause(double seconds) { _pauses = Time::Now() + seconds; }  // he builds nothing until then
    void Begin(int slot, const Vector3& toward);
    bool IsBuilding() const;
    void GoOn(const Marksman& hands);  // each frame while he does; nothing else keeps his hands busy then

private:
    Vector3 _toward;
    double _givesUp = 0, _pauses = 0;
};
