#pragma once
#include "Engine/Describe/Value.h"

namespace CapturePointMode {
    // How things stand at the point: who holds it, how far he has taken it, and how near each side is to its victory.
    struct SyncData {
        enum class PointState { FREE, BLUE, RED };
        static constexpr float CAPTURE_SPEED = 0.34f, PROGRESS_SPEED = 0.0125f;  // shares a second

        PointState pointState = PointState::FREE;
        float progressBlue = 0, progressRed = 0;  // 0 to 1; each only grows
        bool hasBlue = false, hasRed = false;     // somebody of that side is there
        float captured = 0;                       // 0 to 1: from then on the holder makes progress

        void Reset() { *this = {}; }
        void Pass(float seconds);  // with those who are there
        bool IsWon() const { return progressBlue >= 1 || progressRed >= 1; }

        // As the others hear of it. What is no such record is refused, and changes nothing.
        Value::List GetModeData() const;
        bool SetModeData(const Value::List& modeData);
    };
}
