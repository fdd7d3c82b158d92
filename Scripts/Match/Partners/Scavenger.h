#pragma once
#include <set>

#include "BattleRoyaleResources.h"
#include "SceneObjectInstantiater.h"

// What a person wants of all that lies and stands about: whatever makes him stronger, and when it is quiet things to
// break for what he can craft next. He sees only what is near, and leaves what is worse than what he has.
class Scavenger {
public:
    using Thing = SceneObjectInstantiater::Thing;
    static inline HandlerList<const std::string&> onCrafted;

    static constexpr int Nothing = -1;

    // The number of the best thing at a place to which he may go.
    int Choose(const Vector3& here, bool mayBreak, const std::function<bool(const Vector3&)>& mayGo) const;
    void GiveUp(int id) { _givenUp.insert(id); }  // he doesn't get to it
    static const Thing* Find(int id);             // none when it is gone
    static int ToBreakAt(const Vector3& here);    // what stands right before him
    static float Worth(const Thing& thing);       // to him now, to pick up; 0: he leaves it
    static bool CraftBest();                      // answers whether there was something
    // A new piece of armor heals whoever has less of his health than that. Answers whether there was one.
    static bool CraftToHeal(float share);

private:
    using Amounts = BattleRoyaleResources::Amounts;
    std::set<int> _givenUp;

    static std::vector<Amounts> Wishes();
    static float WorthToBreak(const Thing& thing, const std::vector<Amounts>& wishes);
};
