#include "UserArmors.h"

#include "ArmorController.h"
#include "Engine/Data/GameData.h"

int UserArmors::NumberOf(const std::string& key) { return GameData::Text(key, "ItemID").empty() ? -1 : GameData::Whole(key, "ItemID"); }
void UserArmors::OnLoaded() { ArmorController::LoadArmorList(); }

static const auto* FindInCatalog(const std::string& name) { return Marrow::Legacy::Catalogs::DbCatalog::GetByName("Armors", name); }
UserArmors::UserArmor* UserArmors::GetUserArmorByName(const std::string& name) {
    const auto* entry = FindInCatalog(name);
    return entry ? Find(entry->Id) : nullptr;
}
bool UserArmors::Upgrade(const std::string& name) { return FindInCatalog(name) && OwnedItems::Upgrade(name); }
void UserArmors::AddArmor(int id, int level) {
    UserArmor armor = Make(id);
    armor.Level = uint8_t(level);
    Put(armor, Adding);
}
int UserArmors::CountUserArmorOfLevelUpgrade(int levelUpgrade) const {
    return int(std::ranges::count_if(Owned(), [&](const UserArmor& armor) { return armor.Level >= levelUpgrade - 1; }));
}
