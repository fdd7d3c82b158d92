/*
 * Translates between the server's numeric ids for worn armor and the set names that the game uses
 * for each slot. LoadData fills _used from the reply and tells onLoaded; SaveData goes the other
 * way. The ids must come from the Armor table, the only one searched here.
 */
#include "ArmorData.h"

#include "ArmorItem.h"
#include "Dal/DAL/Api/ArmorsAPI.h"
#include "Engine/Data/GameData.h"

ServerCopy ArmorData::Copy{DAL::Legacy::ArmorsAPI::Worn.set, &ArmorData::LoadData};

static ArmorSlot SlotOf(const std::string& piece) { return ArmorItem::GetSlot(GameData::Text(piece, "Type")); }

int ArmorData::IdOf(const std::string& setName, ArmorSlot slot) {
    for (const std::string& key : GameData::Items("Armor"))
        if (GameData::Text(key, "SetName") == setName && SlotOf(key) == slot) return GameData::Whole(key, "ItemID");
    // SaveData sends this -1 for a slot whose set is "None" or not in the table.
    return -1;
}

void ArmorData::Use(const std::string& setName, ArmorSlot slot) {
    if (slot != ArmorSlot::None && IdOf(setName, slot) >= 0) _used.InSlot(slot) = setName;
}

Routine ArmorData::LoadData() {
    const auto reply = Copy.Asked(DAL::Legacy::ArmorsAPI::GetUsed());
    co_await reply->WaitUntilComplete();
    Marrow::Legacy::Armors::UserArmorUsed worn;
    // Without a usable choice _used stays as it was and onLoaded is not called.
    if (!Copy.TakeChoice(reply, worn)) co_return;
    // Cleared first, so that a slot whose id is missing or unknown ends as "None" and does not
    // keep its former piece.
    Instance()._used = {};
    for (const std::optional<int16_t>& id : {worn.ArmsId, worn.HeadId, worn.BodyId, worn.LegsId})
        for (const std::string& key : GameData::Items("Armor"))
            if (id && GameData::Whole(key, "ItemID") == *id)
                Instance().Use(GameData::Text(key, "SetName"), SlotOf(key));
    onLoaded(Instance()._used);
}

void ArmorData::SaveData() const {
    if (!Copy.MayWrite()) return;
    Marrow::Legacy::Armors::UserArmorUsed worn;
    const auto id = [this](ArmorSlot slot) { return int16_t(IdOf(GetArmor(slot), slot)); };
    worn.HeadId = id(ArmorSlot::Head);
    worn.BodyId = id(ArmorSlot::Body);
    worn.ArmsId = id(ArmorSlot::Arms);
    worn.LegsId = id(ArmorSlot::Legs);
    DAL::Legacy::ArmorsAPI::SetUsed(worn);
}
