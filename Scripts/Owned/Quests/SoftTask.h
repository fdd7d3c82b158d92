#pragma once
#include "Engine/Drawing/Texture.h"
#include "PrizeType.h"

namespace SoftTasks {
    // A small goal with a prize. The kinds with rules of their own derive from it, and stand in QuestKinds.h.
    class SoftTask {
    public:
        // What the player has to do. The numbers are stored.
        enum class Type {
            ReachLevel,
            SpendCoins,
            SpendGems,
            ConnectGooglePlay,
            OpenChest,
            UpgradeWeapon,
            UpgradeArmor,
            BuyHamsters,
            BuyWeapon,
            BuyArmor,
            ChangeSkin,
            GoToWeb,
            PlaySomeBattles,
            CompleteEveryMode,
            CreateMap,
            ChangeArmor,
            GetFullArmorSet,
            PlaceObjectsOnMap,
            CraftMapObject,
            GetSpecificItem,
            GetAllWeaponsTypes,
            Win,
            WinInARow,
            WinOnMap,
            WinInMode,
            WinArenaWave,
            KillEnemies,
            KillEnemiesWithPistol,
            KillEnemiesWithMelee,
            KillEnemiesWithAuto,
            KillEnemiesWithRifle,
            KillEnemiesWithHeavy,
            ThrowHamster,
            DailyBlock,
            MarathonTask,
            UseHealthPack,
            UseArmorPack,
            ThrowGrenade,
            BattleRoyale_GetPlaceinMode,
            BattleRoyale_UpgradeBluePrint,
            SpendKeys,
            BattleRoyale_GetAllGuns,
            BattleRoyale_GetAllArmor,
            GetBattleChest,
            GetScoreForBattle,
            KillEnemiesWithGrenade,
            UpgradeGrenade,
            RepairOurArmore,
            UpgradeHealthPack,
            BattleRoyale_GetBlueprintAfterBattle,
            BattleRoyale_GetMeterith,
            BattleRoyale_KillEnemiesWithVioletGun,
            BattleRoyale_Ringing,
            BattleRoyale_KillEnemies,
            BattleRoyale_Buildings,
            BattleRoyale_WearArmor,
            BattleRoyale_WearGun,
            KillEnemiesWithShortGun
        };
        // Where its button leads.
        enum class Pad {
            Shop,
            Bank,
            BattleArena,
            Stamina,
            Chest,
            MapEditor,
            Setting,
            Craft,
            Arena,
            Web,
            OnlineBattle,
            CustomMapsBattle,
            MyMapBattle,
            Battle,
            BattleRoyale,
            BattleRoyaleShop
        };
        using Data = std::vector<Value>;  // what a report says beside its number; each kind says what stands where

        int id = 0, level = 0;
        int progressCurrent = 0, progressWin = 0;
        int rewardCount = 0;
        PrizeType prizeType = PrizeType::GUN;
        std::string localization;    // the key of its title
        bool activated = true;       // its prize has not been taken yet
        bool replaced = false;       // kept for games that know it
        bool compareResult = false;  // progress is the best result, not a sum
        Type type = Type::MarathonTask;
        std::string prizeId;

        SoftTask() = default;
        explicit SoftTask(Type type) : type(type) {}
        virtual ~SoftTask() = default;
        virtual void AddProgress(int addValue, const Data& data);
        virtual void ResetProgress() { progressCurrent = 0; }
        virtual bool CheckProgressDone();
        virtual void GetReward(bool showPrizePanel);
        virtual Pad GetPadType() const;
        virtual Texture GetTexture() const;
        virtual std::string GetLocalizedTitle() const;
        bool IsReady() const { return progressCurrent >= progressWin; }

        // What is stored calls them "a" to "l", in this order. Those of derived classes keep their names, and each
        // class is named with its module: "SoftTasks.GoToWeb, Game".
        static std::string NameInJson(const std::string& field);
        DESCRIBE(SoftTask, (),
            (id, level, progressCurrent, progressWin, rewardCount, prizeType, localization, activated, replaced,
                compareResult, type, prizeId))

    protected:
        void Advance(int steps = 1);  // and tells the player when it is done
    };
    DESCRIBE_ENUM(SoftTask::Type,
        (ReachLevel, SpendCoins, SpendGems, ConnectGooglePlay, OpenChest, UpgradeWeapon, UpgradeArmor, BuyHamsters,
            BuyWeapon, BuyArmor, ChangeSkin, GoToWeb, PlaySomeBattles, CompleteEveryMode, CreateMap, ChangeArmor,
            GetFullArmorSet, PlaceObjectsOnMap, CraftMapObject, GetSpecificItem, GetAllWeaponsTypes, Win, WinInARow,
            WinOnMap, WinInMode, WinArenaWave, KillEnemies, KillEnemiesWithPistol, KillEnemiesWithMelee,
            KillEnemiesWithAuto, KillEnemiesWithRifle, KillEnemiesWithHeavy, ThrowHamster, DailyBlock, MarathonTask,
            UseHealthPack, UseArmorPack, ThrowGrenade, BattleRoyale_GetPlaceinMode, BattleRoyale_UpgradeBluePrint,
            SpendKeys, BattleRoyale_GetAllGuns, BattleRoyale_GetAllArmor, GetBattleChest, GetScoreForBattle,
            KillEnemiesWithGrenade, UpgradeGrenade, RepairOurArmore, UpgradeHealthPack,
            BattleRoyale_GetBlueprintAfterBattle, BattleRoyale_GetMeterith, BattleRoyale_KillEnemiesWithVioletGun,
            BattleRoyale_Ringing, BattleRoyale_KillEnemies, BattleRoyale_Buildings, BattleRoyale_WearArmor,
            BattleRoyale_WearGun, KillEnemiesWithShortGun))
}
