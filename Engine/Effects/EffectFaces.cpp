/*
 * Turns the present moment of a running effect into four-cornered faces for one viewer. Paint goes
 * over the pieces, the paths and the shots; each gets its size, color and glow from its age and
 * ends in Rectangle or Ribbon, which both take their faces from Face. The effect itself is only
 * read, and its chance numbers come from stored seeds, so the same moment and view give the same
 * faces. The faces point to tile names that belong to the effect and must not outlive them.
 */
#include "EffectFaces.h"

#include <algorithm>
#include <cmath>

#include "EffectTiles.h"

namespace {
    using Form = EffectFile::Form;
    constexpr float Glass = 0.06f;  // meters from the eye to what lies on the screen

    // What flies past the eye doesn't fill the picture: the nearer it is, the less of it.
    float WidestAt(float distance) { return distance * Clamp(distance / 16, 0.08f, 0.25f); }
    // What is soft, as smoke and light are, thins out instead, so that one sees what one stands in.
    void ThinOut(float& size, float& alpha, float distance, float solid) {
        constexpr float widest = 0.5f;  // a meter away
        if (size <= solid) return;
        // At size 2 and solid 0.5, a quarter of the alpha is left. The size is then held to half
        // the distance, though not below solid: 2 meters away it becomes 1.
        alpha *= solid / size;
        size = std::min(size, std::max(solid, distance * widest));
    }

    // The value of an even run through a list, at a share of the life.
    float Along(const std::vector<float>& list, float share) {
        // A single value has no next one to run towards.
        if (list.size() == 1) return list[0];
        // Held below 1 so that i + 1 stays inside the list. With three values, a share of 0.75
        // gives x = 1.5, halfway between the second and the third.
        const float x = std::min(0.9999f, share) * float(list.size() - 1);
        const auto i = size_t(x);
        return list[i] + (list[i + 1] - list[i]) * (x - float(i));
    }
    // The value of a list that changes in steps.
    template <class T>
    const T& Step(const std::vector<T>& list, float share) {
        // Of four values each lasts a quarter: a share of 0.6 gives index 2. A share of 1 still
        // gives the last one. The list must not be empty, or size() - 1 would wrap around.
        return list[std::min(list.size() - 1, size_t(share * float(list.size())))];
    }

    // What the faces of a piece have in common, whatever its form. The tile is only pointed to.
    struct Looks {
        const std::string* tile;
        Color tint;
        float glow;
    };

    // Lives for a single call: it holds references, so the effect, the view and the list must
    // outlast it.
    class Painter {
    public:
        // The three axes are those of the view, in the world. _slope is half the height of the
        // picture a meter ahead. _flatLight depends on no normal; it serves the faces that turn
        // towards the viewer or have no fixed side.
        Painter(const EffectRun& effect, const Viewer& view, std::vector<EffectFace>& faces)
            : _effect(effect),
              _view(view),
              _faces(faces),
              _right(view.turn * Vector3::Right),
              _up(view.turn * Vector3::Up),
              _ahead(view.turn * Vector3::Forward),
              _slope(std::tan(view.fieldOfView / 2 / Degrees)),
              _flatLight(view.ground * 0.3f + view.sky * 0.7f + view.sun * 0.6f) {}

        void Paint() {
            for (const EffectRun::Piece& piece : _effect.Pieces()) PaintPiece(piece);
            // Paths and trails belong together by index, so the file needs a trail for each path.
            for (size_t i = 0; i < _effect.Paths().size(); i++)
                PaintTrail(_effect.File().trails[i], _effect.Paths()[i]);
            for (const EffectRun::Shot& shot : _effect.Shots()) PaintLine(shot);
        }

