#pragma once
#include "Dal/DAL/Api/SkinsAPI.h"
#include "OwnedItems.h"

// The skins that the player has painted, as pictures in text.
class UserSkinsCustom : public OwnedItems<UserSkinsCustom, Marrow::Legacy::Skins::UserSkinCustom> {
public:
    static constexpr DAL::Routes Server = DAL::Legacy::SkinsAPI::Custom;
    static const std::string& DEFAULT_SKIN_DATA();  // a blank one

    static bool HasSkin(const std::string& uglyName) { return Has(uglyName); }
    static void AddSkin(const std::string& uglyName, const std::string& data);
    static void AddBlankSkin(const std::string& uglyName);  // what is painted already stays
    static bool IsWorn(const std::string& uglyName);        // and to be seen: no suit covers it
    static void Equip(const std::string& uglyName);
    static bool IsPainted(const std::string& uglyName);  // and saved; a blank one isn't
    // Blank ones don't count. Whoever has saved only such has painted one.
    static int CountPainted();
    static bool AreSent();                               // the services have all that he has saved
    static const std::string& GetStringTexture(int id);  // the blank one when it is not owned

private:
    static Marrow::Legacy::Skins::UserSkinCustom Painted(const std::string& uglyName, const std::string& data);
};
extern template class OwnedItems<UserSkinsCustom, Marrow::Legacy::Skins::UserSkinCustom>;
