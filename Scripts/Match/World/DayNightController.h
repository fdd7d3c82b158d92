#pragma once
#include "Engine/Drawing/Light.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Engine.h"

// Lets the day go by: turns sun, moon and stars, and colors light and air by the sun's height.
// The colors run from night (0) to noon (1). While its object is inactive the day stands
// still; afterwards it catches up, as all games of a room see the sun at the same place.
class DayNightController : public Component {
public:
    static inline Ref<DayNightController> instance;  // of this scene

    // The sun's light. Its heights are 1 in the zenith and -1 at midnight.
    float maxIntensity = 3, minIntensity = 0, minPoint = -0.2f;
    float maxNightIntensity = 0.6f, minNightIntensity = 0;          // the moon's
    float maxAmbient = 1, minAmbient = 0, minAmbientPoint = -0.2f;  // the light from everywhere
    float maxLamps = 1, minLamps = 1;                               // what lamps give in the dark, and by day
    float dayAtmosphereThickness = 0.4f, nightAtmosphereThickness = 0.87f;
    Vector3 dayRotateSpeed, nightRotateSpeed;  // degrees a second
    float skySpeed = 1;
    float timeBetweenRotate = 1;  // seconds: the sun goes on in steps, as its shadows are costly
    std::vector<int> beginnings;  // seconds after its first moment at which a day may begin

    void ChangeByTime(float timeToChange);
    void SynchronizationDayTime(float addTime);  // seconds, done as whole ones
    void SetDay(bool state);
    bool IsDay() const { return isDay; }
    // For a room: one of the beginnings, the same in all its games.
    float BeginningFor(const std::string& room) const;

private:
    Ref<Surroundings> _air;
    Ref<SceneObject> lightRotate;  // turns sun and moon
    Ref<Light> mainLight, nightLight;
    std::vector<Ref<SceneObject>> daySceneObjects, nightSceneObjects;
    Gradient nightDayColor, nightDayAmbientColor, nightDayFogColor;
    Gradient nightDaySkyColor, nightDayZenithColor, nightDayGlowColor, nightStarsColor;
    Curve fogDensityCurve;  // none where the view distance decides
    float fogScale = 1;
    float timer = 0;
    Vector3 rotate;  // degrees that the sun has still to go
    bool isDay = true;
    double _stoppedAt = -1;

    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override { _stoppedAt = Time::Now(); }
    void OnFrame() override { Pass(Time::Delta()); }
    void Pass(float seconds);
    void Paint(float day);

    DESCRIBE(DayNightController, (Component),
        (maxIntensity, minIntensity, minPoint, maxNightIntensity, minNightIntensity, maxAmbient, minAmbient,
            minAmbientPoint, maxLamps, minLamps, dayAtmosphereThickness, nightAtmosphereThickness, dayRotateSpeed,
            nightRotateSpeed, skySpeed, timeBetweenRotate, beginnings, ChangeByTime, SynchronizationDayTime, SetDay,
            IsDay),
        (_air, lightRotate, mainLight, nightLight, daySceneObjects, nightSceneObjects, nightDayColor,
            nightDayAmbientColor, nightDayFogColor, nightDaySkyColor, nightDayZenithColor, nightDayGlowColor,
            nightStarsColor, fogDensityCurve, fogScale))
};