    private:
        // The reference is good only until the next face is added, since the list may then move in
        // memory. The corners are left to the caller.
        EffectFace& Face(const Looks& looks, const Color& light) {
            EffectFace& face = _faces.emplace_back();
            face.tile = looks.tile;
            face.tint = looks.tint;
            face.glow = looks.glow;
            face.light = light;
            return face;
        }
        // `across` and `up` are half its sides.
        EffectFace& Rectangle(
            const Vector3& middle, const Vector3& across, const Vector3& up, const Looks& looks, const Color& light) {
            EffectFace& face = Face(looks, light);
            face.corners[0] = middle - across - up;
            face.corners[1] = middle + across - up;
            face.corners[2] = middle + across + up;
            face.corners[3] = middle - across + up;
            return face;
        }
        Color LightOn(const Vector3& normal) const {
            // Turns the height of the normal from -1..1 into 0..1: a side that looks straight
            // sideways gets half ground and half sky. The sun adds light only where the normal
            // leans towards it.
            const float up = normal.y * 0.5f + 0.5f;
            return _view.ground * (1 - up) + _view.sky * up +
                _view.sun * std::max(0.f, Vector3::Dot(normal, _view.toSun));
        }
        // Half the width of a ribbon, at right angles to both its way and the line of sight, so
        // that the ribbon shows the eye its broad side.
        Vector3 Sideways(const Vector3& at, const Vector3& way, float width) const {
            return Vector3::Cross(way, at - _view.eye).Normalized() * (width / 2);
        }

        // Joins neighbouring points with one face each, so fewer than two points give none.
        // `width` and `look` are asked by the index of a point, and a face takes the look of the
        // point it begins at.
        template <class Width, class Look>
        void Ribbon(const std::vector<Vector3>& points, Width width, Look look) {
            for (size_t i = 0; i + 1 < points.size(); i++) {
                const Vector3 a = points[i], b = points[i + 1];
                // At an inner point the way runs from the point before to the point after. The
                // face that ends there and the one that begins there so get the same edge, without
                // a gap at the bend. The two ends know only their own stretch.
                const Vector3 first = Sideways(a, i ? b - points[i - 1] : b - a, width(i));
                const Vector3 last = Sideways(b, i + 2 < points.size() ? points[i + 2] - a : b - a, width(i + 1));
                EffectFace& face = Face(look(i), _flatLight);
                face.corners[0] = a - first;
                face.corners[1] = a + first;
                face.corners[2] = b + last;
                face.corners[3] = b - last;
            }
        }

        void PaintTrail(const EffectFile::Look& trail, const EffectRun::Path& path) {
            constexpr float widest = 0.04f;  // a meter from the eye
            std::vector<Vector3> points;
            std::vector<float> ages;
            for (size_t i = 0; i < path.size(); i++) {
                const float age = float(_effect.Now() - path[i].second) / trail.life.low;
                // Drops points that are too old and keeps one in three of the rest, by index, as
                // well as the last, so that the trail reaches its head: of 8 young points those at
                // 0, 3, 6 and 7.
                if (age >= 1 || (i % 3 && i + 1 != path.size())) continue;
                points.push_back(path[i].first);
                ages.push_back(std::min(0.999f, age));
            }
            const auto width = [&](size_t i) {
                // Half a meter from the eye a trail is 2 cm wide at most.
                return std::min(Along(trail.size, ages[i]), widest * Vector3::Distance(points[i], _view.eye));
            };
            const auto look = [&](size_t i) {
                const Color tint = Step(trail.colors[0], ages[i]).WithAlpha(Step(trail.alpha, ages[i]));
                return Looks{&trail.tiles[0], tint, Step(trail.glow, ages[i])};
            };
            Ribbon(points, width, look);
        }

