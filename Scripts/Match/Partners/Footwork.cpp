/*
 * Turns a place into a direction of movement, one frame at a time. GoTo plans a way on the map's
 * mesh, takes the next corner as the heading, lets GoRound bend it about obstacles and HelpHimself
 * free him when he is stuck, and hands over the result. Step does without the way: it throws it
 * away and stops the clock by which progress is judged, so GoTo plans afresh afterwards. Dodge
 * works through Step, which stands still where CanStep says no.
 */
#include "Footwork.h"

#include <DetourNavMeshQuery.h>

#include "DamageGetter.h"
#include "Engine/Drawing/Surroundings.h"
#include "PlayerManager_2.h"
#include "Walls.h"

static Vector3 Level(const Vector3& way) { return {way.x, 0, way.z}; }

const WayFinder* Footwork::Finder() const {
    const Ref<Surroundings> surroundings = Surroundings::Active();
    // Mesh and finder are looked up when first needed and then kept. Until there is a mesh the
    // answer is null, and Plan makes the goal itself the one corner.
    if (!_mesh && surroundings) _mesh = NavigationMesh::Find(surroundings->map);
    if (!_finder && _mesh) _finder = std::make_unique<WayFinder>(*_mesh);
    return _finder.get();
}

void Footwork::Plan() {
    constexpr int most = 64;
    constexpr double often = 3;
    _plans = Time::Now() + often;
    const WayFinder* const finder = Finder();
    if (!finder) return void(_way = {_goal});
    const WayFinder::Spot here = finder->Landed(_me->Object()->Position());
    const WayFinder::Way way = finder->Find(here, _goal);
    Vector3 corners[most];
    int count = 0;
    if (!way.polygons.empty())
        finder->Library().findStraightPath(&here.place.x, &way.end.x, way.polygons.data(), int(way.polygons.size()),
            &corners[0].x, nullptr, nullptr, &count, most);
    // Reversed, so that the next corner can be dropped from the end. The first corner is where he
    // stands and is left out: of four, the last three remain. With a count of 0 both ends meet and
    // the way is empty.
    _way.assign(std::make_reverse_iterator(corners + count), std::make_reverse_iterator(corners + std::min(count, 1)));
    // In front means reached last: he walks on from the edge toward the goal itself.
    if (EndsAbove(way, _goal)) _way.insert(_way.begin(), _goal);
}
// On a high roof the way ends at its edge. From there he lets himself fall.
bool Footwork::EndsAbove(const WayFinder::Way& way, const Vector3& place) {
    constexpr float drop = 2;
    return !way.polygons.empty() && !way.isWhole && way.end.y > place.y + drop;
}

Vector3 Footwork::ReachableNear(const Vector3& place) const {
    const WayFinder* const finder = Finder();
    if (!finder) return place;
    const WayFinder::Way way = finder->Find(finder->Landed(_me->Object()->Position()), place);
    // Without any way the place comes back unchanged, as without a mesh, so an unchanged place
    // doesn't prove that one can get there.
    return way.polygons.empty() || EndsAbove(way, place) ? place : way.end;
}

bool Footwork::IsNear(const Vector3& place) const {
    constexpr float near = 1.5f;
    return Level(place - _me->Object()->Position()).Length() < near;
}

void Footwork::GoTo(const Vector3& place) {
    constexpr float reached = 0.5f, high = 1.5f, another = 1;
    const Vector3 here = _me->Object()->Position();
    // A goal that shifts by up to 1 m at a time keeps its way and its clocks, so following
    // somebody who walks doesn't start them over in each frame; the next Plan catches up.
    const bool isOther = Vector3::Distance(place, _goal) > another;
    _goal = place;
    if (isOther) SetOff();
    if (isOther || Time::Now() > _plans) Plan();
    const auto isThere = [&](const Vector3& corner) {
        // The height keeps a corner on the floor above or below from counting as reached.
        return Level(corner - here).Length() < reached && std::abs(corner.y - here.y) < high;
    };
    while (!_way.empty() && isThere(_way.back())) _way.pop_back();
    _heading = _way.empty() ? Vector3() : Level(_way.back() - here).Normalized();
    GoRound();
    HelpHimself();
    _me->SetMoveDirection(_heading);
}

