#include "Sky.h"

#include <optional>

#include "Engine/Scenes/Scene.h"
#include "Engine/Time/Time.h"
#include "Surroundings.h"

static struct {
    std::optional<bool> isDark;
    int era = 0;  // of the scenes that it holds for
    double since = 0;
    float duskThen = 0;
} decision;
static std::optional<bool> Decided() { return decision.era == Scenes::Era() ? decision.isDark : std::nullopt; }

// In the evening the sky gives less light than the low sun, and what is lit by it is warm.
static bool IsDarkBySun() {
    const ModelData::Surroundings now = Surroundings::OfScene();
    return now.zenith.r + now.zenith.g + now.zenith.b < 1.2f;
}

bool Sky::IsDark() { return Decided().value_or(IsDarkBySun()); }

void Sky::SetDark(bool dark) {
    if (Decided() == dark) return;
    decision = {dark, Scenes::Era(), Time::Now(), Decided() ? Dusk() : float(IsDarkBySun())};
}

void Sky::FollowSun() { decision.isDark.reset(); }

float Sky::Dusk() {
    constexpr double length = 4;  // seconds
    const std::optional<bool> dark = Decided();
    return dark ? Lerp(decision.duskThen, float(*dark), float((Time::Now() - decision.since) / length)) : -1;
}
