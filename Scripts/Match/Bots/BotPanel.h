#pragma once
#include "BotController.h"

// Brings bots into a battle's scene, and knows those that live
// there. Points of the map say where they begin and walk ("Patrol").
class BotPanel : public Component {
public:
    static inline Ref<BotPanel> Instance;
    static inline HandlerList<const BotController&> onSpawned;

    const std::vector<Vector3>& Nodes() const { return _nodes; }
    const std::vector<Ref<BotController>>& AllBots() const { return _bots; }  // alive

    // Of the kind that his id begins with. Who hunts goes for this machine's player at once, and comes from near him.
    void SpawnBot(const std::shared_ptr<VirtualPlayer>& virtualPlayer, const std::string& places = "Spawn_Bot",
        bool hunts = false);
    void ClearBots();
    // Whoever is near this machine's player begins anew there, away from him.
    void GiveAir(const std::string& places = "Spawn_Bot");
    void Forget(const Ref<BotController>& dead) { std::erase(_bots, dead); }
    void HuntThePlayer();  // all who live now

    // Their kinds, by their keys in the table.
    static std::vector<std::string> GetBotsByWave(int wave);
    static std::vector<std::string> GetBotsByLevel(int level);  // for a player of that level

private:
    std::vector<Vector3> _nodes;
    std::vector<Ref<BotController>> _bots;

    void OnCreated() override;
    Pose GetSpawn(const std::string& places, bool isNear, float air = 10) const;  // meters to the player
    bool IsTaken(const Vector3& place) const;

    DESCRIBE(BotPanel, (Component), (ClearBots, HuntThePlayer))
};
