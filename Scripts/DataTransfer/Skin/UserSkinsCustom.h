#pragma once
#include <map>
#include <string>

#include "Engine/Drawing/Material.h"
#include "ServerCopy.h"

// The skins that the player has painted, as pictures in text.
class UserSkinsCustom {
public:
    static const std::string& DEFAULT_SKIN_DATA();  // a blank one

    static Routine LoadData();
    static bool HasSkin(const std::string& uglyName);
    static void AddSkin(const std::string& uglyName, const std::string& data);
    static void AddBlankSkin(const std::string& uglyName);  // what is painted already stays
    static void Equip(const std::string& uglyName);
    static const std::string& GetStringTexture(int id);  // the blank one when it is not owned
    static Material GetMaterial(const std::string& uglyName);

private:
    static void SaveData();
    static inline std::map<int16_t, std::string> _owned;
    static ServerCopy _copy;
};
