/*
 * Rates what lies and stands about by what it would add to what the partner carries now, and
 * crafts from what he has gathered. Choose scores the things of the battle by worth against
 * distance, with Worth for what he picks up and WorthToBreak for containers, the latter measured
 * by the Wishes gathered once per choice. Worth reads the shared state of weapons, ammunition,
 * armor and supplies, so the same thing may be worth less a moment later. What is chosen is handed
 * out as a number, to be looked up again with Find.
 */
#include "Scavenger.h"

#include "Ammo.h"
#include "ArmorController.h"
#include "Arsenal.h"
#include "BlueprintController.h"
#include "CarriedConsumables.h"
#include "Engine/Data/GameData.h"
#include "FastUpgrade.h"
#include "GameDataValues.h"
#include "Life.h"
#include "PrizeType.h"
#include "WeaponData.h"

using BattleRoyale::Item;

// The pointer leads into the battle's own table, so use it at once and keep only the number: the
// thing may be gone later.
const Scavenger::Thing* Scavenger::Find(int id) {
    const Ref<SceneObjectInstantiater>& battle = SceneObjectInstantiater::Instance;
    if (!battle) return nullptr;
    const auto found = battle->Things().find(id);
    return found == battle->Things().end() ? nullptr : &found->second;
}

// --- To pick up

static float WorthOfGun(const std::string& gun) {
    constexpr float firstOne = 12, another = 3, rounds = 1.5f;
    const int slot = WeaponData::SlotOf(gun);
    if (slot < 0) return 0;
    const std::string& has = WeaponData::Instance().currentWeapons[size_t(slot)];
    const int rank = GameData::Whole(gun, "Rank"), before = has == WeaponData::None ? 0 : GameData::Whole(has, "Rank");
    // Tools are settled before the rounds are looked at: half a point for each rank gained, and
    // nothing for the same tool again.
    if (slot == Arsenal::Tools) return float(std::max(0, rank - before)) / 2;
    // A second gun of the same kind counts only for its rounds, and only below half of the full
    // amount: with an AmmoMax of 30, at 14 or fewer.
    if (has == gun) return Ammo::ammoCounts[gun] < GameData::Whole(gun, "AmmoMax") / 2 ? rounds : 0;
    if (rank <= before) return 0;
    // A gun of rank 2 is worth 2 + 12 = 14 to whoever is unarmed, 2 + 3 = 5 in an empty slot
    // beside other arms, and 1 in place of one of rank 1.
    return float(rank - before) + (!Arsenal::IsArmed() ? firstOne : before == 0 ? another : 0);
}
static float WorthOfArmor(const std::string& key) {
    constexpr float each = 1.3f;
    const ArmorItem* const piece = ArmorController::Find(key);
    if (!piece) return 0;
    const std::optional<ArmorItem> worn = ArmorController::Instance()->curSet().GetItemInSlot(piece->slot);
    // An empty slot counts as rank 0. Rank 3 over rank 1 gives 2.6; an equal or lower rank gives
    // 0.
    return each * float(std::max(0, piece->rank - (worn ? worn->rank : 0)));
}
// The emptier the partner's pockets, the more.
static float WorthOfRounds() {
    constexpr float most = 3, empty = 10;
    int has = 0, room = 0;
    for (const std::string& weapon : WeaponData::Instance().GetAllActiveWeapons()) {
        const int full = ToWhole(GameDataValues::GameDataGetProperty(weapon, "AmmoMax", 1));
        if (full <= 0) continue;
        // Capped for each weapon, so that plenty for one doesn't hide what another lacks.
        has += std::min(Ammo::ammoCounts[weapon], full);
        room += full;
    }
    const float lacks = room ? 1 - float(has) / float(room) : 0;
    // The square keeps small gaps unimportant: with half of the rounds missing it is 3 * 0.25 =
    // 0.75, with all of them 3. Without a weapon that takes rounds, room is 0 and so is the worth.
    return room && !Arsenal::IsArmed() ? empty : most * lacks * lacks;
}
static float WorthOfSupplies(const std::string& key) {
    constexpr int enough = 3;
    const std::string& gives = GameData::Text(key, "gives");
    // Whatever names nothing that it gives is rated as rounds.
    if (gives.empty()) return WorthOfRounds();
    int has = 0;  // of its kind
    for (const std::string& one : GameData::Items("Consumables"))
        if (GameData::Text(one, "type") == GameData::Text(gives, "type"))
            has += CarriedConsumables::Instance().GetAmount(GameData::Whole(one, "ItemID"));
    // With none of the kind it is worth 3, with one 1.5, with two 1, and from three on 0.5, so he
    // still takes it when nothing better is near.
    return has < enough ? 3.f / float(1 + has) : 0.5f;
}

float Scavenger::Worth(const Thing& thing) {
    constexpr float bag = 3;
    switch (thing.type) {
        case TYPEOBJECT::GUNS:
            return WorthOfGun(thing.item);
        case TYPEOBJECT::ARMOR:
            return WorthOfArmor(thing.item);
        case TYPEOBJECT::CONSUMBLES:
            return WorthOfSupplies(thing.item);
        case TYPEOBJECT::RESOURCE_PICKUPS:
            return bag;
        default:
            return 0;
    }
}

// --- To break and to craft

