/*
 * Holds the rules by which the point changes hands, and turns its state into a record and back.
 * Pass expects both presence flags to be set for the current moment before it is called.
 */
#include "SyncData.h"

#include <algorithm>

using CapturePointMode::SyncData;

void SyncData::Pass(float seconds) {
    if (!hasBlue && !hasRed) {
        // An unfinished capture is lost when all leave; a finished one stays, but brings no
        // progress while nobody is there.
        if (captured < 1) captured = 0;
        return;
    }
    if (pointState == PointState::FREE) {
        captured = 0;
        if (hasBlue != hasRed) pointState = hasRed ? PointState::RED : PointState::BLUE;
        return;
    }
    const bool isRed = pointState == PointState::RED;
    // One opponent is enough to free the point at once. The progress of both sides remains.
    if (isRed ? hasBlue : hasRed) return void(pointState = PointState::FREE);
    // A full capture takes 1 / 0.34, about 3 seconds, and from then on victory takes 1 / 0.0125 =
    // 80 seconds of presence.
    captured = std::min(1.f, captured + seconds * CAPTURE_SPEED);
    float& progress = isRed ? progressRed : progressBlue;
    if (captured >= 1) progress = std::min(1.f, progress + seconds * PROGRESS_SPEED);
}

Value::List SyncData::GetModeData() const {
    return {int(pointState), progressBlue, progressRed, hasBlue, hasRed, captured};
}

bool SyncData::SetModeData(const Value::List& modeData) {
    const auto isFlag = [&](size_t at) { return modeData[at].Kind() == &TypeOf<bool>(); };
    const auto isNumber = [&](size_t at, double most) {
        double number = -1;
        return !isFlag(at) && modeData[at].ToNumber(number) && number >= 0 && number <= most;
    };
    // All six entries are checked, in the order in which GetModeData writes them, before the first
    // is assigned.
    if (modeData.size() != 6 || !isFlag(3) || !isFlag(4)) return false;
    if (!isNumber(0, 2) || !isNumber(1, 1) || !isNumber(2, 1) || !isNumber(5, 1)) return false;
    pointState = PointState(modeData[0].As<int>());
    progressBlue = modeData[1].As<float>();
    progressRed = modeData[2].As<float>();
    hasBlue = modeData[3].As<bool>();
    hasRed = modeData[4].As<bool>();
    captured = modeData[5].As<float>();
    return true;
}
