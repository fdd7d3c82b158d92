/*
 * Turns an item's table fields into the short lines of text that the shop shows. Of wraps the item
 * in a Growing, which knows the present level and the one to compare it with, and hands that to
 * the function for its type. Those read each value at both levels through Show, which writes the
 * value and the gain. GrowthOf uses the same path for any two lines of a weapon's table, so it
 * needs no ShopItem.
 */
#include "InfoParameterData.h"

#include "ArmorItem.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Maths/Numbers.h"
#include "Engine/Text/Text.h"
#include "GameDataValues.h"
#include "ItemKind.h"
#include "PrizeType.h"
#include "UserWeaponExt.h"
#include "WeaponData.h"

namespace {
    using Values = std::vector<InfoParameterData>;

    // `parts` sets the precision: with 10, 4.26 becomes 43 tenths and so 4.3; with 100 it would
    // stay 4.26. The point is then replaced by the mark of the player's language.
    std::string Short(float value, float parts = 10) {
        return Text::Replace(Value(Round(value * parts) / parts).Text(), ".", Localization::Text("number.point"));
    }

    bool CanRise(const ShopItem& item) {
        return item.IsOwned() && item.Kind().upgrade && item.GetUpgradePrice().Value > 0;
    }

    // That grows with the level of the item.
    struct Growing {
        std::string item;
        int level, next;

        // The bool counts as 0 or 1: at level 3 `next` is 4 if the item can rise, else 3. Equal
        // levels give equal values, and so no gain.
        explicit Growing(const ShopItem& item) : item(item.ItemId), level(item.Level()), next(level + CanRise(item)) {}
        Growing(std::string weapon, int line, int nextLine) : item(std::move(weapon)), level(line), next(nextLine) {}

        float Read(const char* field, int at) const { return GameDataValues::GameDataGetProperty(item, field, at); }
        float At(const char* field) const { return Read(field, level); }
        // Rounded to so many parts of one.
        using AtLevel = std::function<float(int level)>;
        InfoParameterData Show(const std::string& key, const AtLevel& value, float parts = 1) const {
            // Both values are rounded before they are subtracted, so that the gain fits the
            // numbers on the screen. In tenths, 4.24 to 4.26 shows +0.1, while 4.26 to 4.34 shows
            // none.
            const float now = Round(value(level) * parts) / parts, gain = Round(value(next) * parts) / parts - now;
            const std::string sign = gain > 0 ? "+" : "\u2212";
            return {key, Short(now, parts), gain == 0 ? "" : sign + Short(std::abs(gain), parts)};
        }
        InfoParameterData Show(const char* key, const char* field, float parts = 1) const {
            const auto value = [this, field](int at) { return Read(field, at); };
            return Show(key, value, parts);
        }
        // What takes a single round is loaded after each shot.
        InfoParameterData ShowRate(float parts) const {
            // The fields are seconds, the result is shots per second. A pause of 0.5 gives 2; with
            // a clip of one round and 1.5 to reload it gives 0.5.
            const auto rate = [this](int at) {
                return 1 / (Read("Rapid", at) + (Read("AmmoClip", at) == 1 ? Read("reload", at) : 0));
            };
            return Show("Rapid", rate, parts);
        }
    };

