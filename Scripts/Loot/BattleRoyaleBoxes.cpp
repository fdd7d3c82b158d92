/*
 * Boxes of resources that yield to tools alone. A hit with a weapon of another slot ends in
 * TakeDamage without effect; the others go on to the base class, and Death then credits the
 * contents, which are looked up by the object's name.
 */
#include "BattleRoyaleBoxes.h"

#include "BattleRoyaleController.h"
#include "BattleRoyaleResources.h"
#include "WeaponData.h"

static constexpr int tools = 1;  // their slot

bool BattleRoyaleBoxes::IsEnemy() const { return WeaponData::Instance().LastSlot == tools; }

void BattleRoyaleBoxes::TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon) {
    if (WeaponData::SlotOf(weapon) == tools) BuildInGameDamage::TakeDamage(damage, killer, hit, weapon);
}
void BattleRoyaleBoxes::Death() {
    BuildInGameDamage::Death();
    BattleRoyaleResources::Instance().AddResByBox(Object()->Name());
    if (const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance) match->myMinedContainers++;
}
std::string BattleRoyaleBoxes::Material() const {
    const BattleRoyaleResources::Amounts contents = BattleRoyaleResources::ContentsOf(Object()->Name());
    const auto has = [&](BattleRoyaleResources::ResType type) { return contents[size_t(type)] > 0; };
    // With mixed contents the first match counts: meteor and wood together give stone.
    return has(BattleRoyaleResources::ResType::METEOR) ? "stone" : has(BattleRoyaleResources::ResType::WOOD) ? "wood" : "metal";
}
