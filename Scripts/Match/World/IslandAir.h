#pragma once
#include "Engine/Engine.h"

// What one hears of an island where one is: waves at the shore, pines and birds inland, wind high above. In the storm hardly anything of it is left.
class IslandAir : public Component {
private:
    Ref<AudioSource> _sea, _land, _heights;

    void OnFirstRun() override { Start(Listen()); }
    Routine Listen();
    static float SeaAround(const Vector3& ears);
    void Blend(const Vector3& ears, float most);

    DESCRIBE(IslandAir, (Component), (), (_sea, _land, _heights))
};
