#pragma once
#include "BattleRoyaleController.h"

// The storm of a battle royale: it rages around a circle that shrinks, and takes health from this machine's player
// while he is outside. What is seen and heard of it is the matter of StormWall and StormEffectController.
class StormController : public Component {
public:
    static inline Ref<StormController> instance;
    static inline HandlerList<> onKill;  // this machine's player has died of it

    const ZoneCycles& Circle() const { return _circle; }  // that is safe now
    const ZoneCycles& Next() const { return _next; }      // that it shrinks to
    bool Rages() const { return _rages; }                 // before that nothing is seen of it, and nobody is hurt
    // Not by whoever reads his result: it would roar behind it for minutes.
    static bool IsHeard();

    // Where a place lies. The edge of a circle belongs to what is outside of the next one, and is safe.
    BattleRoyaleController::PlayerState Where(const Vector3& place) const;
    bool IsOutside(const Vector3& place) const {
        return _rages && Where(place) == BattleRoyaleController::PlayerState::GAME_OUTSIDE_BIG_CIRCLE;
    }

private:
    ZoneCycles _circle, _next;
    bool _rages = false;
    std::vector<ServerDataReducing> _stages;
    double _nextHit = 0;  // not before that

    void OnCreated() override;
    void SetCicle(const ZoneCycles& from, const ZoneCycles& to, float share);
    void PlayerDamage();
    void TellDanger() const;
    float Damage() const;  // a second, now

    DESCRIBE(StormController, (Component), (Rages))
};