// Crates and trees that the map's ways don't know of, and what
// people have built. He follows it on the side that he has chosen.
void Footwork::GoRound() {
    constexpr float wide = 0.3f, high = 0.95f, far = 1.3f, turn = 30, most = 150;  // meters, degrees
    // What stands beyond the next corner doesn't matter, as he turns there.
    const float ahead = _way.empty() ? 0 : std::min(far, Level(_way.back() - _me->Object()->Position()).Length());
    // Within 1.3 m of the last corner he goes straight on, or what stands at the goal itself would
    // turn him away.
    if (_way.empty() || (_way.size() == 1 && ahead < far)) return;
    const Vector3 chest = _me->Object()->Position() + Vector3::Up * high, heading = _heading;
    const auto goes = [&](float degrees) {
        const Vector3 way = Quaternion::Euler(0, degrees, 0) * heading;
        const std::optional<Hit> thing = Physics::SphereCast(chest, wide, way, ahead, Walls::Layers());
        // A hit without a DamageGetter doesn't block. Ground is asked for beside the way but not
        // straight ahead, since the way itself may lead over an edge.
        if ((thing && thing->object->Get<DamageGetter>()) || (degrees != 0 && !HasGround(way * ahead))) return false;
        _heading = way;
        return true;
    };
    if (goes(0)) return void(_round = 0);
    // Tries 30, -30, 60, -60 and so on up to 150, and the first free one fixes the side. He then
    // keeps to it while straight ahead is blocked; choosing anew in each frame could make him
    // swing between both.
    if (_round == 0)
        for (float degrees = turn; _round == 0 && degrees <= most; degrees += turn)
            _round = goes(degrees) ? 1 : goes(-degrees) ? -1 : 0;
    else
        for (float degrees = turn; degrees <= most; degrees += turn)
            if (goes(degrees * _round)) return;
    // Nothing was free on this side, so the next frame tries the other.
    if (_heading == heading) _round = -_round;
}

float Footwork::Left() const {
    float left = 0;
    Vector3 from = _me->Object()->Position();
    for (auto corner = _way.rbegin(); corner != _way.rend(); ++corner) {
        left += Level(*corner - from).Length();
        from = *corner;
    }
    return left;
}