    Values OfWeapon(const Growing& weapon) {
        const auto power = [&](int level) {
            return float(UserWeaponExt::GetDamagePerSecondForShop(weapon.item, level));
        };
        Values values{weapon.Show("Power", power)};
        const auto growth = InfoParameterData::GrowthOf(weapon.item, weapon.level, weapon.next);
        // The key is the one that ShowRate writes, so both have to change together. A growing pace
        // comes in hundredths and takes the place of the usual line in tenths, where a small gain
        // could vanish; the pace is thus never listed twice.
        const bool growsFaster = growth && growth->LocalizationKey == "Rapid";
        if (growsFaster) values.push_back(*growth);
        else if (weapon.At("Rapid") > 0) values.push_back(weapon.ShowRate(10));
        if (!WeaponData::IsTool(weapon.item)) values.push_back({"0845", InfoParameterData::RangeOf(weapon.item)});
        if (growth && !growsFaster) values.push_back(*growth);
        return values;
    }
    Values OfArmor(const Growing& armor) {
        Values values{armor.Show("0671", "AP")};
        const ArmorItem piece(armor.item);
        // A coefficient of 0.15 reads "+15%". The line appears only if the piece names a bonus.
        const std::string bonus = "+" + std::to_string(ToWhole(piece.bonusCoeff * 100)) + "%";
        if (!piece.keyBonus.empty()) values.push_back({piece.keyBonus, bonus});
        return values;
    }
    // All that it does to whoever is in the middle of it: at once or, where it lies there and works, in a second.
    Values OfGrenade(const Growing& grenade) {
        const float pause = GameData::Number(grenade.item, "RapidDamage");
        // Each is as strong as the blast, and flies far beyond it.
        const int splinters = GameData::Whole(grenade.item, "splinters");
        // Damage of 50 with three splinters and no pause counts 50 * 4 = 200; damage of 10 every
        // 0.5 seconds counts 20.
        const float times = float(1 + splinters) / (pause > 0 ? pause : 1);
        const auto damage = [&](int level) { return grenade.Read("Damage", level) * times; };
        Values values{grenade.Show(GameData::Text(grenade.item, "LocalizationKey"), damage, 10)};
        if (splinters == 0) values.push_back(grenade.Show("Blast", "blast", 10));
        return values;
    }
    Values OfMedkit(const Growing& medkit) {
        Values values;
        for (const auto& [key, field] : {std::pair{"1017", "IncreaseHealth"}, {"1018", "IncreaseArmor"}}) {
            // A share of 0.5 reads "50%"; what the kit doesn't restore gets no line.
            const float share = medkit.At(field);
            if (share > 0) values.push_back({key, std::to_string(ToWhole(share * 100)) + "%"});
        }
        return values;
    }
}

std::optional<InfoParameterData> InfoParameterData::GrowthOf(const std::string& weapon, int line, int next) {
    constexpr float hundredths = 100, tenths = 10;
    const Growing growing(weapon, line, next);
    // The first field that differs wins, so the order of these checks decides what is told when
    // several grow. With equal lines nothing differs and the result is empty.
    const auto grows = [&](const char* field) { return growing.Read(field, line) != growing.Read(field, next); };
    if (grows("AmmoClip")) return growing.Show("Magazine", "AmmoClip");
    if (grows("Rapid")) return growing.ShowRate(hundredths);
    if (grows("reload")) return growing.Show("Reload", "reload", hundredths);
    if (grows("blast")) return growing.Show("Blast", "blast", tenths);
    return {};
}
std::string InfoParameterData::RangeOf(const std::string& weapon) {
    if (!GameData::Text(weapon, "projectile").empty()) return "100+";  // what flies hurts as much wherever it arrives
    const bool isFlame = GameData::Text(weapon, "kind") == "Flamethrower";
    return Short(GameData::Number(weapon, "Distance") + (isFlame ? UserWeaponExt::FlameOpens : 0));
}
Values InfoParameterData::Of(const ShopItem& item) {
    const Growing growing(item);
    Values values;
    if (item.Type == PrizeType::GUN) values = OfWeapon(growing);
    if (item.Type == PrizeType::ARMOR) values = OfArmor(growing);
    if (item.Type == PrizeType::GRENADE) values = OfGrenade(growing);
    if (item.Type == PrizeType::HEALTH) values = OfMedkit(growing);
    // Comes last for whatever kind is counted, whether or not its type had lines above.
    if (item.Kind().amount) values.push_back({"0934", std::to_string(item.Kind().amount(item.ItemId))});
    return values;
}
