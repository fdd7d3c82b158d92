/*
 * Keeps the running effects in one list, moves them on with time and turns them into corners for
 * drawing. Begin appends a run; Advance makes room, follows carriers, steps each run and its
 * sound, and takes out those that are over. Paint gathers the faces of the runs a viewer can see
 * and parts them into solid, clear and added, which the source at the end writes out as vertices.
 * Paint also leaves behind the eye, from which Begin and Advance judge how many pieces an effect
 * deserves.
 */
#include "EffectStage.h"

#include <algorithm>

#include "EffectTiles.h"
#include "Effects.h"
#include "Engine/Drawing/LooseFaces.h"
#include "Engine/Scenes/Scene.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/RunState.h"
#include "Engine/Time/Time.h"
#include "Marks.h"

namespace {
    constexpr float HalfBeyond = 40, LittleBeyond = 80;  // meters
    constexpr int MostPieces = 6000, MostMarks = 60;

    std::vector<EffectStage::Held>& All() {
        static std::vector<EffectStage::Held> running;
        return running;
    }
    BEGINS_ANEW(All())
    uint32_t begun = 0;
    // Where the last Paint was seen from. Begin and Advance have no viewer of their own and
    // measure distance from here.
    Vector3 eye;

    const Frame::Work advance(Stage::Animation, [] { EffectStage::Advance(Time::Delta()); });

    // Smoke as large as a house is there to be seen from afar. It has few pieces, and would fall apart with less.
    bool IsLandmark(const EffectFile& file) {
        constexpr float large = 5;  // meters
        return std::ranges::any_of(file.emitters, [](const auto& emitter) {
            return emitter.as == EffectFile::Form::Flat && std::ranges::max(emitter.size) >= large;
        });
    }
    // With Effects::share at 1, an effect 50 meters away sends out half its pieces, and one at 80
    // or more a quarter; a landmark keeps them all.
    float ShareFrom(float away, const EffectFile& file) {
        return Effects::share * (IsLandmark(file) || away < HalfBeyond ? 1 : away < LittleBeyond ? 0.5f : 0.25f);
    }

    // An effect that also throws dust becomes a mark once the dust is gone. all_of is true for an
    // empty list, hence the first test.
    bool IsMark(const EffectStage::Held& one) {
        const auto& pieces = one->run.Pieces();
        const auto isMark = [](const auto& piece) { return piece.emitter->as == EffectFile::Form::Mark; };
        return !pieces.empty() && std::ranges::all_of(pieces, isMark);
    }

    // One that loops ends when nothing more is sent out; others ring on.
    void FollowSound(EffectStage::Running& one) {
        if (!one.sound) return;
        one.sound->SetPlace(one.run.place.position);
        if (one.run.IsSending() || !one.sound->Loops()) return;
        one.sound->End();
        one.sound.reset();
    }

    // Clear comes first, because FollowSound ends a looping sound only when the run no longer
    // sends.
    void End(EffectStage::Running& one) {
        one.run.Clear();  // whoever holds it sees that it is over
        FollowSound(one);
    }

    // The oldest go first: marks among marks, all others when everything is full.
    void MakeRoom() {
        auto& all = All();
        auto marks = std::ranges::count_if(all, IsMark);
        int pieces = EffectStage::Count();
        // Begin appends, so this goes from the oldest on, and the counts fall with each one
        // dropped: of 62 marks the first two go. An effect that loops is not dropped for too many
        // pieces.
        std::erase_if(all, [&](const EffectStage::Held& one) {
            const bool mark = IsMark(one);
            const bool drop = mark ? marks > MostMarks : pieces > MostPieces && !one->run.File().loop;
            if (!drop) return false;
            marks -= mark;
            // Must be read before End, which leaves nothing alive to count.
            pieces -= int(one->run.Alive());
            End(*one);
            return true;
        });
    }
}

EffectStage::Held EffectStage::Begin(const EffectFile& file, const Pose& place) {
    const float away = Vector3::Distance(place.position, eye);
    Held one = std::make_shared<Running>(
        Running{EffectRun(file, ++begun * 7919), Color::White, {}, false, away, Scenes::Era()});
    one->run.place = place;
    one->run.share = ShareFrom(away, file);
    All().push_back(one);
    if (const Sound* const sound = file.sound.empty() ? nullptr : Sound::Find(file.sound))
        one->sound = PlayingSound::Begin({.sound = sound, .hasPlace = true, .place = place.position, .mayLoop = true});
    return one;
}

void EffectStage::Clear() {
    for (const Held& one : All()) End(*one);
    All().clear();
}

