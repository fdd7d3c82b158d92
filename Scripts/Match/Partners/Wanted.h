#pragma once
#include <array>

#include "TargetableObject.h"

// Whom a partner looks for, so that nobody plays alone on the island or waits in peace until the rest have killed each
// other: whoever stays at one place for long, a person who has had no fight yet, or nobody near him for a while, and at
// once the only one who is left. Only the partner who is nearest looks for somebody, so that one comes and not all of
// them. He doesn't know the place, only about where it is.
class Wanted {
public:
    explicit Wanted(Ref<SceneObject> me) : _me(std::move(me)) {}

    void Watch();  // in each frame
    // The partner has somebody before him, and so that one isn't alone; but a glimpse is no first fight.
    void Meet(const TargetableObject& foe, bool shoots);
    bool IsInCompany(const Vector3& place) const;        // a person there has somebody near him already
    bool IsLast() const { return _others.size() == 1; }  // only one other is left
    // A place to look at next, so many meters from somebody at most; none when there is nobody whom he should look for.
    std::optional<Vector3> ToSearch(float about) const;

private:
    struct Stay {
        float room;       // meters that he may have gone from there,
        double patience;  // and after how many seconds he is looked for
        Vector3 place;
        double since;  // time of the game
    };
    struct Other {
        Ref<TargetableObject> who;
        std::array<Stay, 2> stays;
        double landed;      // until then he was in the air,
        double met = -1e9;  // and then somebody was near him, at first to fight
        bool HasFought() const { return met >= 0; }
    };
    Ref<SceneObject> _me;
    std::vector<Other> _others;
    double _looks = 0;  // again, not before that

    bool IsBeside(const TargetableObject& one, const TargetableObject& somebody) const;
    bool HasCompany(const TargetableObject& somebody) const;
    bool IsFoughtWith(const TargetableObject& somebody) const;
    static const Stay* Hideout(const Other& other);  // none: he gets about
    bool IsAlone(const Other& other) const;
    bool IsNearest(const Other& wanted) const;
};
