/*
 * Drops up to two things when this machine's player dies: the weapon in his last used slot and a
 * bag of his resources. CreateFallEquip, run by onMyPlayerDeath, chooses them and their sides;
 * PlaceBeside finds the spot on the ground for SceneObjectInstantiater.
 */
#include "DeathDrop.h"

#include "BattleRoyaleResources.h"
#include "Engine/Data/GameData.h"
#include "Engine/Rooms/NetworkView.h"
#include "Events.h"
#include "PlayerManager_2.h"
#include "SceneObjectInstantiater.h"
#include "StartEquipment.h"
#include "WeaponData.h"

void DeathDrop::OnCreated() { Events::onMyPlayerDeath.Add({this, &DeathDrop::CreateFallEquip}); }

void DeathDrop::CreateFallEquip() {
    constexpr float apart = 0.7f;
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    if (!me || !SceneObjectInstantiater::Instance) return;
    const WeaponData& carried = WeaponData::Instance();
    const std::string& weapon = carried.currentWeapons[size_t(carried.LastSlot)];
    // Neither an empty slot nor START_WEAPON leaves anything to pick up.
    const bool dropsWeapon = weapon != WeaponData::None && weapon != StartEquipment::START_WEAPON;
    const Vector3 here = me->Object()->Position();
    const auto drop = [&](int item, TYPEOBJECT type, float aside, const std::vector<int>& resources = {}) {
        SceneObjectInstantiater::Instance->AddInSceneObjList(item, PlaceBeside(here, aside), {}, type, resources);
    };
    if (dropsWeapon) {
        me->Disarm();
        me->Object()->Get<NetworkView>()->Call("Disarm", NetworkView::Target::Lasting);
        drop(GameData::Whole(weapon, "ItemID"), TYPEOBJECT::GUNS, apart);
    }
    const BattleRoyaleResources& gathered = BattleRoyaleResources::Instance();
    if (!gathered.HaveResources()) return;
    // Beside a weapon the bag stays at his feet; alone it goes 0.7 m the other way.
    const float aside = dropsWeapon ? 0 : -apart;
    drop(Loot::RESOURCE_PICKUP_ID, TYPEOBJECT::RESOURCE_PICKUPS, aside, gathered.GetInfoResources());
}

// On the ground, even when he fell from the sky, and not in a wall.
Vector3 DeathDrop::PlaceBeside(const Vector3& feet, float aside) {
    constexpr float chest = 1, radius = 0.3f, deepest = 500;
    static const LayerMask solid = Value("Default IgnoreDetailGenerator Terrain").As<LayerMask>();
    const auto groundBelow = [](const Vector3& place) {
        const std::optional<Hit> ground = Physics::Ray(place, -Vector3::Up, deepest, solid);
        // With no ground within 500 m, the height of the feet stands in for it.
        return ground ? ground->point : place - Vector3::Up * chest;
    };
    const Vector3 way = Vector3::Right * (aside < 0 ? -1.f : 1.f);
    const Vector3 from = groundBelow(feet + Vector3::Up * chest) + Vector3::Up * chest;
    // A wall met after 0.4 m leaves the thing 0.4 m aside instead of 0.7. The cast runs 1 m above
    // the ground, so low bumps don't stop it.
    const std::optional<Hit> wall = Physics::SphereCast(from, radius, way, std::abs(aside), solid);
    // The ground is sought again, as it may lie higher or lower there.
    return groundBelow(from + way * (wall ? wall->distance : std::abs(aside))) + Vector3::Up * Loot::Above;
}
