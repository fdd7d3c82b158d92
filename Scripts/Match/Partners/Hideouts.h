#pragma once
#include "TargetableObject.h"

// Where others hide. On the island nobody waits in peace until the rest have killed each other: whoever stays at one place for long is looked for,
// by the partner who is nearest to him, so that one comes and not all of them. He doesn't know the place, only about where it is.
class Hideouts {
public:
    explicit Hideouts(Ref<SceneObject> me) : _me(std::move(me)) {}

    void Watch();  // in each frame
    // A place to look at next, so many meters from somebody at most; none when there is nobody whom he should look for.
    std::optional<Vector3> ToSearch(float about) const;

private:
    struct Stay {
        Ref<TargetableObject> who;
        float room;       // meters that he may have gone from there,
        double patience;  // and after how many seconds he is looked for
        Vector3 place;
        double since;  // time of the game
    };
    Ref<SceneObject> _me;
    std::vector<Stay> _stays;
    double _looks = 0;  // again, not before that

    bool Hides(const TargetableObject& somebody) const;
    bool IsNearest(const Vector3& place) const;
};
