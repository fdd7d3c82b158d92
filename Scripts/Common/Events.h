#pragma once
#include "Engine/Events/HandlerList.h"
#include "Engine/Maths/Vector.h"

class RelayPlayer;
class RelayProperties;
class VirtualPlayer;
struct Price;

// A notice that anyone can hear of, and that only Events tells.
template <class... A>
class Event {
public:
    void Add(const Handler<A...>& handler) { _handlers.Add(handler); }
    void Remove(const Handler<A...>& handler) { _handlers.Remove(handler); }

private:
    friend class Events;
    void operator()(A... arguments) const { _handlers(arguments...); }
    HandlerList<A...> _handlers;
};

// The notice board of the game: what happens in one part and concerns others that don't know it.
// Whoever listens adds a handler; it drops out by itself when its
// owner is destroyed. Each notice is told by the operation beside it.
class Events {
    using Player = const std::shared_ptr<VirtualPlayer>&;
    using RoomPlayer = const std::shared_ptr<RelayPlayer>&;

public:
    // --- The player and the fight
    static inline Event<> onPickupHealth, onPickupArmor, onMyPlayerDeath, onMyPlayerDeathDelayed, onChangeControl;
    static void OnPickupHealth() { onPickupHealth(); }
    static void OnPickupArmor() { onPickupArmor(); }
    static void OnMyPlayerDeath() { onMyPlayerDeath(); }
    static void OnMyPlayerDeathDelayed() { onMyPlayerDeathDelayed(); }
    static void OnChangeControl() { onChangeControl(); }

    static inline Event<const std::string&> onWeaponChanged, onWeaponAmmoChanged, onItemChanged;
    static void OnWeaponChanged(const std::string& weapon) { onWeaponChanged(weapon); }
    static void OnWeaponAmmoChanged(const std::string& weapon) { onWeaponAmmoChanged(weapon); }
    static void OnItemChanged(const std::string& item) { onItemChanged(item); }

    static inline Event<bool> onScopeActivate;
    static void OnScopeActivated(bool on) { onScopeActivate(on); }
    static inline Event<const Vector3&, float, bool, bool> onAddHitLabel;  // damage, on the head, on armor
    static void AddHitLabel(const Vector3& place, float damage, bool head, bool armor) {
        onAddHitLabel(place, damage, head, armor);
    }
    static inline Event<int> changeTeamColor;
    static void ChangeTeamColor(int team) { changeTeamColor(team); }

    // Words that parts understand who know nothing else of each other: "Finish", "Replay", "WearArmor" ...
    static inline Event<const std::string&> broadcastString;
    static void BroadcastString(const std::string& word) { broadcastString(word); }

    // --- The match, the room and the bots
    static inline Event<Player, Player, const std::string&> OnPlayerKill;  // killer, target, the killer's weapon
    static void PlayerKill(Player killer, Player target, const std::string& weapon) {
        OnPlayerKill(killer, target, weapon);
    }
    static inline Event<Player> OnBotDie;
    static void BotDie(Player bot) { OnBotDie(bot); }
    static inline Event<> botsRefreshTargets;
    static void BotsRefreshTargets() { botsRefreshTargets(); }

    static inline Event<RoomPlayer> onPlayerConnected, onPlayerDisonnected;
    static void OnPlayerConnected(RoomPlayer player) { onPlayerConnected(player); }
    static void OnPlayerDisonnected(RoomPlayer player) { onPlayerDisonnected(player); }
    static inline Event<RoomPlayer, const RelayProperties&> onPlayerPropertiesChange;
    static void OnPlayerPropertiesChange(RoomPlayer player, const RelayProperties& changed) {
        onPlayerPropertiesChange(player, changed);
    }

    static inline Event<> OnCustomRoomPropertiesChanged, onMyPlayerDisconnected, OnBattleRoyalEnd, cancelButton;
    static void CustomRoomPropertiesChange() { OnCustomRoomPropertiesChanged(); }
    static void OnMyPlayerDisconnected() { onMyPlayerDisconnected(); }
    static void BattleRoyalEnd() { OnBattleRoyalEnd(); }
    static void CancelButton() { cancelButton(); }

    // For screens and whatever else stops with it. Only the match itself tells them, once and when it is true: whoever
    // wants it to end asks it, by ForceCompleteMatch. How it went for the player are Deeds.
    static inline Event<> OnMatchStarted, OnMatchCompleted, OnMatchAbandoned;
    // The player goes, out of a match that runs or from the result of one that is over.
    static inline Event<> onBattleLeft;
    static void BattleLeft() { onBattleLeft(); }

    // --- What the player owns and buys
    static inline Event<const std::string&> onPurchaseStart, onPurchaseEnd;  // the product
    static void OnPurchaseStart(const std::string& product) { onPurchaseStart(product); }
    static void OnPurchaseEnd(const std::string& product) { onPurchaseEnd(product); }
    static inline Event<const Price&> onCurrencyChange;
    static void ChangeCurrencyEvent(const Price& change) { onCurrencyChange(change); }
    static inline Event<int> onNewLevel;
    static void OnNewLevel(int level) { onNewLevel(level); }

    static inline Event<> OnRefreshCurrency, onShopCurrentItemUpdate, onResetShopCharacter;
    static inline Event<> OnCustomSkinUpdated, onVipStatusUpdated, onUpdateCraftInfo;
    static void RefreshCurrency() { OnRefreshCurrency(); }
    static void ShopCurrentItemUpdate() { onShopCurrentItemUpdate(); }
    static void OnResetShopCharacter() { onResetShopCharacter(); }
    static void CustomSkinUpdate() { OnCustomSkinUpdated(); }
    static void VipStatusUpdate() { onVipStatusUpdated(); }
    static void UpdateCraftInfo() { onUpdateCraftInfo(); }

    // --- The start and the options
    static inline Event<> OnConfigLoaded, waitServerTime, GameDataDownloaded;
    static void ConfigLoaded() { OnConfigLoaded(); }
    static void ServerTimeReceived() { waitServerTime(); }
    static void OnGameDataDownloaded() { GameDataDownloaded(); }
    static inline Event<int, int> OnChangeResolution;
    static void ChangeResolution(int width, int height) { OnChangeResolution(width, height); }

    // --- Told by whoever changes these values. onReplay: this machine's player is there, for the first time or again.
    static inline HandlerList<> onReplay, onHealthChanged, onArmorChanged;
    static inline HandlerList<float> onMyPlayerDamaged;

private:
    friend class BaseMatchController;
    static void MatchStarted() { OnMatchStarted(); }
    static void MatchCompleted() { OnMatchCompleted(); }
    static void MatchAbandoned() { OnMatchAbandoned(); }
};
