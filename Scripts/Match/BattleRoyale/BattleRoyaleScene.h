#pragma once
#include "ZonePlan.h"

// The carrier that takes everyone over the island. It flies by the
// plan and the clock of the room: all games have it at the same place.
class BattleRoyaleScene : public Component {
public:
    static inline Ref<BattleRoyaleScene> instance;

    void StartUfo(const PlannedZoneReducing& plan);
    const Ref<SceneObject>& Ufo() const { return _ufo; }
    Vector3 Door() const { return DoorAt(_share); }  // where one leaves it
    Vector3 Velocity() const;
    bool IsOverLand() const { return _share >= _firstLand && _share <= _lastLand; }  // whoever jumps reaches some
    float SecondsToLand() const { return std::max(0.f, _firstLand - _share) * float(_plan.timeUfoFly); }
    bool IsPastLand() const { return _share > _lastLand; }  // it is time to leave

    static float HeightAboveGround(const Vector3& place);  // or above the sea, in meters
    static bool IsLandOnTheWay(const Vector3& from, const Vector3& way);

private:
    Ref<SceneObject> _ufo;
    std::vector<Ref<SceneObject>> _company;  // who travels on it and the clouds below: there until all have left it
    PlannedZoneReducing _plan;
    float _share = 0;  // of its course that is flown
    float _firstLand = 0, _lastLand = 1;

    void OnCreated() override { instance = this; }
    void OnFrame() override;
    float ShareByClock() const;
    Vector3 PlaceAt(float share) const {
        return _plan.ufoPositionStart + (_plan.ufoPositionEnd - _plan.ufoPositionStart) * share;
    }
    Vector3 DoorAt(float share) const;
    bool EndsOnLand(float share) const;
    void FindLand();
    void ShowCompany(bool shown) const;

    DESCRIBE(BattleRoyaleScene, (Component), (IsOverLand, IsPastLand), (_ufo, _company))
};
