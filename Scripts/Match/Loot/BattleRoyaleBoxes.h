#pragma once
#include "BuildInGameDamage.h"

// A crate, a tree, a bench ... that can be broken for what it is made
// of, but only with a tool. It is called like its row in the tables.
class BattleRoyaleBoxes : public BuildInGameDamage {
public:
    static inline HandlerList<> onVain;  // this player has struck one with what doesn't break it

    bool IsEnemy() const override;  // only for whoever has a tool in his hand
    void SeeHit() override {}       // it was a bullet
    std::string Material() const override;

private:
    void TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon) override;
    void Death() override;
    void ShowHit(const Hit& hit) const override;
    void ShowBreak() const override;

    DESCRIBE(BattleRoyaleBoxes, (BuildInGameDamage), ())
};
