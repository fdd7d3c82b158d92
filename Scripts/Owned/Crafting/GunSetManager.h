#pragma once
#include <array>

#include "BlueprintController.h"
#include "Engine/Objects/SceneObject.h"

class RelayPlayer;

// What the player hangs on the weapons that he crafts: one set for each slot. All in the match see it.
// The server keeps which ones he owns (BlueprintController); which ones he uses stays on this machine.
class GunSetManager {
public:
    static constexpr int NONE = -1;

    static std::string KeyOf(int gunSetId);  // in the tables; empty when there is none
    static bool IsPurchased(int gunSetId);
    static bool IsEquipped(int gunSetId) { return gunSetId != NONE && EquippedFor(SlotOf(gunSetId)) == gunSetId; }
    static void AddGunSet(int gunSetId) { BlueprintController::Instance().AddGunSet(gunSetId); }
    static void EquipGunSet(int gunSetId) { Use(SlotOf(gunSetId), gunSetId); }
    static void TakeOff(int gunSetId) { Use(SlotOf(gunSetId), NONE); }

    // Hangs its owner's set on a weapon that he takes in hand.
    static void Dress(const std::shared_ptr<RelayPlayer>& owner, const Ref<SceneObject>& weapon);
    // Hangs a set on a weapon that can be crafted and has none yet. Without a set it is the first one, as a sample.
    static void SpawnGunSet(const std::string& gunName, const Ref<SceneObject>& onTransform, int setId);

private:
    using Equipped = std::array<int, 5>;  // of each slot
    static Equipped Read();
    static int SlotOf(int gunSetId);
    static void Use(int slot, int gunSetId);
    static int EquippedFor(int slot);  // of what he owns on this account
};
