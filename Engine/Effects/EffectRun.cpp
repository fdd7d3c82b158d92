/*
 * Plays one effect in short steps. Each step sends out the bursts, steady pieces and lines that
 * are due, sets the clock forward, drops what has outlived its time, then moves the remaining
 * pieces and extends the trails. The caller sets place and share before Advance, as they hold for
 * all steps of that call. Pieces and shots point into the EffectFile, which must therefore outlive
 * the run. All chance comes from one seed, so adding or reordering a Random call changes what is
 * drawn after it.
 */
#include "EffectRun.h"

#include <algorithm>
#include <cmath>

namespace {
    constexpr float Hair = 1e-5f, LongestStep = 1 / 60.f, Turn = 6.2831853f;
}

EffectRun::EffectRun(const EffectFile& file, uint32_t seed)
    : _file(&file), _seed(seed), _due(file.emitters.size()), _paths(file.trails.size()) {}

// The upper 24 bits over 2^24 give 0 up to just below 1. As 1 is not reached, Random() times the
// size of a list, cut to a whole number, is a valid index.
float EffectRun::Random() {
    _seed += 0x6D2B79F5;
    uint32_t t = (_seed ^ _seed >> 15) * (1 | _seed);
    t = (t + (t ^ t >> 7) * (61 | t)) ^ t;
    return float((t ^ t >> 14) >> 8) / 16777216.f;
}

Vector3 EffectRun::Direction(const Vector3& axis, float spread) {
    if (spread <= 0) return axis;
    // Slices of a sphere of equal height have equal area, so an even choice of height spreads the
    // directions evenly. At 90 degrees up lies between 0 and 1, at 180 between -1 and 1, which is
    // the whole sphere.
    const float up = 1 - Random() * (1 - std::cos(std::min(spread, 180.f) / Degrees));
    const float side = std::sqrt(std::max(0.f, 1 - up * up));
    const float angle = Random() * Turn;
    return Quaternion::FromTo(Vector3::Up, axis) * Vector3{std::cos(angle) * side, up, std::sin(angle) * side};
}

// 0.04 seconds become two steps of 1/60 and one of about 0.0067, so fast pieces don't jump far
// between two tests for walls.
void EffectRun::Advance(float seconds, const Solid& solid) {
    for (; seconds > 1e-6f; seconds -= LongestStep) Step(std::min(LongestStep, seconds), solid);
}

bool EffectRun::IsSending() const { return !_stopped && (_file->loop || _time < _file->length); }
bool EffectRun::IsOver() const {
    return !IsSending() && _pieces.empty() && _shots.empty() && std::ranges::all_of(_paths, &Path::empty);
}

void EffectRun::Clear() {
    _stopped = true;
    _pieces.clear();
    _shots.clear();
    for (Path& path : _paths) path.clear();
}

size_t EffectRun::Alive() const {
    size_t alive = _pieces.size();
    for (const Piece& piece : _pieces) alive += piece.emitter->trail.has_value();
    for (const Shot& shot : _shots) alive += 1 + shot.line->forks;
    for (const Path& path : _paths) alive += !path.empty();
    return alive;
}

void EffectRun::Step(float seconds, const Solid& solid) {
    const double from = _time, to = from + seconds, length = _file->length;
    // At 2.5 seconds with a length of 1, round and start are both 2. Hair lets a sum that ends
    // just below 2 count as 2.
    const double round = std::floor(from / length + Hair), start = round * length;
    // When something begins in this step; -1 if it doesn't. The next round may begin within the step.
    const auto begins = [&](const EffectFile::Look& look) {
        // Both ends are moved by the same Hair, so neighbouring steps share no moment and leave
        // none out. With a length of 1 and a start of 0, the step from 0.99 to 1.007 finds the 1
        // of the next round.
        for (const double at : {start + look.start, start + length + look.start})
            if (at >= from - Hair && at < to - Hair && (_file->loop || at == look.start)) return at;
        return -1.;
    };

    if (!_stopped && (_file->loop || round == 0)) {
        for (size_t i = 0; i < _file->emitters.size(); i++) {
            const EffectFile::Emitter& emitter = _file->emitters[i];
            // In a loop, pieces that stay outlive the round, so they are sent in the first one
            // only; otherwise each round would add another set.
            if (const double at = begins(emitter); emitter.burst && at >= 0 && !(emitter.stays && at >= length)) {
                const int count = emitter.burst == 1 ? 1 : std::max(1, int(std::ceil(float(emitter.burst) * share)));
                for (int k = 0; k < count; k++) SendOut(emitter, at);
            }
            if (emitter.rate <= 0 || from - start < emitter.start - Hair || from - start >= emitter.end - Hair)
                continue;
            // What is left below 1 is carried over: a rate of 90 at full share owes 1.5 pieces in
            // a step of 1/60, so it sends 1, then 2.
            for (_due[i] += emitter.rate * share * seconds; _due[i] >= 1; _due[i]--)
                SendOut(emitter, from + seconds * Random());
        }
        for (const EffectFile::Line& line : _file->lines)
            if (const double at = begins(line); at >= 0) {
                const float life = Between(line.life);
                const auto seed = uint32_t(Random() * 1e6f);
                _shots.push_back({&line, at, life, seed, &line.colors[size_t(Random() * float(line.colors.size()))]});
            }
    }

    _time = to;
    // Pieces that stay in a loop ignore their life until Stop; then those past it go with the next
    // step.
    std::erase_if(_pieces, [&](const Piece& piece) {
        return to - piece.born >= piece.life && !(piece.emitter->stays && _file->loop && !_stopped);
    });
    std::erase_if(_shots, [&](const Shot& shot) { return to - shot.born >= shot.life; });
    for (Piece& piece : _pieces) Move(piece, seconds, solid);

    for (size_t i = 0; i < _paths.size(); i++) {
        const EffectFile::Trail& trail = _file->trails[i];
        const double now = _file->loop ? to - start : to;
        if (!_stopped && now >= trail.start && now < trail.end + Hair)
            _paths[i].emplace_back(place.Point(trail.at), to);
        // Goes on after sending ends, so that the path runs empty and IsOver can become true.
        std::erase_if(_paths[i], [&](const auto& point) { return to - point.second > trail.life.low; });
    }
}

