/*
 * Keeps the list of the player's armor in step with the server. LoadArmors replaces the whole
 * list, while AddArmor and Upgrade change one piece and send just that one. Both do so inside
 * WhenLoaded, since a change made before the list arrives would be overwritten by it.
 */
#include "UserArmors.h"

#include <algorithm>

#include "ArmorController.h"
#include "Dal/DAL/Api/ArmorsAPI.h"
#include "Dal/Marrow/Legacy/Catalogs/DbCatalog.h"
#include "Events.h"

using Marrow::Legacy::Catalogs::DbCatalog;

ServerCopy UserArmors::_copy{&UserArmors::LoadArmors};

Routine UserArmors::LoadArmors() {
    const auto reply = DAL::Legacy::ArmorsAPI::GetAll();
    co_await reply->WaitUntilComplete();
    const auto* const armors = _copy.Take(reply);
    // Without a list in the reply, the present one stays as it is.
    if (!armors) co_return;
    Instance()._have = *armors;
    ArmorController::LoadArmorList();
}

const UserArmors::UserArmor* UserArmors::Find(int id) const {
    const auto found = std::ranges::find(_have, id, &UserArmor::Id);
    return found == _have.end() ? nullptr : &*found;
}
UserArmors::UserArmor* UserArmors::GetUserArmorByName(const std::string& name) {
    const DbCatalog* entry = DbCatalog::GetByName("Armors", name);
    // The pointer leads into _have and may dangle once AddArmor makes the list grow, so it
    // shouldn't be kept.
    return entry ? const_cast<UserArmor*>(Find(entry->Id)) : nullptr;
}

void UserArmors::AddArmor(int id, int level) {
    _copy.WhenLoaded([this, id, level] {
        if (!IsHaveArmor(id)) {
            UserArmor& armor = _have.emplace_back();
            armor.Id = int16_t(id);
            armor.Level = uint8_t(level);
        }
        Save(*Find(id));
    });
}
void UserArmors::Upgrade(const std::string& name) {
    _copy.WhenLoaded([this, name] {
        UserArmor* const armor = GetUserArmorByName(name);
        // At 255 one more step would wrap the level round to 0.
        if (!armor || armor->Level == UINT8_MAX) return;
        armor->Level++;
        Save(*armor);
        Events::OnItemChanged(name);
    });
}
void UserArmors::Save(const UserArmor& armor) { DAL::Legacy::ArmorsAPI::SetGroup({armor}); }

int UserArmors::CountUserArmorOfLevelUpgrade(int levelUpgrade) const {
    // Levels are stored from 0, so levelUpgrade 1 counts every piece and 3 counts those whose
    // Level is at least 2.
    return int(std::ranges::count_if(_have, [&](const UserArmor& armor) { return armor.Level >= levelUpgrade - 1; }));
}
