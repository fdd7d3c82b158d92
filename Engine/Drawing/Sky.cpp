#include "Sky.h"

#include <optional>

#include "Engine/Time/Time.h"
#include "Surroundings.h"

static std::optional<bool> decided;
static double since = 0;
static float duskThen = 0;

// In the evening the sky gives less light than the low sun, and what is lit by it is warm.
static bool IsDarkBySun() {
    const ModelData::Surroundings now = Surroundings::OfScene();
    return now.zenith.r + now.zenith.g + now.zenith.b < 1.2f;
}

bool Sky::IsDark() { return decided ? *decided : IsDarkBySun(); }

void Sky::SetDark(bool dark) {
    if (decided == dark) return;
    duskThen = decided ? Dusk() : float(IsDarkBySun());
    since = Time::Now();
    decided = dark;
}

void Sky::FollowSun() { decided.reset(); }

float Sky::Dusk() {
    constexpr double length = 4;  // seconds
    return decided ? Lerp(duskThen, float(*decided), float((Time::Now() - since) / length)) : -1;
}
