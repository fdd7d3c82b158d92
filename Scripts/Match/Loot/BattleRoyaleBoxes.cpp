/*
 * Decides what a strike does to a breakable thing and what it yields. Damage goes on to
 * BuildInGameDamage when the weapon belongs in the tools' slot; Death then credits the resources
 * and tells Deeds. The object's name is the key to its contents, and Material derives from these
 * the strikes, scraps and breaking sound.
 */
#include "BattleRoyaleBoxes.h"

#include "BattleRoyaleResources.h"
#include "Deeds.h"
#include "WeaponData.h"

static constexpr int tools = 1;  // their slot

bool BattleRoyaleBoxes::IsEnemy() const { return WeaponData::Instance().LastSlot == tools; }

// Bullets leave their marks, no more.
void BattleRoyaleBoxes::TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon) {
    if (WeaponData::SlotOf(weapon) == tools) return BuildInGameDamage::TakeDamage(damage, killer, hit, weapon);
    BuildInGameDamage::ShowHit(hit);
    onVain();
}
void BattleRoyaleBoxes::Death() {
    BuildInGameDamage::Death();
    BattleRoyaleResources::Instance().AddResByBox(Object()->Name());
    Deeds::Tell(Deeds::Broken{Object()->Name()});
}

std::string BattleRoyaleBoxes::Material() const {
    const BattleRoyaleResources::Amounts contents = BattleRoyaleResources::ContentsOf(Object()->Name());
    // Meteor counts before wood; whatever holds neither passes for metal.
    const auto has = [&](BattleRoyaleResources::ResType type) { return contents[size_t(type)] > 0; };
    if (has(BattleRoyaleResources::ResType::METEOR)) return "stone";
    return has(BattleRoyaleResources::ResType::WOOD) ? "wood" : "metal";
}
void BattleRoyaleBoxes::ShowHit(const Hit& hit) const {
    Effects::Play("strike-" + Material(), {hit.point, Quaternion::FromTo(Vector3::Up, hit.normal)});
}

// What is tall or long bursts in several places.
void BattleRoyaleBoxes::ShowBreak() const {
    constexpr float apart = 1.4f;
    const Bounds space = Space();
    const Vector3 size = space.Size(), half = size / 2;
    const float longest = std::max({size.x, size.y, size.z});
    Vector3 end = Vector3::Forward * half.z;
    if (longest == size.x) end = Vector3::Right * half.x;
    if (longest == size.y) end = Vector3::Up * half.y;
    // Rounded to the nearest: 4.2 m gives 3 places, at -2/3, 0 and 2/3 of the half length from the
    // middle. 0.5 m would give 0, hence the least of one.
    const int places = std::max(1, int(longest / apart + 0.5f));
    for (int i = 0; i < places; i++)
        Effects::Play("scrap-" + Material(), {space.Middle() + end * (float(2 * i + 1) / float(places) - 1)});
    Sounds::PlayAt(Sound::Find("things/block/break-" + Material()), space.Middle());
}
