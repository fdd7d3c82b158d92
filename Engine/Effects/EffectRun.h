#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "EffectFile.h"
#include "Engine/Maths/Pose.h"

// One effect while it happens: sends out its pieces and moves them. It knows nothing of drawing.
class EffectRun {
public:
    struct Piece {
        const EffectFile::Emitter* emitter;
        double born;
        float life, scale, tone, phase, spin, angle;
        Vector3 at, speed, axis;  // in the world, or, of held ones, in the place's space
        Vector2 corner;           // of the tile that a box shows a piece of
        const std::vector<Color>* colors;
        const std::string* tile;
        Pose home;  // the place when it was sent out
        bool mirrored, rests = false;
        std::vector<std::pair<Vector3, double>> path;  // where it was, and when; only with a trail
    };
    struct Shot {  // of a line
        const EffectFile::Line* line;
        double born;
        float life;
        uint32_t seed;
        const std::vector<Color>* colors;
    };
    using Path = std::vector<std::pair<Vector3, double>>;
    using Solid = std::function<bool(const Vector3&)>;

    EffectRun(const EffectFile& file, uint32_t seed);

    // The place where the effect is now. Lines and pulled pieces also have a target.
    Pose place;
    Vector3 target;
    bool hasTarget = false;
    float share = 1;  // of the pieces that are sent out: fewer far away

    void Advance(float seconds, const Solid& solid);
    // Sends out nothing more; what is there lives on.
    void Stop() { _stopped = true; }
    bool IsStopped() const { return _stopped; }
    bool IsSending() const;
    void Clear();  // nothing is left
    bool IsOver() const;

    const EffectFile& File() const { return *_file; }
    double Now() const { return _time; }
    const std::vector<Piece>& Pieces() const { return _pieces; }
    const std::vector<Shot>& Shots() const { return _shots; }
    const std::vector<Path>& Paths() const { return _paths; }
    size_t Alive() const;

private:
    void Step(float seconds, const Solid& solid);
    void SendOut(const EffectFile::Emitter& emitter, double time);
    void Move(Piece& piece, float seconds, const Solid& solid);
    static void Collide(Piece& piece, Vector3& next, const Solid& solid);

    float Random();  // 0 to 1
    float Between(EffectFile::Range range) { return range.low + (range.high - range.low) * Random(); }
    Vector3 Direction(const Vector3& axis, float spread);  // all equally likely, up to so many degrees off

    const EffectFile* _file;
    uint32_t _seed;
    double _time = 0;  // those that repeat go on for days
    bool _stopped = false;
    std::vector<float> _due;  // of each emitter: pieces that its rate owes
    std::vector<Piece> _pieces;
    std::vector<Shot> _shots;
    std::vector<Path> _paths;  // of each trail
};
