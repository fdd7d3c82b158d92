#pragma once
#include "Engine/Engine.h"

// What the player hears of the island where he is: waves at the shore, pines and birds inland, wind high above. By
// night the gulls and birds sleep, and one hears crickets and an owl. In the storm hardly anything of it is left.
class IslandAir : public Component {
private:
    Ref<AudioSource> _sea, _land, _seaAtNight, _landAtNight, _heights;
    float _night = 0;  // 1 when it is dark

    void OnFirstRun() override { Start(Listen()); }
    Routine Listen();
    static float SeaAround(const Vector3& ears);
    void FollowSun(float most);
    void Blend(const Vector3& ears, float most);

    DESCRIBE(IslandAir, (Component), (), (_sea, _land, _seaAtNight, _landAtNight, _heights))
};
