/*
 * Fills the garage's view of one item: its looks, its ability, its strength with the gain of the
 * next level, and the state of its blueprints. Show sets everything anew from the item and
 * remembers nothing of it, so it has to be called again after each change. SayWhatIsMissing and
 * Celebrate answer an attempt to upgrade and come on top of what Show has set.
 */
#include "BlueprintDetails.h"

#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "InfoParameterData.h"
#include "ItemKind.h"
#include "Prize.h"
#include "PrizeManager.h"
#include "PrizeType.h"

using BattleRoyale::Item;

void BlueprintDetails::Show(const Item& item) {
    // Ranks count from 0, but the kinds and pictures are named from 1.
    const std::string rank = std::to_string(item.rank + 1);
    _face->SetKind("slot " + rank);
    _rank->SetPicture("rank " + rank);
    textureItem->SetTexture(PrizeManager::GetTexture(item.type, item.name));
    textureItem->SetAlpha(item.isUnlocked() ? 1 : 0.3f);
    labelTitle->SetText(Prize{.type = item.type, .prizeId = item.name}.GetLocalizedTitle());
    _about->SetText(Localization::Text(ItemKind::Fill(ItemKind::Of(item.type).description, item.name)));
    _level->SetText(item.isUnlocked() ? Localization::Text("0103") + " " + std::to_string(item.level) : "");
    ShowAbility(item);
    ShowStats(item);

    // Exactly one of these three is active: locked, at the highest level, or still to be upgraded.
    padBlocked->SetActive(!item.isUnlocked());
    _padTop->SetActive(item.isUnlocked() && item.isFullyUpgraded());
    padGarageHavePrints->SetActive(item.isUnlocked() && !item.isFullyUpgraded());
    _upgrade->SetKind(item.MayUpgrade() ? "primary" : "secondary");  // else it only says what is missing
    const int needed = item.NextUpgradePrintsCount();
    labelPrintsCount->SetText(Localization::Text("1206", item.prints, needed));
    // At the highest level needed is 0, so the bar is full and nothing is divided by zero. With 3
    // prints of 4 it stands at 0.75.
    _prints->SetValue(needed ? float(item.prints) / float(needed) : 1);
}

void BlueprintDetails::ShowAbility(const Item& item) const {
    // A piece of armor has no ability of its own: it is looked up at the set it belongs to.
    const std::string owner = item.type == PrizeType::ARMOR ? GameData::Text(item.name, "SetName") : item.name;
    const int number = GameData::Whole(owner, "Perk");
    const std::string ability = "ItemPerk_" + std::to_string(number);
    _ability->SetActive(number > 0);
    if (number <= 0) return;
    _abilityIcon->SetPicture("icon " + GameData::Text(ability, "icon"));
    _abilityName->SetText(Localization::Text(ability + "Title"));
}

void BlueprintDetails::ShowStats(const Item& item) const {
    // With 120 now and 135 at the next level the label reads 120 and a coloured +15. The addition
    // is left out for locked and fully upgraded items, and where the next level isn't stronger.
    const int now = item.Power(), next = item.Power(1);
    const bool grows = item.isUnlocked() && !item.isFullyUpgraded();
    labelPowerTTX->SetText(Localization::Text(item.type == PrizeType::ARMOR ? "Health" : "Power"));
    labelPower->SetText(std::to_string(now) + (grows && next > now ? " [4fddbb]+" + std::to_string(next - now) : ""));
    std::optional<InfoParameterData> growth;
    if (grows && item.type == PrizeType::GUN)
        growth = InfoParameterData::GrowthOf(item.name, item.level - 1, item.level);
    _growth->SetActive(bool(growth));
    if (growth) {
        _growthCaption->SetText(Localization::Text(growth->LocalizationKey));
        _growthValue->SetText(growth->Text());
    }
    _range->SetActive(item.type == PrizeType::GUN);
    labelRange->SetText(InfoParameterData::RangeOf(item.name));
}

// Writes over the count that Show put there, so the next Show brings the count back.
void BlueprintDetails::SayWhatIsMissing(const Item& item) const {
    labelPrintsCount->SetText("[f27c60]" + Localization::Text("1207", item.NeedPrintsForNextUpgrade()));
}
void BlueprintDetails::Celebrate() const { textureItem->Object()->GetOrAdd<WidgetMotion>()->Play("item made"); }
