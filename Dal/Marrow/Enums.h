/*
 * Fixes the numbers behind the enums that client and backend exchange, then describes many of them
 * by name. The enums come first, mostly one byte wide; the DESCRIBE_ENUM lists at the end repeat
 * their enumerators, so a new one has to be entered in both places to be described. Many enums
 * count on implicitly from their first number, so a new member goes to the end or gets a number of
 * its own.
 */
#pragma once
#include "Engine/Describe/Describe.h"

// The numbers that the backend and the client share. They are stored and sent: none may ever change.
namespace Marrow::Enums {
    // Not a closed set: DAL::OwnWords makes 1015 and 1016, and Friends makes 241 to 243, as
    // ErrorCode values without an enumerator here. Code that switches on it needs a default
    // branch.
    enum class ErrorCode : int32_t {
        NotError = 0,
        NotQuery = 3,  // an answer without an error code
        NotCorrectData = 10,
        ItemNotExist = 214,
        UserNotExist = 803,
        TokenNotValid = 1000,
        AccountOfHost = 1010,      // the one who signs in as a guest is known as a player of the server's own machine
        ChangedElsewhere = 1011,   // another game has changed the account since the change was made
        WaitsForRest = 1012,       // the change is kept until those are there that belong to it
        TooManyNewPlayers = 1013,  // from the address of the one who signs in for the first time
        TooManyComplaints = 1014,  // of him, or from his address
        ServerTimeout = 6001,
        NotCorrectParams = 6110,
        NullOutputParams = 6120,
        EmptyResponse = 7000
    };

    // Unknown is 1, so a zeroed Store matches no enumerator. The numbers have gaps, so write out
    // the number of a new store.
    enum class Store : uint8_t {
        Unknown = 1,
        GooglePlay = 2,
        IOS = 3,
        Quorvel = 4,
        Ravomart = 10,
        Apptoid = 11,
        EngineEditor = 13,
        Bazaar = 14,
        UDP = 15,
        Amazon = 16,
        FaceBook = 25,
        Vimo = 35,
        YandexWeb = 37,
        CreaGamesWeb = 38,
        VK = 39,
        OK = 40
    };
    // Shares many numbers with Store, such as 14, 16 and 37 to 40, but isn't the same set: 36
    // exists only here, 11 and 13 only there. Casting Store::Apptoid to Platform would give a
    // value without an enumerator.
    enum class Platform : uint8_t {
        Native = 1,
        GooglePlayGames = 2,
        GameCenter = 3,
        QuorvelID = 4,
        RavomartID = 10,
        Bazaar = 14,
        UDP_FL = 15,
        Amazon = 16,
        FaceBookID = 25,
        VimoID = 35,
        VimoGuest = 36,
        YandexWeb = 37,
        CreaGamesWeb = 38,
        VK = 39,
        OK = 40
    };
    // Counts on from 1: Russian is 2, Chinese 10, Arabic 12. A language put in the middle would
    // renumber all behind it.
    enum class Language : uint8_t {
        English = 1,
        Russian,
        German,
        Spanish,
        Korean,
        French,
        Portuguese,
        Japanese,
        Italian,
        Chinese,
        Thai,
        Arabic
    };
    // IOS is 2 here but 3 in Store, so the two can't be cast into each other.
    enum class PlatformOs : uint8_t { Android = 1, IOS, WebGL, MacOS };

    // A zeroed value means Free, not None: None is 100 and has to be set on purpose. The base is
    // one byte, so no number may exceed 255.
    enum class ItemType : uint8_t {
        Free = 0,
        Coins = 1,
        Energy = 2,
        Weapon = 4,
        Armor = 6,
        Skin = 7,
        Emotion = 8,
        Keys = 10,
        Vip = 12,
        Score = 13,
        Offer = 18,
        Health = 20,
        Tournament = 21,
        Grenade = 26,
        Consumable = 27,
        Chest = 35,
        Card = 36,
        Shard = 37,
        BuildModule = 38,
        Suite = 39,
        CraftBlock = 40,
        BrSkin = 41,
        BrArmor = 50,
        BrWeapon = 51,
        BrArmorUpgrade = 52,
        BrWeaponUpgrade = 53,
        BrGrenadeUpgrade = 54,
        BrGrenade = 55,
        BrPrintPack = 56,
        BrWeaponStyle = 57,
        ArmorUpgrade = 70,
        // Two names share 71, so a number read back can't tell which upgrade was meant, and a
        // switch can't have a case for both.
        WeaponUpgrade = 71,
        GrenadeUpgrade = 71,  // the same number as that of weapons
        None = 100,
        ChatItem = 101,
        ChatItemPack = 102,
        Real = 150
    };
    enum class ArmorSlot : uint8_t { Arms = 1, Head, Body, Legs };  // not the numbers of the battle's slots
    // Pistol is 1 and Grenade 6, in the same order as the fields of UserWeaponUsed.
    enum class WeaponSlot : uint8_t { Pistol = 1, Knife, Automatic, Rifle, Heavy, Grenade };
    // The absence of a bonus is 7, not 0.
    enum class ArmorBonus : uint8_t { Armor = 1, Attack, Regen, Speed, Jump, Health, NoBonus };
    enum class BrSkinSlot : uint8_t { Lines = 1, Fliers };
    enum class ChatItemType : uint8_t { Sticker = 1, TextStyle };
    enum class BotType : uint8_t { Gunner = 1, Melee };
    enum class Category : uint8_t { None = 0 };
    // Signed because Unknown is -1. Normal is 0, Legendary 1, Epic 2 and Rare 3, so a greater
    // number doesn't mean a higher rank.
    enum class Rank : int16_t { Unknown = -1, Normal, Legendary, Epic, Rare };