        void PaintPiece(const EffectRun::Piece& piece) {
            const EffectFile::Emitter& emitter = *piece.emitter;
            const bool onScreen = _effect.File().on == EffectFile::Place::Screen;
            const double age = (_effect.Now() - piece.born) / piece.life;
            const bool beginsAgain = emitter.stays && _effect.File().loop;
            // A piece that stays in a looping effect starts over: an age of 2.3 lives gives 0.3.
            // Any other runs on past 1, where it is no longer drawn, and counts as 0 before its
            // birth.
            const float share = beginsAgain ? float(age - std::floor(age)) : std::max(0.f, float(age));
            // Half the height of the picture at the distance Glass. On the screen, sizes and
            // places are measured by it: size 1 is the full height, and at.y = 1 is the upper
            // edge.
            const float glass = _slope * Glass;
            float size = Along(emitter.size, std::min(share, 1.f)) * piece.scale * (onScreen ? 2 * glass : 1);
            // Stands before the return below, so that the trail of a piece that has ended can
            // still fade.
            if (emitter.trail) PaintTrail(*emitter.trail, piece.path);
            if (share >= 1 || size < 1e-4f) return;
            float alpha = Step(emitter.alpha, share);

            Vector3 at = piece.at, speed = piece.speed;
            // What is held is stored relative to the effect and follows it as it moves and turns.
            if (emitter.held) {
                at = _effect.place.Point(at);
                speed = _effect.place.rotation * speed;
            }
            if (emitter.pull && _effect.hasTarget && share > 0.35f) {
                // The pull begins at 35% of the life and arrives at its end. Squared, it starts
                // gently: at a share of 0.675 `pulled` is 0.5, and the piece has gone a quarter of
                // the way.
                const float pulled = (share - 0.35f) / 0.65f;
                at = Vector3::Lerp(at, _effect.target, pulled * pulled);
            }
            if (onScreen)
                at = _view.eye + _ahead * Glass + _right * (at.x * glass * _view.aspect) + _up * (at.y * glass);
            if (emitter.sway != 0) {
                const double swing = (_effect.Now() - piece.born) * 2.4 + piece.phase;
                // The two paces differ, so the piece doesn't go to and fro on one line. The
                // absolute value gives y the same sign at both ends of the swing.
                const auto x = float(std::sin(swing)), z = float(std::cos(swing * 0.83));
                at += Vector3{x, std::abs(x) * 0.25f, z * 0.8f} * emitter.sway;
            }
            // Only boxes and flat pieces that move freely in the world are limited as they come
            // near: those with a soft tile thin out, the others shrink.
            const bool passes = !emitter.held && !onScreen && (emitter.as == Form::Box || emitter.as == Form::Flat);
            const float distance = Vector3::Distance(at, _view.eye), widest = WidestAt(distance);
            if (emitter.as == Form::Glow) ThinOut(size, alpha, distance, distance * 1.2f);
            else if (passes && size > widest && EffectTiles::Find(*piece.tile).soft)
                ThinOut(size, alpha, distance, widest);
            else if (passes) size = std::min(size, widest);
            if (alpha < 0.01f) return;  // nobody sees it

            // A piece's own tone would change how bright glows and marks are, so they go without
            // it.
            const float tone = emitter.as == Form::Glow || emitter.as == Form::Mark ? 1 : piece.tone;
            const Color tint = (Step(*piece.colors, share) * tone).WithAlpha(alpha);
            const Looks looks{piece.tile, tint, Step(emitter.glow, share)};
            switch (emitter.as) {
                case Form::Box:
                    return PaintBox(piece, at, size, looks);
                case Form::Streak:
                    return PaintStreak(piece, at, speed, size, looks);
                case Form::Mark:
                    return PaintMark(piece, at, size, looks);
                // Glow, Pillar and Sheet come here too; PaintFlat tells them apart.
                default:
                    return PaintFlat(piece, at, size, looks);
            }
        }

        void PaintBox(const EffectRun::Piece& piece, const Vector3& at, float size, const Looks& looks) {
            const EffectFile::Emitter& emitter = *piece.emitter;
            Quaternion turn = emitter.held ? _effect.place.rotation : Quaternion();
            // A spin replaces the turn of the effect, it isn't added to it.
            if (emitter.spin) turn = Quaternion::About(piece.axis, piece.angle);
            const Vector3 axes[] = {turn * Vector3::Right, turn * Vector3::Up, turn * Vector3::Forward};
            const Vector3 half = emitter.shape * (size / 2);
            // A box shows a piece of its tile, 32 texels a meter.
            const float part = EffectTiles::IsOwn(*piece.tile) ? 1 : Clamp(size * 2, 0.13f, 1.f);
            // Puts the cut at a whole sixteenth of the tile. With part 0.5 and a corner of 0.7 it
            // is 0.35 * 16 = 5.6, so 5/16. For corners from 0 to 1 the cut ends inside the tile,
            // and with part 1 it begins at 0.
            const float u = std::floor(piece.corner.x * (1 - part) * 16) / 16;
            const float v = std::floor(piece.corner.y * (1 - part) * 16) / 16;
            for (int i = 0; i < 3; i++)
                for (const float side : {1.f, -1.f}) {
                    const Vector3 normal = axes[i] * side, middle = at + normal * half[i];
                    // Leaves out the sides that look away from the eye. Of two opposite sides at
                    // most one remains, so a box adds three faces or fewer.
                    if (Vector3::Dot(normal, middle - _view.eye) >= 0) continue;
                    // The two axes that span this side, counted around: for i = 2 they are 0 and
                    // 1.
                    const int j = (i + 1) % 3, k = (i + 2) % 3;
                    EffectFace& face = Rectangle(middle, axes[j] * half[j], axes[k] * half[k], looks, LightOn(normal));
                    face.left = u;
                    face.top = v;
                    face.right = u + part;
                    face.bottom = v + part;
                }
        }

