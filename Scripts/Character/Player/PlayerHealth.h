#pragma once
#include "Engine/Engine.h"

class FollowKiller;
class PlayerManager_2;
class VirtualPlayer;

// What a character suffers: hits take his armor first, then his health, and the last one his life. When he has come
// back nothing hurts him for some seconds, or until he fights. All of that is decided on his owner's machine; the
// others only see him die and come back.
class PlayerHealth : public Component {
public:
    static constexpr float GOD_DURATION_TEAM_MODE = 5, GOD_DURATION_DEATHMATCH_MODE = 3;
    static constexpr float FALL_DURATION = 3;  // seconds; then begins the time until he is back
    bool dontDamage = false;

    // Told in all games: the killer or, when nobody did it, none; who it was, and by what.
    using Participant = std::shared_ptr<VirtualPlayer>;
    static inline HandlerList<const Participant&, const Participant&, const std::string&> onDeath;

    static inline HandlerList<const Ref<SceneObject>&> onHurt;  // this machine's player, by this one or by none

    // What lingers is the fire or poison of an earlier hit.
    void Take(float damage, int playerId, const std::string& weapon, bool lingers = false);
    void TakeIn(double seconds, float damage, int playerId, const std::string& weapon);  // at once, when it is 0
    // As the owner says. The killer is his number in the room, or 0.
    void Death(int killer, const std::string& weapon, const Vector3& push);
    void BreakArmor();            // seen by all, heard by who is near
    void Revive(float delay);     // whole again, and safe for a while
    void Protect(bool protects);  // which all see, also who has just come

private:
    Ref<PlayerManager_2> _player;
    Ref<SceneObject> _shield;
    Ref<FollowKiller> _afterDeath;

    void Feel(const std::string& weapon, const Ref<SceneObject>& attacker, bool lingers);  // this machine's player
    void ApplyDamage(float damage);
    Vector3 WayTo(const Ref<SceneObject>& attacker) const;
    void Die(const std::string& weapon, int playerId, const Ref<SceneObject>& killer, float damage);
    Routine TempGodMode(float delay);
    Routine DeathTimer();
    Routine GoAway();
    Routine TakeLater(double seconds, float damage, int playerId, std::string weapon);

    DESCRIBE(PlayerHealth, (Component), (dontDamage, Death, BreakArmor), (_player, _shield, _afterDeath))
};
