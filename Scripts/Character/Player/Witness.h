#pragma once
#include <deque>
#include <set>

#include "Engine/Engine.h"
#include "ShotPace.h"

class PlayerManager_2;
class PlayerStream;
class RelayPlayer;

// What this game has seen of a player in this match: where he was in the last seconds, which weapons he has held, what
// he has sent off, how often he has shot, and whether he lives. Whoever hears from other games what he did asks here
// whether that could be true. News comes late and out of step, so all bounds are wide: what may be true is believed.
class Witness : public Component {
public:
    // None when the player has no figure, and so doesn't take part.
    static Ref<Witness> Of(const std::shared_ptr<RelayPlayer>& player);
    // A line in the log, the first time in a match that somebody's game says such a thing.
    static void Doubt(const std::shared_ptr<RelayPlayer>& player, const std::string& what);

    // In how many seconds he can have hit somebody with so much, below 0 to heal him: mostly 0. None: never. What he
    // has sent off hurts only so many times.
    std::optional<double> HitsIn(const Witness& victim, float damage, const std::string& weapon);
    bool CouldTouch(const Vector3& thing) const;  // to take it, or strike it with a tool
    bool CouldBreak(const Vector3& thing) const;
    bool CouldLay(const Vector3& thing) const;  // beside him, or on the ground below
    bool IsDead() const;
    Vector3 Place() const;
    bool IsJustBack() const;  // from a gap in the network: more has come of him than can count
    double Delay() const;     // in seconds, that his news may have

    void SawSentOff(const std::string& weapon, const Vector3& from, const Vector3& metersPerSecond);

    // --- Told by the player's game
    void WeaponName(const std::string& weapon);
    void Death(int killer, const std::string& weapon, const Vector3& push);

private:
    // A grenade, a mine, an arrow ...
    struct SentOff {
        std::string weapon;
        Vector3 from;
        float reach;           // over the ground, with the blast
        double leaves, until;  // his hand at the soonest; then it is over, wherever it lies
        int hits;              // that it may still do
    };
    Ref<PlayerManager_2> _player;
    Ref<PlayerStream> _stream;
    Vector3 _place;
    bool _isDead = false;  // when it was last looked at
    double _heard = 0;
    std::deque<std::pair<double, Vector3>> _places;
    std::set<std::string> _weapons;
    std::vector<SentOff> _sentOff;
    ShotPace _pace;
    double _since = 0, _died = 0;  // this game sees him; he died
    bool _leavesBomb = false;      // some armor bursts when he is dead

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Follow();
    float Unseen() const;
    bool WasWithin(float meters, const Vector3& place) const;
    float NearestTo(const Witness& other) const;
    bool HasSentThere(const SentOff& one, const Witness& victim) const;

    static inline std::vector<Ref<Witness>> _all;  // also of the dead, whose figures are switched off
    static inline std::set<std::string> _doubted;
    BEGINS_ANEW(_all, _doubted)

    DESCRIBE(Witness, (Component), (WeaponName, Death), (_player, _stream))
};