        void PaintStreak(
            const EffectRun::Piece& piece, const Vector3& at, const Vector3& speed, float size, const Looks& looks) {
            // As long as the way flown in `stretch` seconds, but never shorter than it is wide.
            const float length = std::max(speed.Length() * piece.emitter->stretch, size);
            // A piece at rest has no direction to normalize, so it points up in the picture.
            const Vector3 way = speed == Vector3::Zero ? _up : speed.Normalized();
            Ribbon(
                {at - way * length, at}, [&](size_t) { return size; }, [&](size_t) { return looks; });
        }

        void PaintMark(const EffectRun::Piece& piece, const Vector3& at, float size, const Looks& looks) {
            // The angle is applied first, about the mark's own upright, so it turns the mark on
            // its surface without tilting it.
            const Quaternion turn = piece.home.rotation * Quaternion::About(Vector3::Up, piece.angle);
            const Vector3 normal = turn * Vector3::Up;
            const Vector3 across = turn * Vector3::Right * (size / 2), up = turn * Vector3::Forward * (size / 2);
            // Lifted off the surface so that the two don't flicker through each other, and more so
            // when large: 2 meters across gives 0.012 + 0.008 = 0.02.
            Rectangle(at + normal * (0.012f + size * 0.004f), across, up, looks, LightOn(normal));
        }

        void PaintFlat(const EffectRun::Piece& piece, Vector3 at, float size, const Looks& looks) {
            const EffectFile::Emitter& emitter = *piece.emitter;
            const float width = emitter.shape.x * size / 2;
            const float height = emitter.shape.y * size / 2;
            const float angle = (piece.angle + emitter.turn) / Degrees;
            // Both are turned by the same angle in the plane of the picture, so they stay at right
            // angles and face the viewer.
            Vector3 across = _right * std::cos(angle) + _up * std::sin(angle);
            Vector3 up = _up * std::cos(angle) - _right * std::sin(angle);
            if (emitter.as == Form::Pillar || emitter.as == Form::Sheet) {  // these stand on their foot
                const Vector3 side{piece.mirrored ? -1.f : 1.f, 0, 0};
                // A sheet keeps the direction of its effect, and mirroring flips its picture. A
                // pillar turns about the vertical to face the viewer.
                if (emitter.as == Form::Sheet) across = _effect.place.rotation * side;
                else across = Vector3::Cross(Vector3::Up, _ahead).Normalized();
                up = Vector3::Up;
                // `height` is half the full height, so the lower edge comes to lie at the piece's
                // place.
                at += Vector3::Up * height;
            }
            const bool glow = emitter.as == Form::Glow;
            // Else what it stands on would cut it.
            if (glow) at -= (at - _view.eye).Normalized() * std::min(0.3f, size * 0.2f);
            Rectangle(at, across * width, up * height, looks, _flatLight).added = glow;
        }

