#pragma once
#include "BattleRoyaleItem.h"
#include "Engine/Events/HandlerList.h"
#include "ServerCopy.h"
#include "Singleton.h"

// All that can be crafted on the island, with the blueprints and
// levels that the player has of it, as the server keeps them.
class BlueprintController : public Singleton<BlueprintController> {
public:
    static inline HandlerList<> onChanged;  // blueprints, levels, or what is crafted
    // Something was crafted or found in a match: AddToPlayer puts it on him or into his hand.
    static inline HandlerList<const BattleRoyale::Item&> onGiven;

    std::vector<BattleRoyale::Item>& MyItemsData() { return _myItemsData; }
    BattleRoyale::Item* GetItem(PrizeType type, int slot, int rank);  // none when there is none
    BattleRoyale::Item* Find(const std::string& name);
    int GetUpgradeLevel(const std::string& name);
    // Of the values in the tables that grow with the level.
    static int LineOf(const std::string& name) { return std::max(0, Instance().GetUpgradeLevel(name) - 1); }

    // --- In a match
    void ForgetCreated();  // each match begins with nothing
    void PickupItem(const std::string& name);

    // --- Blueprints that the player is given
    void ApplyReward(const std::vector<BattleRoyale::Item*>& items);  // one for each entry
    // Any that he can use one of, also after he has been given those; none when there is none.
    BattleRoyale::Item* GetRewardBlueprint(int neededRank, const std::vector<BattleRoyale::Item*>& given = {});
    static int GetCompensation(int itemRank);  // gems for one that he can't use
    bool HaveAll(PrizeType type);

    // --- What else the player owns on the island, by its numbers
    // Looks of weapons: see GunSetManager.
    const std::vector<int>& GunSets() const { return _gunSets; }
    void AddGunSet(int id);
    // What the player falls with: see BattleRoyaleEquipData.
    const std::vector<int>& EquipItems() const { return _equipItems; }
    void AddEquipItem(int id);

    static Routine LoadData();
    void SaveData();
    static ServerCopy Copy;

private:
    friend class Singleton<BlueprintController>;
    std::vector<BattleRoyale::Item> _myItemsData;
    float _chance = 1;  // nothing here uses it, but it is the player's
    std::vector<int> _equipItems, _gunSets;

    struct Gift;

    BlueprintController();
    void BeginAnew();
    void Give(const Gift& gift);
    static void TakeGift(const std::string& text);
    bool Read(const std::string& answer);
};
