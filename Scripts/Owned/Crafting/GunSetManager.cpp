/*
 * Finds gun sets in the tables, stores which one each slot wears, and hangs it as a charm on a
 * weapon. The choice lives in the account's settings and is read afresh each time, with no copy in
 * memory. Dress passes the local player's choice on as a player property, and takes the set to
 * hang from that property for every owner.
 */
#include "GunSetManager.h"

#include <algorithm>

#include "Engine/Data/GameData.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/StoredSettings.h"
#include "GunSetTemplate.h"
#include "ObjectTrees.h"
#include "RoomValues.h"

static constexpr const char *table = "BR_GunSets", *setting = "BR_EquippedGunSets", *property = "LastGunSet";

std::string GunSetManager::KeyOf(int gunSetId) {
    const std::vector<std::string> all = GameData::Items(table);
    const auto numberOf = [](const std::string& key) { return GameData::Whole(key, "ID"); };
    const auto found = std::ranges::find(all, gunSetId, numberOf);
    return found == all.end() ? "" : *found;
}
int GunSetManager::SlotOf(int gunSetId) {
    const std::string key = KeyOf(gunSetId);
    return key.empty() ? NONE : GameData::Whole(key, "Slot");
}
bool GunSetManager::IsPurchased(int gunSetId) {
    return std::ranges::count(BlueprintController::Instance().GunSets(), gunSetId);
}

// The result has five entries whatever was stored: [7,3] becomes 7, 3, -1, -1, -1, and what goes
// beyond the fifth is dropped.
GunSetManager::Equipped GunSetManager::Read() {
    Equipped equipped;
    equipped.fill(NONE);
    std::vector<int> kept;
    Json::Read(StoredSettings::Account().Get(setting, "[]"), kept);
    std::copy_n(kept.begin(), std::min(kept.size(), equipped.size()), equipped.begin());
    return equipped;
}
int GunSetManager::EquippedFor(int slot) {
    const Equipped equipped = Read();
    if (slot < 0 || size_t(slot) >= equipped.size()) return NONE;
    const int set = equipped[size_t(slot)];
    // Ownership is tested on reading, not on storing, so a stored set that the player doesn't own
    // counts as none.
    return IsPurchased(set) ? set : NONE;
}
void GunSetManager::Use(int slot, int gunSetId) {
    Equipped equipped = Read();
    // SlotOf gives NONE for an unknown set, and that ends here before anything is written.
    if (slot < 0 || size_t(slot) >= equipped.size()) return;
    equipped[size_t(slot)] = gunSetId;
    StoredSettings::Account().Set(setting, Json::Write(std::vector<int>(equipped.begin(), equipped.end())));
}

// --- On weapons

// What others say of theirs may be anything.
void GunSetManager::Dress(const Relay::Player& owner, const Ref<SceneObject>& weapon) {
    const BattleRoyale::Item* const crafted = BlueprintController::Instance().Find(weapon->Name());
    if (!crafted) return;
    // One property serves all slots, so it is set again for each weapon that is dressed.
    if (owner->IsLocal()) RoomValues::SetPlayerInt(owner, property, EquippedFor(crafted->slot));
    const int set = owner->Properties().Get<int>(property).value_or(NONE);
    // The slots must match: a set for slot 2 is not hung on a weapon of slot 0, and an unknown
    // number has no slot to match.
    if (set != NONE && SlotOf(set) == crafted->slot) SpawnGunSet(crafted->name, weapon, set);
}

void GunSetManager::SpawnGunSet(const std::string& gunName, const Ref<SceneObject>& onTransform, int setId) {
    // NONE is -1 and is raised to 0 here, which makes the set with ID 0 the sample.
    const std::string key = KeyOf(std::max(setId, 0));
    const Ref<SceneObject> place = ObjectTrees::FindTransform(onTransform, "Charm");
    // A place that already holds a charm is left alone, so repeated calls don't pile them up.
    if (key.empty() || !place || place->GetBelow<GunSetTemplate>()) return;
    if (!BlueprintController::Instance().Find(gunName)) return;
    const Ref<SceneObject> charm = Copy("BattleRoyale/GunSet", place);
    charm->GetBelow<GunSetTemplate>()->Show(key);
    ObjectTrees::SetLayerRecursively(charm, place->Layer());
}
