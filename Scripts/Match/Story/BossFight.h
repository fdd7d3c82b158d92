#pragma once
#include "Cutscene.h"

class Boss;
class Turret;

// The last fight of the story. Each card that was earned before wakes one turret.
class BossFight : public Component {
public:
    bool started = false;
    int cards = 0;  // that may still wake a turret

    void Setup();
    void StartFight();
    void EndFight();  // the boss is down
    void Stop();      // nobody fights any more
    bool HasBegun() const { return _announced; }

    const Ref<Boss>& BossAI() const { return bossAI; }
    const std::vector<Ref<Turret>>& Turrets() const { return turrets; }  // one for each group of drones

private:
    Ref<Boss> bossAI;              // its object sleeps until then
    Ref<SceneObject> lightColumn;  // falls from it while it comes
    Ref<SceneObject> comesFrom;    // that way
    Ref<Cutscene> entrance;        // shows it, and says who it is
    std::vector<Ref<Turret>> turrets;
    bool _announced = false;

    Routine Begin();
    Routine Arrive();

    DESCRIBE(BossFight, (Component), (started, cards, StartFight), (bossAI, lightColumn, comesFrom, entrance, turrets))
};