        // Draws a shot in one of two ways: with a speed, as a stretch that flies from start to
        // goal; without one, as a line that stands over the whole way at once. Forks are added
        // last, from its inner points.
        void PaintLine(const EffectRun::Shot& shot) {
            const EffectFile::Line& line = *shot.line;
            const float time = float(_effect.Now() - shot.born), share = time / shot.life;
            const Vector3 from = _effect.place.Point(line.at);
            // Without a target it goes 20 meters ahead of the effect. An end given by the line
            // itself overrules both.
            Vector3 to = _effect.hasTarget ? _effect.target : _effect.place.Point({0, 0, 20});
            if (line.to) to = _effect.place.Point(*line.to);
            const Vector3 way = to - from;
            const float length = way.Length();
            const float head = line.speed > 0 ? time * line.speed : length;
            // At speed 100 and reach 5, after 0.1 s the head is at 10 meters and the tail at 5.
            const float tail = line.speed > 0 ? std::max(0.f, head - line.reach) : 0;
            // The shot is over when its life is, or when its tail arrives. A way of length 0 also
            // ends here, before anything is divided by it.
            if (share < 0 || share >= 1 || tail >= length) return;

            // Begins with the same seed each frame, so bends and forks keep their shape for as
            // long as the shot lasts. Drawing one more number early on would change all that
            // follow.
            uint64_t seed = shot.seed;
            const auto random = [&] {
                return float(double(seed = (seed * 16807 + 11) % 2147483647) / 2147483647 * 2 - 1);
            };
            const auto off = [&](float aside) {
                // Declared one by one, so that the numbers are drawn in a fixed order.
                const float x = random(), y = random(), z = random();
                return Vector3{x, y * 0.4f, z} * aside;
            };
            // Meters beyond the goal are held at the goal, so a head that has arrived waits there
            // for its tail.
            const auto at = [&](float meters) { return from + way * std::min(1.f, meters / length); };
            const Color tint = Step(*shot.colors, share).WithAlpha(Step(line.alpha, share));
            const Looks looks{&line.tiles[0], tint, Step(line.glow, share)};
            const auto look = [&](size_t) { return looks; };

            std::vector<Vector3> points{at(tail)};
            const float part = 1 / float(line.bends + 1), width = Along(line.size, share);
            // Spreads the bends evenly over the way: three of them stand at its quarters, each
            // pushed aside by up to `off`.
            for (int i = 1; i <= line.bends; i++) points.push_back(from + way * (float(i) * part) + off(line.off));
            const bool flies = line.speed > 0;
            // Five more points between tail and head let the width follow the distance of each
            // part from the eye.
            for (int i = 1; flies && i < 6; i++) points.push_back(at(tail + (head - tail) * float(i) / 6));
            points.push_back(at(head));
            // Between two points it would be as broad as there, however near it passes.
            const float nearest = Vector3::Dot(_view.eye - from, way) / length;
            // The point goes in where it belongs among the even ones. Without bends, with tail 0,
            // head 6 and nearest 2.5, that is index 3, between those at 2 and 3 meters.
            if (flies && nearest > tail && nearest < std::min(head, length))
                points.insert(points.begin() + 1 + int((nearest - tail) / (head - tail) * 6), at(nearest));
            // A meter away: 1.5 pixels, and what a shot that flies past the eye may have at most.
            const float thinnest = 3 * _slope / float(_view.height), widest = 0.02f * _slope;
            const auto widthAt = [&](size_t i) {
                const float distance = Vector3::Distance(points[i], _view.eye);
                // The lower limit is applied last and wins, so that a far shot doesn't vanish
                // between pixels.
                return std::max(flies ? std::min(width, widest * distance) : width, thinnest * distance);
            };
            Ribbon(points, widthAt, look);

            // Forks begin at inner points, so there must be one besides the two ends.
            for (int k = 0; k < line.forks && points.size() > 2; k++) {
                // Spreads them over the inner points: two forks on five points give 0.75 and 2.25,
                // so they begin at points 1 and 3.
                const float place = (float(k) + 0.5f) / float(line.forks) * float(points.size() - 2);
                std::vector<Vector3> fork{points[1 + size_t(place)]};
                while (fork.size() < 4) {
                    // Sideways it takes a full step to one side or the other, never a small one,
                    // so that the fork clearly bends.
                    const float x = random() > 0 ? 1.f : -1.f, y = random() * 0.5f, z = random();
                    fork.push_back(fork.back() + way * (0.7f * part) + Vector3{x, y, z} * (line.off * 0.9f));
                }
                // Narrows from 0.55 of the shot's width at its root to 0.16 at its fourth and last
                // point.
                Ribbon(
                    fork, [&](size_t i) { return width * (0.55f - float(i) * 0.13f); }, look);
            }
        }

        const EffectRun& _effect;
        const Viewer& _view;
        std::vector<EffectFace>& _faces;
        Vector3 _right, _up, _ahead;
        float _slope;
        Color _flatLight;
    };
}

// Adds behind what the list already holds, so several effects can share one.
void AddEffectFaces(const EffectRun& effect, const Viewer& view, std::vector<EffectFace>& faces) {
    Painter(effect, view, faces).Paint();
}
