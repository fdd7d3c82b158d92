#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/Streamed.h"

// Lets a thing that its owner's game moves glide after it in all others. For characters there is PlayerStream.
class SmoothMoveSync : public Component, public Streamed {
public:
    ActionList doIfMine, doIfNotMine;  // at its start, in its owner's game and in the others
    bool repeatEvents = false;         // in each frame too, where others play

private:
    Pose _told, _before;
    double _toldAt = 0;
    float _passed = 0, _pause = 1;  // seconds since it was told, and between the last two times

    void OnCreated() override;
    void DoActions();
    void OnFrame() override;
    void WriteState(PacketWriter& to) override { to << Object()->Position() << Object()->Rotation(); }
    void ReadState(PacketReader& from, double sentAt) override;

    DESCRIBE(SmoothMoveSync, (Component), (doIfMine, doIfNotMine, repeatEvents))
};
