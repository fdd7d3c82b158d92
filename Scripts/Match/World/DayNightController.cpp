/*
 * Time enters through Pass, which adds it to timer and has ChangeByTime set both lights by their
 * height, swap day and night, and paint air and sky. The sky's object turns on each call, while
 * the lights' turn gathers in rotate and is applied in steps. After a pause OnActivated sends the
 * missed time down the same path.
 */
#include "DayNightController.h"

#include <cmath>

// 1 when the light shines straight down, 0 when level, -1 when straight up.
static float Height(const Light& light) { return Vector3::Dot(light.Object()->Forward(), -Vector3::Up); }
// With lowest -0.2, a height of 0.4 gives 0.6 / 1.2 = 0.5, and anything below -0.2 gives 0; lowest
// must stay under 1.
static float ShareAbove(float lowest, float height) { return Clamp01((height - lowest) / (1 - lowest)); }

void DayNightController::OnCreated() {
    instance = this;
    SetDay(true);
    _air->SetSky(Object());
}

// To the moment: whoever goes in and out of the storm would else be ahead of the others.
void DayNightController::OnActivated() {
    // Negative until the first deactivation, so there is nothing to catch up at the start.
    if (_stoppedAt < 0) return;
    const float away = float(Time::Now() - _stoppedAt), seconds = std::floor(away);
    // After 90.25 seconds away this makes 90 steps of one second and one of 0.25. A single large
    // step would use one turning speed throughout, though day and night have their own.
    SynchronizationDayTime(seconds);
    Pass(away - seconds);
}

void DayNightController::Pass(float seconds) {
    timer += seconds;
    ChangeByTime(seconds);
}
void DayNightController::SynchronizationDayTime(float addTime) {
    for (int second = 0; float(second) < addTime; second++) Pass(1);
}

float DayNightController::BeginningFor(const std::string& room) const {
    if (beginnings.empty()) return 0;
    uint32_t number = 0;
    // Unsigned arithmetic wraps on overflow, and the cast makes letters count alike whether char
    // is signed or not, so all games get the same number.
    for (const char letter : room) number = number * 31 + uint8_t(letter);
    return float(beginnings[number % beginnings.size()]);
}

void DayNightController::SetDay(bool state) {
    mainLight->SetEnabled(state);
    nightLight->SetEnabled(!state);
    for (const Ref<SceneObject>& one : daySceneObjects) one->SetActive(state);
    for (const Ref<SceneObject>& one : nightSceneObjects) one->SetActive(!state);
    isDay = state;
}

void DayNightController::ChangeByTime(float timeToChange) {
    const float height = Height(*mainLight);
    mainLight->SetIntensity(Lerp(minIntensity, maxIntensity, ShareAbove(minPoint, height)));
    // Testing isDay keeps SetDay to the moment of change instead of every frame of the night.
    if (mainLight->Intensity() <= 0 && isDay) SetDay(false);
    nightLight->SetIntensity(Lerp(minNightIntensity, maxNightIntensity, ShareAbove(minPoint, Height(*nightLight))));
    if (nightLight->Intensity() <= 0 && !isDay) SetDay(true);

    const float day = ShareAbove(minAmbientPoint, height);
    Paint(day);
    const Vector3 turn = (day > 0 ? dayRotateSpeed : nightRotateSpeed) * (timeToChange * skySpeed);
    Object()->SetLocalRotation((Object()->LocalRotation() * Quaternion::Euler(turn)).Normalized());
    rotate += turn;
    if (timer <= timeBetweenRotate) return;
    lightRotate->SetLocalRotation((lightRotate->LocalRotation() * Quaternion::Euler(rotate)).Normalized());
    timer = 0;
    rotate = {};
}

void DayNightController::Paint(float day) {
    mainLight->color = nightDayColor.At(day);
    _air->SetAmbientColor((nightDayAmbientColor.keys.empty() ? nightDayColor : nightDayAmbientColor).At(day));
    _air->ambientIntensity = Lerp(minAmbient, maxAmbient, day);
    constexpr float evening = 0.5f;  // until then lamps change nothing
    // A day of 0.25 lies halfway between maxLamps and minLamps; from 0.5 on it is minLamps.
    _air->lampIntensity = Lerp(maxLamps, minLamps, std::min(1.f, day / evening));
    _air->fogColor = nightDayFogColor.At(day);
    if (!fogDensityCurve.keys.empty()) _air->fogDensity = fogDensityCurve.At(day) * fogScale;
    Material sky = _air->SkyMaterial();
    sky.SetFloat("_AtmosphereThickness", Lerp(nightAtmosphereThickness, dayAtmosphereThickness, day));
    const auto setColor = [&](const char* name, const Gradient& colors) {
        // A gradient without keys leaves the sky's own color as it is.
        if (!colors.keys.empty()) sky.SetColor(name, colors.At(day));
    };
    setColor("_Middle", nightDaySkyColor);
    setColor("_Zenith", nightDayZenithColor);
    setColor("_Glow", nightDayGlowColor);
    setColor("_Stars", nightStarsColor);
}