void Marks::Wipe(const Bounds& space) {
    constexpr float margin = 0.1f;
    for (const EffectStage::Held& one : All()) {
        if (one->run.File().on != EffectFile::Place::Surface) continue;
        const Vector3& place = one->run.place.position;
        // The margin also catches what lies on the surface of the space or just outside it. The
        // run stays in the list, empty, until the next Advance takes it out.
        if (Vector3::Distance(space.Closest(place), place) < margin) End(*one);
    }
}

int EffectStage::Count() {
    size_t count = 0;
    for (const Held& one : All()) count += one->run.Alive();
    return int(count);
}

void EffectStage::Advance(float seconds) {
    // While no time passes nothing is dropped, yet the loop below still runs, so places and sounds
    // are kept up.
    if (seconds > 0) MakeRoom();
    for (const Held& one : All()) {
        if (one->era != Scenes::Era() && !one->carrier) one->run.Clear();  // its scene is gone
        // Once its carrier is gone, the effect sends out nothing more, but its pieces live out
        // their time.
        if (one->carried) {
            if (one->carrier) one->run.place = one->carrier->WorldPose();
            else one->run.Stop();
        }
        // One that goes on may have come nearer.
        if (one->run.File().loop)
            one->run.share = ShareFrom(Vector3::Distance(one->run.place.position, eye), one->run.File());
        one->run.Advance(seconds, Effects::isSolid);
        FollowSound(*one);
    }
    std::erase_if(All(), [](const Held& one) { return one->run.IsOver(); });
}

// The result is a static that the next call empties, so it must be used before then.
const EffectStage::Faces& EffectStage::Paint(const Viewer& viewer) {
    static Faces faces;
    static std::vector<EffectFace> all;
    all.clear();
    faces.solid.clear();
    faces.clear.clear();
    faces.added.clear();
    eye = viewer.eye;

    for (const Held& one : All()) {
        if (!viewer.layers.Has(one->carrier ? one->carrier->Layer() : 0)) continue;
        const size_t first = all.size();
        AddEffectFaces(one->run, viewer, all);
        if (one->tint != Color::White)
            for (size_t i = first; i < all.size(); i++) all[i].tint = all[i].tint * one->tint;
    }
    for (const EffectFace& face : all) {
        // Added faces are told apart first, whatever their alpha. A soft tile makes a face clear
        // even at full alpha.
        if (face.added) faces.added.push_back(face);
        else if (face.tint.a < 0.99f || EffectTiles::Find(*face.tile).soft) faces.clear.push_back(face);
        else faces.solid.push_back(face);
    }

    // Opposite corners add up to twice the middle, so this is four times the squared distance,
    // which sorts the same without a root.
    const auto away = [&](const EffectFace& face) {
        return (face.corners[0] + face.corners[2] - viewer.eye * 2).SquaredLength();
    };
    // The farthest come first, so that nearer ones are blended over them. AddCorners keeps this
    // order.
    std::ranges::sort(faces.clear, std::greater(), away);
    return faces;
}

static void AddCorners(const std::vector<EffectFace>& faces, std::vector<LooseVertex>& to) {
    // Adding 0.5 rounds instead of cutting off. Light is stored with 1 as 128, so values up to
    // about 2 fit before the clamp.
    const auto byte = [](float value, float one) { return uint8_t(Clamp(value * one + 0.5f, 0.f, 255.f)); };
    for (const EffectFace& face : faces) {
        const EffectTiles::Place& tile = EffectTiles::Find(*face.tile);
        const auto across = [&](float share) { return tile.left + (tile.right - tile.left) * share; };
        const auto down = [&](float share) { return tile.top + (tile.bottom - tile.top) * share; };
        // In the order of EffectFace::corners, from the lower left on, so the first two take the
        // bottom of the tile.
        const Vector2 places[] = {{across(face.left), down(face.bottom)}, {across(face.right), down(face.bottom)},
            {across(face.right), down(face.top)}, {across(face.left), down(face.top)}};
        const Color &tint = face.tint, &light = face.light;
        LooseVertex vertex{{}, {}, {byte(tint.r, 255), byte(tint.g, 255), byte(tint.b, 255), byte(tint.a, 255)},
            {byte(light.r, 128), byte(light.g, 128), byte(light.b, 128)}, byte(face.glow, 255)};
        for (int corner = 0; corner < 4; corner++) {
            vertex.place = face.corners[corner];
            vertex.uv = places[corner];
            to.push_back(vertex);
        }
    }
}

static const LooseFaces::Source effects([](const Viewer& viewer, LooseFaces& to) {
    const EffectStage::Faces& faces = EffectStage::Paint(viewer);
    if (!to.texture) to.texture = EffectTiles::Picture();
    AddCorners(faces.solid, to.solid);
    AddCorners(faces.clear, to.clear);
    AddCorners(faces.added, to.added);
});
