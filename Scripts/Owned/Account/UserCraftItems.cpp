/*
 * Keeps the amounts of blocks in the shared list, and the chosen block of each slot in the
 * account's settings. Once the list is loaded, AddStartElements completes both.
 */
#include "UserCraftItems.h"

#include "ConfigurationValues.h"
#include "Engine/Data/StoredSettings.h"

template class OwnedItems<UserCraftItems, Marrow::Legacy::MapCraft::UserCraftBlock>;

static std::string SettingOf(int slot) { return "SelectedElement_" + std::to_string(slot); }

int UserCraftItems::GetCount(int id) {
    const auto* const block = Find(id);
    return block ? block->Amount : 0;
}
bool UserCraftItems::ChangeAmount(const std::string& key, int value) {
    // Tested before adding: 32760 and 10 more would pass 32767, so nothing is changed or sent.
    if (AmountOf(key) + value > Most) return false;
    Add(key, value);
    Events::UpdateCraftInfo();
    return true;
}

int UserCraftItems::Chosen(int slot) { return StoredSettings::Account().Get(SettingOf(slot), 0); }
void UserCraftItems::Choose(int slot, int id) {
    StoredSettings::Account().Set(SettingOf(slot), id);
    Events::UpdateCraftInfo();
}

// What everybody owns: at least one of each, and what he has bought.
// The first ones are those of battles, until he chooses others.
void UserCraftItems::AddStartElements() {
    constexpr int slots = 5;
    std::vector<int> ids;
    Json::Read(ConfigurationValues::GetConfigurationStringByPlatform("StartBuildElements_"), ids);
    for (const int id : ids) {
        // Looked up anew for each number, because emplace_back may move the blocks and make older
        // pointers invalid.
        auto* const known = Find(id);
        auto& block = known ? *known : Owned().emplace_back(Make(id));
        // Raises 0 to 1 but leaves 12 as it is. This changes only the list here and sends nothing.
        block.Amount = std::max(block.Amount, 1);
    }
    // The first slot stands for all: once it has a setting, no slot is touched.
    if (StoredSettings::Account().Has(SettingOf(0))) return;
    for (int slot = 0; slot < std::min(slots, int(ids.size())); slot++)
        StoredSettings::Account().Set(SettingOf(slot), ids[size_t(slot)]);
}
