#pragma once
#include "Engine/Events/HandlerList.h"
#include "SoftTask.h"

// The quests with rules of their own: which reports count, and
// what their titles say. What a report brings stands with each.
namespace SoftTasks {
    // --- Matches

    // Its title says that it is about the island.
    class BattleRoyaleSoftTask : public SoftTask {
    public:
        using SoftTask::SoftTask;
        std::string GetLocalizedTitle() const override;
        DESCRIBE(BattleRoyaleSoftTask, (SoftTask), ())
    };

    // The mode, and the player's place.
    class GetPlaceInMode : public BattleRoyaleSoftTask {
    public:
        int Mode = 0;  // 0: any
        int PlaceForWin = 0;

        GetPlaceInMode() = default;
        GetPlaceInMode(int mode, int place)
            : BattleRoyaleSoftTask(Type::BattleRoyale_GetPlaceinMode), Mode(mode), PlaceForWin(place) {}
        void AddProgress(int mode, const Data& data) override;
        std::string GetLocalizedTitle() const override;
        DESCRIBE(GetPlaceInMode, (BattleRoyaleSoftTask), (Mode, PlaceForWin))
    };

    // The mode.
    class WinInMode : public SoftTask {
    public:
        int desiredMode = 0;

        WinInMode() = default;
        explicit WinInMode(int mode) : SoftTask(Type::WinInMode), desiredMode(mode) {}
        void AddProgress(int mode, const Data& data) override;
        DESCRIBE(WinInMode, (SoftTask), (desiredMode))
    };

    // The mode. Each counts once.
    class CompleteEveryMode : public BattleRoyaleSoftTask {
    public:
        static const std::vector<int> neededModes;
        std::vector<int> winnedModes;

        CompleteEveryMode() = default;
        explicit CompleteEveryMode(const std::string& title);
        void AddProgress(int mode, const Data& data) override;
        DESCRIBE(CompleteEveryMode, (BattleRoyaleSoftTask), (winnedModes))
    };

    // How many waves the player saw the end of.
    class WinArenaWaves : public SoftTask {
    public:
        int desiredWave = 0;

        WinArenaWaves() = default;
        explicit WinArenaWaves(int wave) : SoftTask(Type::WinArenaWave), desiredWave(wave) { progressWin = 1; }
        void AddProgress(int waves, const Data& data) override;
        std::string GetLocalizedTitle() const override;
        static std::string NameInJson(const std::string& field) {
            return field == "desiredWave" ? "lvl" : SoftTask::NameInJson(field);
        }
        DESCRIBE(WinArenaWaves, (SoftTask), (desiredWave))
    };

    // How many wins; the map, and the name of the one that a player has built.
    class WinOnMap : public SoftTask {
    public:
        std::string mapName;
        bool onMyMap = false;

        WinOnMap() = default;
        explicit WinOnMap(std::string map, bool onMyMap = false)
            : SoftTask(Type::WinOnMap), mapName(std::move(map)), onMyMap(onMyMap) {}
        void AddProgress(int wins, const Data& data) override;
        Pad GetPadType() const override;
        std::string GetLocalizedTitle() const override;
        DESCRIBE(WinOnMap, (SoftTask), (mapName, onMyMap))
    };

    // --- Things

    // The item, what it is, and whether it comes out of a chest.
    class GetSpecificItem : public SoftTask {
    public:
        enum class ItemType {
            ALL,
            GUN,
            ARMOR,
            ARMOR_BODY,
            ARMOR_HEAD,
            ARMOR_ARMS,
            ARMOR_LEGS,
            NONE,
            BR_FLIER,
            BR_LINE
        };
        static ItemType GetArmorItemType(std::string_view key);

        int desiredLvl = 0;
        ItemType itemType = ItemType::ALL;
        bool legendary = false, fromChest = false;

        GetSpecificItem() = default;
        explicit GetSpecificItem(ItemType item, int level = 0)
            : SoftTask(Type::GetSpecificItem), desiredLvl(level), itemType(item) {}
        void AddProgress(int, const Data& data) override;
        Pad GetPadType() const override;
        std::string GetLocalizedTitle() const override;
        DESCRIBE(GetSpecificItem, (SoftTask), (desiredLvl, itemType, legendary, fromChest))

    private:
        bool IsOfTheIsland() const { return itemType == ItemType::BR_FLIER || itemType == ItemType::BR_LINE; }
    };
    DESCRIBE_ENUM(GetSpecificItem::ItemType,
        (ALL, GUN, ARMOR, ARMOR_BODY, ARMOR_HEAD, ARMOR_ARMS, ARMOR_LEGS, NONE, BR_FLIER, BR_LINE))

    // The level that opens the weapon.
    class BuyGun : public SoftTask {
    public:
        int desiredLvl = 0;

