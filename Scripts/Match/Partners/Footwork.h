#pragma once
#include "Engine/Engine.h"
#include "Engine/Navigation/WayFinder.h"

class PlayerManager_2;

// How a person walks this machine's character: along a way round walls, or a step at a time, and with a jump where he
// stands still. Getting ahead is to come nearer to the end of the way: neither a jump nor a step aside is.
class Footwork {
public:
    explicit Footwork(Ref<PlayerManager_2> me) : _me(std::move(me)) {}

    void SetOff() { _since = _givesUp = -1; }  // for somewhere else: he isn't lost any more

    // Each for one frame.
    void GoTo(const Vector3& place);
    void KeepGoing() { _heading != Vector3::Zero ? GoTo(_goal) : Stand(); }
    void Step(const Vector3& direction);  // 1 long; stands still rather than to go into a wall or over an edge
    void Stand() { Step({}); }
    // From side to side before somebody, so far away from him. At 0 he runs up to him.
    void Dodge(const Vector3& foe, float nearest, float farthest);

    bool CanStep(const Vector3& direction) const;
    const Vector3& Goal() const { return _goal; }        // where he went last
    const Vector3& Heading() const { return _heading; }  // where he goes now, level and 1 long; zero when he stands
    bool IsNear(const Vector3& place) const;
    bool IsStopped() const { return StandsFor(3); }  // by something that he can neither go round nor jump over
    // Doesn't get ahead, whatever he tries, or should have been there long ago: another place may do.
    bool IsLost() const { return StandsFor(5) || (_since >= 0 && Time::Now() > _givesUp); }
    Vector3 ReachableNear(const Vector3& place) const;  // where one can walk

private:
    Ref<PlayerManager_2> _me;
    mutable std::shared_ptr<const NavigationMesh> _mesh;  // of the map, in which that one looks
    mutable std::unique_ptr<WayFinder> _finder;
    std::vector<Vector3> _way;  // its corners, the next one last
    Vector3 _goal, _heading;
    double _plans = 0;     // time of the game at which he looks for the way again
    float _left = 0;       // meters of the way when he last got ahead,
    double _since = -1;    // and when that was; below 0 while he doesn't walk
    double _givesUp = -1;  // the place, if he isn't there by then; below 0 until he walks
    Vector3 _where;        // he was when he last moved,
    double _moved = 0;     // and when
    Vector3 _toRoom;       // out of a corner that he doesn't get out of otherwise,
    double _stepsOut = 0;  // and until when
    float _side = 1;       // to which he dodges,
    double _turns = 0;     // and until when
    float _round = 0;      // the side on which he goes round a thing; 0: there is none

    bool HasGround(const Vector3& step) const;  // to stand on, after it
    bool StandsFor(double seconds) const { return _since >= 0 && Time::Now() > _since + seconds; }
    const WayFinder* Finder() const;
    static bool EndsAbove(const WayFinder::Way& way, const Vector3& place);
    void Plan();
    float Left() const;
    void HelpHimself();
    Vector3 WhereThereIsRoom() const;
    void GoRound();
};
