#include "InfoParameterData.h"

#include "ArmorItem.h"
#include "Engine/Data/GameData.h"
#include "Engine/Maths/Numbers.h"
#include "GameDataValues.h"
#include "ItemKind.h"
#include "PrizeType.h"
#include "WeaponData.h"

namespace {
    using Values = std::vector<InfoParameterData>;

    std::string Short(float value) { return Value(Round(value * 10) / 10).Text(); }

    // That grows with the level of the item.
    struct Growing {
        const ShopItem& item;
        int level = item.Level(), next = level + (item.IsOwned() && item.Kind().upgrade && item.GetUpgradePrice().Value > 0);

        float At(const char* field) const { return GameDataValues::GameDataGetProperty(item.ItemId, field, level); }
        InfoParameterData Show(const char* key, const std::function<int(int level)>& value) const {
            return {key, std::to_string(value(level)), value(next) - value(level)};
        }
        InfoParameterData Show(const char* key, const char* field) const {
            return Show(key, [this, field](int at) { return ToWhole(GameDataValues::GameDataGetProperty(item.ItemId, field, at)); });
        }
    };

    Values OfWeapon(const Growing& weapon) {
        Values values{weapon.Show("Power", [&](int level) { return UserWeaponExt::GetDamagePerSecondForShop(weapon.item.ItemId, level); })};
        if (const float pause = weapon.At("Rapid"); pause > 0) values.push_back({"Rapid", Short(1 / pause)});
        const float distance = GameData::Number(weapon.item.ItemId, "Distance");
        if (distance > 0 && GameData::Text(weapon.item.ItemId, "kind") != "Melee") values.push_back({"0845", Short(distance)});
        return values;
    }
    Values OfArmor(const Growing& armor) {
        Values values{armor.Show("0671", "AP")};
        const ArmorItem piece(armor.item.ItemId);
        if (!piece.keyBonus.empty()) values.push_back({piece.keyBonus, "+" + std::to_string(ToWhole(piece.bonusCoeff * 100)) + "%"});
        return values;
    }
    Values OfGrenade(const Growing& grenade) {
        const float pause = GameData::Number(grenade.item.ItemId, "RapidDamage");
        return {grenade.Show(
            "Damage", [&](int level) { return ToWhole(GameDataValues::GameDataGetProperty(grenade.item.ItemId, "Damage", level) / (pause > 0 ? pause : 1)); })};
    }
    Values OfMedkit(const Growing& medkit) {
        Values values;
        for (const auto& [key, field] : {std::pair{"1017", "IncreaseHealth"}, {"1018", "IncreaseArmor"}})
            if (const float share = medkit.At(field); share > 0) values.push_back({key, std::to_string(ToWhole(share * 100)) + "%"});
        return values;
    }
}

Values InfoParameterData::Of(const ShopItem& item) {
    const Growing growing{item};
    Values values;
    if (item.Type == PrizeType::GUN) values = OfWeapon(growing);
    if (item.Type == PrizeType::ARMOR) values = OfArmor(growing);
    if (item.Type == PrizeType::GRENADE) values = OfGrenade(growing);
    if (item.Type == PrizeType::HEALTH) values = OfMedkit(growing);
    if (item.Kind().amount) values.push_back({"0934", std::to_string(item.Kind().amount(item.ItemId))});
    return values;
}