        BuyGun() = default;
        explicit BuyGun(int level) : SoftTask(Type::BuyWeapon), desiredLvl(level) {}
        void AddProgress(int level, const Data& data) override;
        std::string GetLocalizedTitle() const override;
        static std::string NameInJson(const std::string& field) {
            return field == "desiredLvl" ? "lvl" : SoftTask::NameInJson(field);
        }
        DESCRIBE(BuyGun, (SoftTask), (desiredLvl))
    };

    // A piece of armor that he has just been given: four of a set make it full.
    class GetFullArmorSet : public SoftTask {
    public:
        int desiredLvl = 0;
        bool needLegendary = false;

        GetFullArmorSet() = default;
        explicit GetFullArmorSet(int level, bool legendary = false)
            : SoftTask(Type::GetFullArmorSet), desiredLvl(level), needLegendary(legendary) {}
        void AddProgress(int, const Data& data) override;
        std::string GetLocalizedTitle() const override;
        DESCRIBE(GetFullArmorSet, (SoftTask), (desiredLvl, needLegendary))
    };

    // Nothing: it looks at what he carries.
    class ChangeWeaponsInAllSlots : public SoftTask {
    public:
        ChangeWeaponsInAllSlots() = default;
        explicit ChangeWeaponsInAllSlots(const std::string& title);
        void AddProgress(int, const Data& data) override;
        DESCRIBE(ChangeWeaponsInAllSlots, (SoftTask), ())
    };

    // --- Levels

    // The player's level.
    class ReachLevel : public SoftTask {
    public:
        int desiredLvl = 0;

        ReachLevel() = default;
        explicit ReachLevel(int level) : SoftTask(Type::ReachLevel), desiredLvl(level) { progressWin = 1; }
        void AddProgress(int level, const Data& data) override;
        std::string GetLocalizedTitle() const override;
        DESCRIBE(ReachLevel, (SoftTask), (desiredLvl))
    };

    // The new level of the weapon.
    class UpgradeGun : public SoftTask {
    public:
        int desiredLvl = 0;

        UpgradeGun() = default;
        explicit UpgradeGun(int level) : SoftTask(Type::UpgradeWeapon), desiredLvl(level) {}
        void AddProgress(int level, const Data& data) override;
        std::string GetLocalizedTitle() const override;
        DESCRIBE(UpgradeGun, (SoftTask), (desiredLvl))
    };

    // Any upgrade; with a level it looks at how many pieces have that.
    class UpgradeArmor : public SoftTask {
    public:
        int desiredLvl = 0;

        UpgradeArmor() = default;
        explicit UpgradeArmor(int level);
        void AddProgress(int, const Data& data) override;
        std::string GetLocalizedTitle() const override;
        DESCRIBE(UpgradeArmor, (SoftTask), (desiredLvl))
    };

    // The level of the armor itself is among the data.
    class UpgradeSpecificArmor : public UpgradeArmor {
    public:
        int ArmorLevel = 0;

        UpgradeSpecificArmor() = default;
        UpgradeSpecificArmor(int armorLevel, int level) : UpgradeArmor(level), ArmorLevel(armorLevel) {
            progressCurrent = 0;
        }
        void AddProgress(int, const Data& data) override;
        std::string GetLocalizedTitle() const override;
        DESCRIBE(UpgradeSpecificArmor, (UpgradeArmor), (ArmorLevel))
    };

    // The new level of what he makes on the island.
    class UpgradeBattleRoyalePrint : public BattleRoyaleSoftTask {
    public:
        std::vector<int> NeededUpgradeData{0};  // one level

        UpgradeBattleRoyalePrint() = default;
        explicit UpgradeBattleRoyalePrint(int level)
            : BattleRoyaleSoftTask(Type::BattleRoyale_UpgradeBluePrint), NeededUpgradeData{level} {}
        void AddProgress(int level, const Data& data) override;
        std::string GetLocalizedTitle() const override;
        DESCRIBE(UpgradeBattleRoyalePrint, (BattleRoyaleSoftTask), (NeededUpgradeData))

    private:
        int NeededLevel() const { return NeededUpgradeData.empty() ? 0 : NeededUpgradeData.front(); }
    };

    // --- Others

    // The address, which it then opens.
    class GoToWeb : public SoftTask {
    public:
        std::string url;

        GoToWeb() = default;
        explicit GoToWeb(std::string url) : SoftTask(Type::GoToWeb), url(std::move(url)) {}
        void AddProgress(int addValue, const Data& data) override;
        DESCRIBE(GoToWeb, (SoftTask), (url))
    };

    // A day of the marathon.
    class MarathonTask : public SoftTask {
    public:
        MarathonTask() = default;
        MarathonTask(PrizeType prize, int count);
        DESCRIBE(MarathonTask, (SoftTask), ())
    };

    // Three steps. The prize comes by itself.
    class DailyBlock : public SoftTask {
    public:
        static inline HandlerList<> onCompleted;

        DailyBlock() = default;
        DailyBlock(PrizeType prize, std::string item, int count);
        void AddProgress(int addValue, const Data& data) override;
        DESCRIBE(DailyBlock, (SoftTask), ())
    };
}