void EffectRun::SendOut(const EffectFile::Emitter& emitter, double time) {
    Vector3 off;
    if (emitter.area != Vector3::Zero) {
        const float x = Random() - 0.5f, y = Random() - 0.5f, z = Random() - 0.5f;
        off += emitter.area * Vector3{x, y, z};
    }
    if (emitter.ball > 0) {
        const Vector3 way = Direction(Vector3::Up, 180);
        // The cube root makes the ball evenly dense: half the radius holds an eighth of the
        // volume, and 0.125 becomes 0.5.
        off += way * (emitter.ball * std::cbrt(Random()));
    }
    if (emitter.ring > 0) {
        const float angle = Random() * Turn;
        off += Vector3{std::cos(angle), 0, std::sin(angle)} * emitter.ring;
    }

    Piece piece{};
    piece.emitter = &emitter;
    piece.born = time;
    piece.at = emitter.at + off;
    const Vector3 way = Direction(emitter.toward, emitter.spread);
    piece.speed = way * Between(emitter.speed);
    // A piece sent from the very middle has no outward direction of its own and gets a random one.
    if (const float out = Between(emitter.out); out != 0)
        piece.speed += (off.SquaredLength() > 1e-8f ? off.Normalized() : Direction(Vector3::Up, 180)) * out;
    piece.life = Between(emitter.life);
    piece.scale = 1 + (Random() * 2 - 1) * emitter.vary;
    piece.colors = &emitter.colors[size_t(Random() * float(emitter.colors.size()))];
    piece.tile = &emitter.tiles[size_t(Random() * float(emitter.tiles.size()))];
    piece.tone = 1 + (Random() - 0.5f) * 0.2f;
    piece.phase = Random() * Turn;
    if (emitter.spin) {
        piece.spin = Between(*emitter.spin);
        if (Random() < 0.5f) piece.spin = -piece.spin;
        piece.angle = Random() * 360;
    } else if (emitter.as == EffectFile::Form::Mark) {
        piece.angle = std::floor(Random() * 4) * 90;
    }
    piece.axis = Direction(Vector3::Up, 180);
    piece.corner.x = Random();
    piece.corner.y = Random();
    piece.mirrored = Random() < 0.5f;
    piece.home = place;
    if (!emitter.held && _file->on != EffectFile::Place::Screen) {  // from now on it belongs to the world
        piece.at = place.Point(piece.at);
        piece.speed = place.rotation * piece.speed;
    }
    _pieces.push_back(std::move(piece));
}

void EffectRun::Move(Piece& piece, float seconds, const Solid& solid) {
    const EffectFile::Emitter& emitter = *piece.emitter;
    piece.angle += piece.spin * seconds;
    // A resting piece is no longer tested against blocks, so gravity would pull it through the
    // floor.
    if (!piece.rests) {
        piece.speed.y -= emitter.gravity * seconds;
        // The exponential makes the loss independent of how time is cut: two half steps slow a
        // piece as much as a whole one.
        if (emitter.drag != 0) piece.speed *= std::exp(-emitter.drag * seconds);
    }
    if (emitter.swirl != 0) {
        const Vector3 middle = emitter.held ? emitter.at : piece.home.Point(emitter.at);
        const Quaternion turn = Quaternion::About(Vector3::Up, emitter.swirl * seconds);
        piece.at = middle + turn * (piece.at - middle);
        piece.speed = turn * piece.speed;
    }
    Vector3 next = piece.at + piece.speed * seconds;
    if (emitter.bounce && !emitter.held && solid && !piece.rests) Collide(piece, next, solid);
    piece.at = next;
    if (emitter.trail) {
        piece.path.emplace_back(piece.at, _time);
        std::erase_if(piece.path, [&](const auto& point) { return _time - point.second > emitter.trail->life.low; });
    }
}

// Each axis on its own: blocks have no slopes.
void EffectRun::Collide(Piece& piece, Vector3& next, const Solid& solid) {
    const float half = piece.emitter->size.front() * 0.35f;
    int wall = -1;
    for (int axis = 0; axis < 3; axis++) {
        Vector3 probe = piece.at;
        // Looks ahead by the leading edge on this axis, with the other two still at the old place,
        // so that touching the floor does not also stop sideways movement.
        probe[axis] = next[axis] + (piece.speed[axis] < 0 ? -half : half);
        if (piece.speed[axis] == 0 || !solid(probe)) continue;
        piece.speed[axis] *= -*piece.emitter->bounce;
        next[axis] = piece.at[axis];
        wall = axis;
    }
    if (wall < 0) return;

    for (int axis = 0; axis < 3; axis++)
        if (axis != wall) piece.speed[axis] *= 0.7f;
    piece.spin *= 0.6f;
    // 0.25 is the square of a speed of 0.5. Once at rest, a piece is spared gravity and further
    // collisions by Move.
    if (piece.speed.SquaredLength() < 0.25f) {
        piece.speed = {};
        piece.spin = 0;
        piece.rests = true;
    }
}