// Those that come next in each slot, if he has a blueprint.
static bool IsNext(const Item& item) {
    // Ranks are crafted in order: above rank 0 the piece one rank below in the same slot must have
    // been created already.
    if (item.created || item.isDeprecated() || (!item.prints && !item.level)) return false;
    if (item.rank == 0) return true;
    const Item* const below = BlueprintController::Instance().GetItem(item.type, item.slot, item.rank - 1);
    return below && below->created;
}
std::vector<Scavenger::Amounts> Scavenger::Wishes() {
    std::vector<Amounts> lacking;
    for (const Item& item : BlueprintController::Instance().MyItemsData()) {
        Amounts cost = BattleRoyaleResources::CostOf(item.name);
        if (!IsNext(item) || cost == Amounts()) continue;
        for (size_t i = 0; i < cost.size(); i++) {
            const auto type = BattleRoyaleResources::ResType(i);
            // From here on the cost holds only what is still missing; a surplus of one resource
            // doesn't make up for another.
            cost[i] = std::max(0, cost[i] - BattleRoyaleResources::Instance().GetResByResType(type));
        }
        // What he can already pay for is no wish. This also keeps the sum by which WorthToBreak
        // divides above zero.
        if (cost != Amounts()) lacking.push_back(cost);
    }
    return lacking;
}

// The share that it brings of what he lacks for the item that it helps most; and wood to build with.
float Scavenger::WorthToBreak(const Thing& thing, const std::vector<Amounts>& wishes) {
    constexpr float item = 1.5f, wood = 0.5f;
    constexpr int enoughWood = 40;
    const Amounts contents = BattleRoyaleResources::ContentsOf(thing.item);
    float most = 0;
    for (const Amounts& lacking : wishes) {
        int sum = 0, brings = 0;
        for (size_t i = 0; i < lacking.size(); i++) {
            sum += lacking[i];
            // More than he lacks doesn't count. If he lacks 30 of one and 10 of another, a
            // container with 50 of the first brings 30 of 40, which is worth 1.5 * 0.75 = 1.125.
            brings += std::min(lacking[i], contents[i]);
        }
        most = std::max(most, item * float(brings) / float(sum));
    }
    using Type = BattleRoyaleResources::ResType;
    const bool needsWood = BattleRoyaleResources::Instance().GetResByResType(Type::WOOD) < enoughWood;
    // Added even when there are no wishes, so that he still breaks things for wood while he has
    // fewer than 40.
    return most + (needsWood && contents[size_t(Type::WOOD)] > 0 ? wood : 0);
}

int Scavenger::Choose(const Vector3& here, bool mayBreak, const std::function<bool(const Vector3&)>& mayGo) const {
    constexpr float start = 8, climbing = 3;              // meters; a step takes as long as so many
    const float far = Arsenal::IsArmed() ? 70.f : 150.f;  // whoever has nothing to shoot with goes farther
    const std::vector<Amounts> wishes = mayBreak ? Wishes() : std::vector<Amounts>();
    int best = Nothing;
    float most = 0;
    if (!SceneObjectInstantiater::Instance) return Nothing;
    for (const auto& [id, thing] : SceneObjectInstantiater::Instance->Things()) {
        const Vector3 way = thing.pose.position - here;
        // Each meter up or down counts as three on the level, since a straight line says little
        // about the way to another floor.
        const float away = Vector2{way.x, way.z}.Length() + std::abs(way.y) * climbing;
        const bool breaks = thing.type == TYPEOBJECT::RESOURCE_CONTAINER;
        if (away > far || _givenUp.contains(id) || (breaks && !mayBreak)) continue;
        const float worth = breaks ? WorthToBreak(thing, wishes) : Worth(thing);
        // A gun worth 14 at 20 meters scores 14 / 28 = 0.5 and beats a bag worth 3 at 2 meters
        // with 3 / 10 = 0.3. The fixed start keeps the divisor above zero, and is doubled for
        // containers, which take time to break.
        const float score = worth / (away + start * (breaks ? 2 : 1));
        // As most begins at 0, worthless things drop out here. The caller's mayGo comes last, so
        // it is asked only about a thing that would take the lead.
        if (score <= most || !mayGo(thing.pose.position)) continue;
        most = score;
        best = id;
    }
    return best;
}

int Scavenger::ToBreakAt(const Vector3& here) {
    int nearest = Nothing;
    float least = 2;  // meters: so far his tool reaches
    if (!SceneObjectInstantiater::Instance) return Nothing;
    for (const auto& [id, thing] : SceneObjectInstantiater::Instance->Things()) {
        const float away = Vector3::Distance(thing.pose.position, here);
        // Distance is measured in space here, without the extra for height, and what he gave up
        // counts as well.
        if (thing.type != TYPEOBJECT::RESOURCE_CONTAINER || away >= least) continue;
        least = away;
        nearest = id;
    }
    return nearest;
}

static bool Craft(Item* item) {
    if (!item) return false;
    item->GiveToPlayer(true);
    // Told after the item was given, so handlers find it already handed over.
    Scavenger::onCrafted(item->name);
    return true;
}
bool Scavenger::CraftBest() {
    // Pairs compare their first part first: a gun of rank 1 goes before armor of rank 5, and rank
    // decides only among guns or among the rest.
    const auto worth = [](const Item& item) { return std::pair(item.type == PrizeType::GUN, item.rank); };
    Item* best = nullptr;
    for (Item& item : BlueprintController::Instance().MyItemsData())
        if (item.ReadyForCreate() && (!best || worth(item) > worth(*best))) best = &item;
    return Craft(best);
}
bool Scavenger::CraftToHeal(float share) {
    // False means either that he has more health than the share or that no next armor can be had;
    // the caller can't tell which.
    if (Life::Mine().HealthLeft() > share) return false;
    return Craft(FastUpgrade::Next(PrizeType::ARMOR));
}
