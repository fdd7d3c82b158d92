#pragma once
#include "Dal/DAL/Api/SkinsAPI.h"
#include "Engine/Content/Templates.h"
#include "OwnedItems.h"

// The suits that the player owns, and the one that he wears over his skin.
class UserSuits : public OwnedItems<UserSuits, Marrow::Legacy::Skins::UserSuite> {
public:
    static constexpr DAL::Routes Server = DAL::Legacy::SkinsAPI::Suites;
    static constexpr int DEFAULT_SUIT = 0;  // none
    int CurrentSuit = DEFAULT_SUIT;
    HandlerList<> OnCurrentSuitUpdate;

    bool IsDefaultSuit() const { return CurrentSuit == DEFAULT_SUIT; }
    bool IsHasSuit(const std::string& key) const { return Has(key); }
    void AddSuit(const std::string& key);  // and puts it on
    void EquipSuit(int suitId);            // 0 takes it off

    static std::string GetSuitPath(int suitId);
    static Template GetSuitObject(int suitId) { return Template(GetSuitPath(suitId)); }
    static bool IsSupportSkins(int suitId) { return suitId == DEFAULT_SUIT; }  // a suit hides the skin
};
extern template class OwnedItems<UserSuits, Marrow::Legacy::Skins::UserSuite>;
