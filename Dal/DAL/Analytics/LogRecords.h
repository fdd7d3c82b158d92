#pragma once
#include "Dal/Marrow/Enums.h"

// How the backend counts purchases, advertisements, chests and the steps of the training. The numbers are its own.
namespace DAL::Analytics {
    enum class IapEventType : uint8_t { FirstIAP = 1, SecondIAP, ThirdIAP, SimplePurchase };

    // Where advertisements are shown. Those that begin are counted
    // beside those that were seen, by numbers of their own.
    template <int16_t first>
    struct AdsPlaces {
        enum class Type : int16_t {
            FreeCurrencyGold = first,
            FreeCurrencyCrystal,
            GroupFightAdv,
            CapturePointAdv,
            BattleRoyalAdv,
            TimeUpgradeAdv,
            TaskRefreshAdv,
            TestItemAdv,
            ArenaReliveAdv,
            ChestRareAdv,
            BuildModulesAdv,
            InterAdv
        };
    };
    using AdsEventType = AdsPlaces<201>::Type;
    using AdsEventStartType = AdsPlaces<251>::Type;

    enum class ChestEvenType : int16_t { RareChest = 501, EpicChest, LegendaryChest, RoyalChest };
    enum class TutorEventType : int16_t {
        PrivacyAccept = 101,
        ReturnAccount,
        NewAccount,
        TutorSkipTutorial,
        TutorWakeUp,
        TutorMoveToArrow,
        TutorFeedCat,
        TutorFridgeOpen,
        TutorNewWorld,
        TutorNameAccept,
        TutorTalkSergeant,
        TutorShooting,
        TutorTalkFairyBroMan,
        TutorGrenadeThrow,
        TutorDestroyAllTargets,
        TutorBigDoorOpen,
        TutorButtonJump,
        TutorEndTutorialBattle,
        TutorTakeBodySimple
    };

    struct IapLogInfo {
        Marrow::Enums::Store Store{};
        Analytics::IapEventType IapEventType{};
        int16_t DayNumber = 0;
        float WinRateBuy = 0, WinRateLast10 = 0;
        uint8_t PlayerLevelOnBuy = 0;
        std::string PurchaseName;
    };
    struct AdsLogInfo {
        Analytics::AdsEventType AdsEventType{};
        int16_t DayNumber = 0;
        uint8_t PlayerLevel = 0;
    };
}
