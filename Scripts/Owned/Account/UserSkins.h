#pragma once
#include "Dal/DAL/Api/SkinsAPI.h"
#include "OwnedItems.h"

// The skins that the player owns, and the one that he wears.
class UserSkins : public OwnedItems<UserSkins, Marrow::Legacy::Skins::UserSkin> {
public:
    static constexpr DAL::Routes Server = DAL::Legacy::SkinsAPI::Simple;
    static constexpr bool SendsAll = false;

    using SkinType = Marrow::Legacy::Skins::SkinType;
    using State = Marrow::Legacy::Skins::SkinState;
    static constexpr int16_t DEFAULT_SKIN_ID = 1;

    static inline State SkinState{DEFAULT_SKIN_ID, SkinType::Simple};  // also under a suit
    BEGINS_ANEW(SkinState)
    static void SetSkinState(const State& worn);  // without telling the server; a suit goes over the skin
    static inline HandlerList<> OnSkinChanged;

    static Routine LoadData();  // the painted ones too, and what is worn
    static bool HasSkin(const std::string& uglyName) { return Has(uglyName); }
    static void AddSkin(const std::string& uglyName) { Add(uglyName); }
    static void Equip(const std::string& uglyName);
    static bool IsWorn(const std::string& uglyName);  // and to be seen: no suit covers it
    static void SaveUsed();                           // or the suit over it

    // What others are told of the look: the name of a skin, or the whole picture of a painted one.
    static std::string GetUglyNameCurrentSkin();
    static std::string GetUglyNameById(int id) { return "skin" + std::to_string(id); }

private:
    static Routine LoadUsedData();
    static ServerCopy _worn;
};
extern template class OwnedItems<UserSkins, Marrow::Legacy::Skins::UserSkin>;
