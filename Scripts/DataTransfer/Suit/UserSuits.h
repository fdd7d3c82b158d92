#pragma once
#include <functional>
#include <string>
#include <vector>

#include "Engine/Content/Templates.h"
#include "Engine/Events/HandlerList.h"
#include "ServerCopy.h"
#include "ShopItem.h"
#include "Singleton.h"

// The suits that the player owns, and the one that he wears over his skin.
class UserSuits : public Singleton<UserSuits> {
public:
    static constexpr int DEFAULT_SUIT = 0;  // none
    int CurrentSuit = DEFAULT_SUIT;
    HandlerList<> OnCurrentSuitUpdate;

    static Routine LoadData();
    bool IsDefaultSuit() const { return CurrentSuit == DEFAULT_SUIT; }
    bool IsHasSuit(const std::string& key) const;
    void AddSuit(const std::string& key);  // and puts it on
    void EquipSuit(int suitId);            // 0 takes it off

    static std::string GetSuitPath(int suitId);
    static Template GetSuitObject(int suitId) { return Template(GetSuitPath(suitId)); }
    static bool IsSupportSkins(int suitId) { return suitId == DEFAULT_SUIT; }  // a suit hides the skin

private:
    void SaveData() const;
    std::vector<int> _owned;
    static ServerCopy _copy;
};

// The suits of the shop.
class ServerSuitData : public Singleton<ServerSuitData> {
public:
    const std::vector<ShopItem>& AllSuits();

private:
    std::vector<ShopItem> _all;
};
