#include "EffectStage.h"

#include <algorithm>

#include "EffectTiles.h"
#include "Effects.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"

namespace {
    constexpr float HalfBeyond = 40, LittleBeyond = 80;  // meters
    constexpr int MostPieces = 6000, MostMarks = 60;

    std::vector<EffectStage::Held>& All() {
        static std::vector<EffectStage::Held> running;
        return running;
    }
    uint32_t begun = 0;
    Vector3 eye;

    const Frame::Work advance(Stage::Animation, [] { EffectStage::Advance(Time::Delta()); });

    bool IsMark(const EffectStage::Held& one) {
        const auto& pieces = one->run.Pieces();
        return !pieces.empty() && std::ranges::all_of(pieces, [](const auto& piece) { return piece.emitter->as == EffectFile::Form::Mark; });
    }

    // The oldest go first: marks among marks, all others when everything is full.
    void MakeRoom() {
        auto& all = All();
        auto marks = std::ranges::count_if(all, IsMark);
        int pieces = EffectStage::Count();
        std::erase_if(all, [&](const EffectStage::Held& one) {
            const bool mark = IsMark(one), drop = mark ? marks > MostMarks : pieces > MostPieces && !one->run.File().loop;
            if (!drop) return false;
            marks -= mark;
            pieces -= int(one->run.Alive());
            return true;
        });
    }
}

EffectStage::Held EffectStage::Begin(const EffectFile& file, const Pose& place) {
    const float away = Vector3::Distance(place.position, eye);
    Held one = std::make_shared<Running>(Running{EffectRun(file, ++begun * 7919), Color::White, {}, false, away});
    one->run.place = place;
    one->run.share = away > LittleBeyond ? 0.25f : away > HalfBeyond ? 0.5f : 1;
    All().push_back(one);
    if (!file.sound.empty() && Effects::onSound) Effects::onSound(file.sound, place.position);
    return one;
}

void EffectStage::Clear() { All().clear(); }

int EffectStage::Count() {
    size_t count = 0;
    for (const Held& one : All()) count += one->run.Alive();
    return int(count);
}

void EffectStage::Advance(float seconds) {
    if (seconds <= 0) return;
    MakeRoom();
    for (const Held& one : All()) {
        if (one->carried) {
            if (one->carrier) one->run.place = one->carrier->WorldPose();
            else one->run.Stop();
        }
        one->run.Advance(seconds, Effects::isSolid);
    }
    std::erase_if(All(), [](const Held& one) { return one->run.IsOver(); });
}

const EffectStage::Faces& EffectStage::Paint(const EffectView& view, const EffectLight& light) {
    static Faces faces;
    static std::vector<EffectFace> all;
    all.clear();
    faces.solid.clear();
    faces.clear.clear();
    faces.added.clear();
    eye = view.eye;

    for (const Held& one : All()) {
        const size_t first = all.size();
        AddEffectFaces(one->run, view, light, all);
        if (one->tint != Color::White)
            for (size_t i = first; i < all.size(); i++) all[i].tint = all[i].tint * one->tint;
    }
    for (const EffectFace& face : all) (face.added ? faces.added : face.tint.a < 0.99f || EffectTiles::Find(*face.tile).soft ? faces.clear : faces.solid).push_back(face);

    const auto away = [&](const EffectFace& face) { return (face.corners[0] + face.corners[2] - view.eye * 2).SquaredLength(); };
    std::ranges::sort(faces.clear, std::greater(), away);
    return faces;
}
