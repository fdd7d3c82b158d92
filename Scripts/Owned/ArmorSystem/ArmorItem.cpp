/*
 * Builds a piece of armor from its row in the tables. The level is not stored but looked up at
 * each call, so armorPoints follows an upgrade even in an older copy of the item.
 */
#include "ArmorItem.h"

#include "BlueprintController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Maths/Numbers.h"
#include "Extenders.h"
#include "GameDataValues.h"
#include "UserArmors.h"

ArmorItem::ArmorItem(const std::string& key) : ItemId(key) {
    const auto text = [&](const char* field) { return GameDataValues::GameDataGetString(key, field); };
    slot = GetSlot(text("Type"));
    setName = text("SetName");
    rank = GameData::Whole(key, "Rank");

    // "SPEED_0.15" gives the bonus SPEED, the coefficient 0.15 and the text key "0683". A text
    // without exactly two parts leaves the defaults: NONE, 0 and no key.
    const std::vector<std::string> parts = Text::Split(text("Bonus"), '_');  // "SPEED_0.15"
    if (parts.size() != 2) return;
    bonus = ToEnum<Bonus>(parts[0]);
    bonusCoeff = Value(parts[1]).As<float>();
    keyBonus = KeyOf(bonus);
}

int ArmorItem::Level() const {
    const auto* const owned = UserArmors::Instance().GetUserArmorByName(ItemId);
    // For a piece that the player does not own, BlueprintController gives the level.
    return owned ? owned->Level : BlueprintController::LineOf(ItemId);
}
int ArmorItem::armorPoints() const { return ToWhole(GameDataValues::GameDataGetProperty(ItemId, "AP", Level())); }
