#pragma once
#include "Dal/DAL/Api/MapCraftAPI.h"
#include "OwnedItems.h"

// The blocks that the player owns for his maps, how many of each, and which five he builds with in battles.
class UserCraftItems : public OwnedItems<UserCraftItems, Marrow::Legacy::MapCraft::UserCraftBlock> {
public:
    static constexpr DAL::Routes Server = DAL::Legacy::MapCraftAPI::Blocks;
    static constexpr bool SendsAll = false;
    static constexpr int Most = INT16_MAX;  // of one kind: the services keep no more

    static const std::vector<Marrow::Legacy::MapCraft::UserCraftBlock>& UserBlocks() { return Owned(); }
    static int GetCount(int id);
    static bool ChangeAmount(const std::string& key, int value);  // false when that is more than he can have

    // Of the places for blocks in a battle, from 0: wall, floor, stairs ...
    static int Chosen(int slot);  // its number
    static void Choose(int slot, int id);

    static void OnLoaded() {
        AddStartElements();
        Events::UpdateCraftInfo();  // he may be building already
    }

private:
    static void AddStartElements();
};
extern template class OwnedItems<UserCraftItems, Marrow::Legacy::MapCraft::UserCraftBlock>;
