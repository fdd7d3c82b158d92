#include "Sky.h"

#include <optional>

#include "Surroundings.h"

static std::optional<bool> decided;

// In the evening the sky gives less light than the low sun, and what is lit by it is warm.
bool Sky::IsDark() {
    if (decided) return *decided;
    const ModelData::Surroundings now = Surroundings::Now();
    return now.zenith.r + now.zenith.g + now.zenith.b < 1.2f;
}
void Sky::SetDark(bool dark) { decided = dark; }
void Sky::FollowSun() { decided.reset(); }
