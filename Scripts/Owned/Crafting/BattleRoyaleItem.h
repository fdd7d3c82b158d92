#pragma once
#include <algorithm>
#include <string>

enum class PrizeType : uint8_t;

namespace BattleRoyale {
    // A weapon or a piece of armor that is crafted on the island. Its blueprints and its level stay; that it was
    // crafted counts for one match. The items of a slot have ranks, and each takes the one below it.
    class Item {
    public:
        PrizeType type{};           // a gun or a piece of armor
        int slot = 0, rank = 0;     // from 0
        std::string name;           // its key in the tables
        int level = 0, prints = 0;  // 0: he never had a blueprint
        bool created = false;

        // --- In the garage
        bool isUnlocked() const;
        int UpgradeLevelCount() const;
        bool isFullyUpgraded() const { return level >= UpgradeLevelCount(); }
        int NextUpgradePrintsCount() const { return isFullyUpgraded() ? 0 : PrintsFor(std::max(level, 1)); }
        int NeedPrintsForNextUpgrade() const { return std::max(0, NextUpgradePrintsCount() - prints); }
        int MaxPrints() const;  // that it can still use
        void GetOnePrint();
        bool MayUpgrade() const { return isUnlocked() && !isFullyUpgraded() && prints >= NextUpgradePrintsCount(); }
        bool Upgrade();  // pays with blueprints; answers whether there were enough

        int Power(int more = 0) const;  // damage a second or armor, at his level or so many above it

        // --- In a match
        bool ComesNext() const;  // in its slot, whatever it costs
        bool HaveAllResources() const;
        bool ReadyForCreate() const { return !created && isUnlocked() && HaveAllResources(); }
        bool isDeprecated() const;  // he has a better one
        void GiveToPlayer(bool consumeResources);

        bool IsOfSlot(const Item& other) const { return type == other.type && slot == other.slot; }

    private:
        static int PrintsFor(int level);  // from this level to the next one
        bool IsBetterCreated() const;
    };
}
