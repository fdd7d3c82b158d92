#pragma once

// The clocks of the game. Game time is scaled and stands still at scale 0; real time always goes on.
class Time {
public:
    static constexpr float PhysicsStep = 0.02f;
    static constexpr float LongestFrame = 1 / 3.f;

    static float Delta();      // game seconds since the last frame, or the length of a physics step inside one
    static float RealDelta();  // real seconds since the last frame, however long
    static double Now();       // game seconds since the start
    static double Real();      // real seconds since the start
    // Whether the game time has come, with a hair of tolerance: fifty frames of 1/50 s are one second.
    static bool IsReached(double moment) { return Now() >= moment - 1e-6 - 1e-7 * moment; }
    static long FrameNumber();
    static float Scale();
    static void SetScale(float scale);

private:
    friend class Frame;
    static void Advance(double realSeconds);
};
