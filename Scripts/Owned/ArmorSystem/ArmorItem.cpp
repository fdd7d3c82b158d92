#include "ArmorItem.h"

#include "ArmorController.h"
#include "Engine/Maths/Numbers.h"
#include "Extenders.h"
#include "GameDataValues.h"
#include "PrizeType.h"

ArmorSlot ArmorItem::GetSlot(const std::string& stringType) {
    for (const auto& [name, number] : MembersOf(ArmorSlot()))
        if (name == stringType) return ArmorSlot(number);
    return ArmorSlot::None;
}

ArmorItem::ArmorItem(const std::string& key) : ShopItem(PrizeType::ARMOR, key) {
    const auto text = [&](const char* field) { return GameDataValues::GameDataGetString(key, field); };
    ShopCategory = text("Type");
    slot = GetSlot(ShopCategory);
    setName = text("SetName");
    armorPoints = ToWhole(GameDataValues::GameDataGetProperty(key, "AP", ArmorController::GetArmorLevel(key)));

    const std::vector<std::string> parts = Text::Split(text("Bonus"), '_');  // "SPEED_0.15"
    if (parts.size() != 2) return;
    bonus = ToEnum<Bonus>(parts[0]);
    bonusCoeff = Value(parts[1]).As<float>();
    keyBonus = ArmorController::BonusLocalizationKey(bonus);
}