// A jump gets the partner over most things, a step aside round the rest. Another way may be longer.
void Footwork::HelpHimself() {
    constexpr float ahead = 0.4f, another = 6, pace = 2;  // meters, and a second
    // With 30 m left he has 15 + 30 / 2 = 30 seconds until the place counts as lost. Standing
    // still brings a jump after 0.5 seconds, a step aside after 1.5 and a walk to where there is
    // room after 3.5.
    constexpr double jumps = 0.5, yields = 1.5, lost = 3.5, tries = 4.5, stepsOut = 1, rest = 15;
    const Vector3 here = _me->Object()->Position();
    const float left = Left();
    const bool isNew = _since < 0;
    // If the mark is at 20 m, getting below 19.6 is progress and starts the clock again. A way
    // that has become more than 6 m longer moves the mark but not the clock, so a detour alone is
    // no progress.
    if (isNew || left < _left - ahead) {
        _left = left;
        _since = Time::Now();
    } else if (left > _left + another) _left = left;
    // Whoever runs to and fro between two ways gets ahead on each of them, again and again: then only the time tells.
    if (_givesUp < 0) _givesUp = Time::Now() + rest + double(left / pace);
    if (isNew || _heading == Vector3::Zero || Level(here - _where).Length() > ahead) {
        _where = here;
        _moved = Time::Now();
    }
    const double stands = Time::Now() - _moved;
    if (stands > jumps) _me->Jump();
    // The side changes with each full second that he stands.
    const Vector3 aside = Quaternion::Euler(0, int(stands) % 2 ? 80.f : -80.f, 0) * _heading;
    if (stands > yields && HasGround(aside)) _heading = aside;
    // On a ledge the partner's way may begin above it, and he would run up and down there for ever.
    const bool runsUpAndDown = StandsFor(tries) && _stepsOut < _since + tries;
    // The second case holds once for each start of the clock, as setting _stepsOut below puts it
    // past that bound.
    if (stands > lost || runsUpAndDown) {
        _toRoom = WhereThereIsRoom();
        // The way is looked for again when he has stepped out, since from here it would begin at
        // the same spot.
        _plans = _stepsOut = Time::Now() + stepsOut;
    }
    if (Time::Now() < _stepsOut) _heading = _toRoom;
}
// At a wall the partner's way may begin behind it. From where there is room he finds another one.
Vector3 Footwork::WhereThereIsRoom() const {
    constexpr float far = 4, turn = 30;
    const Vector3 chest = _me->Object()->Position() + Vector3::Up;
    Vector3 best;
    float most = 0;
    for (float degrees = 0; degrees < 360; degrees += turn) {
        const Vector3 way = Quaternion::Euler(0, degrees, 0) * Vector3::Forward;
        const std::optional<Hit> wall = Physics::Ray(chest, way, far, Walls::Layers());
        const float free = wall ? wall->distance : far;
        // Of equals the first wins. With no ground in any direction the zero vector comes back,
        // and he stands.
        if (free <= most || !HasGround(way)) continue;
        best = way;
        most = free;
    }
    return best;
}
bool Footwork::HasGround(const Vector3& step) const {
    constexpr float deepest = 2.2f, wades = 0.8f;
    const Vector3 there = _me->Object()->Position() + Vector3::Up + step;
    // The ray starts 1 m above his feet, so the ground may lie up to 1.2 m below them, and no more
    // than 0.8 m under water.
    const std::optional<Hit> ground = Physics::Ray(there, -Vector3::Up, deepest, Walls::Layers());
    return ground && ground->point.y > Surroundings::OfScene().waterLevel - wades;
}
bool Footwork::CanStep(const Vector3& direction) const {
    constexpr float step = 0.9f;
    const Vector3 chest = _me->Object()->Position() + Vector3::Up;
    return !Physics::Ray(chest, direction, step, Walls::Layers()) && HasGround(direction * step);
}
void Footwork::Step(const Vector3& direction) {
    _heading = direction != Vector3::Zero && CanStep(direction) ? direction : Vector3();
    _way.clear();
    _plans = 0;
    // The deadline in _givesUp stays, so steps on the way don't buy more time for the same place.
    _since = -1;
    _me->SetMoveDirection(_heading);
}

void Footwork::Dodge(const Vector3& foe, float nearest, float farthest) {
    const Vector3 way = Level(foe - _me->Object()->Position());
    const Vector3 ahead = way.Normalized();
    const Vector3 right = Vector3::Cross(Vector3::Up, ahead);
    if (Time::Now() > _turns || !CanStep(right * _side)) {
        _side = -_side;
        _turns = Time::Now() + Random::Between(0.6f, 1.5f);
    }
    // With a farthest of 0 he keeps running ahead and sways by 0.2; otherwise he swings by 0.8.
    const float nearer = way.Length() > farthest ? 1 : way.Length() < nearest ? -1 : 0;
    const Vector3 move = (ahead * nearer + right * (_side * (farthest > 0 ? 0.8f : 0.2f))).Normalized();
    // Where the mixed direction is blocked he goes plainly sideways, and if that is blocked too,
    // Step makes him stand.
    Step(CanStep(move) ? move : right * _side);
}