    enum class AdsServiceType : uint8_t { EngineAds = 1, Admob, Yandex, Res1, Res2, Res3, Res4 };
    // Runs from 1 to 13 at GemsWin, then jumps to 20. A name added behind CoinsWin without a
    // number would become 21.
    enum class VipBonusType : uint8_t {
        ExpWin = 1,
        CoinsLose,
        ExpLose,
        MatesCoins,
        MatesExp,
        RoomCreator,
        FastRespawn,
        VipArmors,
        VipGuns,
        VipSkins,
        UpgradeSlot,
        Time,
        GemsWin,
        CoinsWin = 20
    };
    // Counts from 0, while OfferWallState below counts from 1.
    enum class OfferWallType : uint8_t { None, IronSource, Fyber, Tapjoy, TallyPoint };
    enum class OfferWallState : uint8_t { Created = 1, Completed, Received };

    // NoLink is 6, not 0, which is why Friend sets it as its default by name.
    enum class FriendshipStatus : uint8_t {
        InviteSent = 1,
        InviteReceived,
        Friendship,
        InMyBalckList,
        InHisBlackList,
        NoLink,
        IsMutualBlackList
    };
    // Numbered apart from FriendshipStatus: 5 is DeleteLink here and InHisBlackList there.
    enum class FriendshipAct : uint8_t { SendInvite = 1, AcceptInvite, CancelInvite, ToBlackList, DeleteLink };
    enum class NewsType : uint8_t { Announcement = 1, Inner, All, Prize, Video };
    enum class PurchaseType : uint8_t { Simple, Valuable };
    // Not a count of purchases: Once is -1, NoLimit 0 and OnceADay 1. Compare by name, not by
    // size.
    enum class PurchaseLimitType : int16_t { Once = -1, NoLimit, OnceADay };

    // Narrower than the enum: the codes 1010 to 1014 aren't in this list. ArmorBonus, VipBonusType
    // and some others have no list at all.
    DESCRIBE_ENUM(ErrorCode,
        (NotError, NotQuery, NotCorrectData, ItemNotExist, UserNotExist, TokenNotValid, ServerTimeout, NotCorrectParams,
            NullOutputParams, EmptyResponse))
    DESCRIBE_ENUM(Store,
        (Unknown, GooglePlay, IOS, Quorvel, Ravomart, Apptoid, EngineEditor, Bazaar, UDP, Amazon, FaceBook, Vimo,
            YandexWeb, CreaGamesWeb, VK, OK))
    DESCRIBE_ENUM(Platform,
        (Native, GooglePlayGames, GameCenter, QuorvelID, RavomartID, Bazaar, UDP_FL, Amazon, FaceBookID, VimoID,
            VimoGuest, YandexWeb, CreaGamesWeb, VK, OK))
    DESCRIBE_ENUM(Language,
        (English, Russian, German, Spanish, Korean, French, Portuguese, Japanese, Italian, Chinese, Thai, Arabic))
    DESCRIBE_ENUM(PlatformOs, (Android, IOS, WebGL, MacOS))
    DESCRIBE_ENUM(ItemType,
        (Free, Coins, Energy, Weapon, Armor, Skin, Emotion, Keys, Vip, Score, Offer, Health, Tournament, Grenade,
            Consumable, Chest, Card, Shard, BuildModule, Suite, CraftBlock, BrSkin, BrArmor, BrWeapon, BrArmorUpgrade,
            BrWeaponUpgrade, BrGrenadeUpgrade, BrGrenade, BrPrintPack, BrWeaponStyle, ArmorUpgrade, WeaponUpgrade,
            GrenadeUpgrade, None, ChatItem, ChatItemPack, Real))
    DESCRIBE_ENUM(ArmorSlot, (Arms, Head, Body, Legs))
    DESCRIBE_ENUM(WeaponSlot, (Pistol, Knife, Automatic, Rifle, Heavy, Grenade))
    DESCRIBE_ENUM(Rank, (Unknown, Normal, Legendary, Epic, Rare))
    DESCRIBE_ENUM(AdsServiceType, (EngineAds, Admob, Yandex, Res1, Res2, Res3, Res4))
    DESCRIBE_ENUM(OfferWallType, (None, IronSource, Fyber, Tapjoy, TallyPoint))
    DESCRIBE_ENUM(OfferWallState, (Created, Completed, Received))
    DESCRIBE_ENUM(FriendshipStatus,
        (InviteSent, InviteReceived, Friendship, InMyBalckList, InHisBlackList, NoLink, IsMutualBlackList))
    DESCRIBE_ENUM(FriendshipAct, (SendInvite, AcceptInvite, CancelInvite, ToBlackList, DeleteLink))
    DESCRIBE_ENUM(NewsType, (Announcement, Inner, All, Prize, Video))
    DESCRIBE_ENUM(PurchaseType, (Simple, Valuable))
}
