#include "UserArmors.h"

#include <algorithm>

#include "Dal/DAL/Api/ArmorsAPI.h"
#include "Dal/Marrow/Legacy/Catalogs/DbCatalog.h"

using Marrow::Legacy::Catalogs::DbCatalog;

Routine UserArmors::LoadArmors() {
    const auto reply = DAL::Legacy::ArmorsAPI::GetAll();
    co_await reply->WaitUntilComplete();
    if (reply->Succeeded() && reply->Result()->Items) Instance()._have = *reply->Result()->Items;
}

const UserArmors::UserArmor* UserArmors::Find(int id) const {
    const auto found = std::ranges::find(_have, id, &UserArmor::Id);
    return found == _have.end() ? nullptr : &*found;
}
UserArmors::UserArmor* UserArmors::GetUserArmorByName(const std::string& name) {
    const DbCatalog* entry = DbCatalog::GetByName("Armors", name);
    return entry ? const_cast<UserArmor*>(Find(entry->Id)) : nullptr;
}

void UserArmors::AddArmor(int id, int level) {
    if (!IsHaveArmor(id)) {
        UserArmor& armor = _have.emplace_back();
        armor.Id = int16_t(id);
        armor.Level = uint8_t(level);
    }
    Save(*Find(id));
}
void UserArmors::Save(const UserArmor& armor) { DAL::Legacy::ArmorsAPI::SetGroup({armor}); }

int UserArmors::CountUserArmorOfLevelUpgrade(int levelUpgrade) const {
    return int(std::ranges::count_if(_have, [&](const UserArmor& armor) { return armor.Level >= levelUpgrade - 1; }));
}
