/*
 * Holds a table that is fixed at compile time and has no behaviour of its own: nothing here opens,
 * copies or checks a file. Whoever reads it walks over the pairs and does the work.
 */
#pragma once
#include <string>
#include <utility>

// Files that the edition for Quorvel replaces, and the folder that each goes to. Only its build reads this.
class QuorvelTexturesList {
public:
    // The file name comes first and the folder second. Both are plain C strings, so the compiler
    // won't notice when they are swapped. The length follows from the rows, which lets a row be
    // added without changing a count.
    static constexpr std::pair<const char*, const char*> Files[] = {
        {"Atlas_Level_1NEW.png", ""},
        {"Atlas_Level_2NEW.png", ""},
        {"ZN_Atlas.png", ""},
        {"ZN_Skins.png", ""},
        {"Crazy_Closed.png", ""},
        {"Crazy_Open.png", ""},
        {"CrazyMan.FBX", ""},
        {"CrazyMan.FBX.meta", ""},
        {"Fairy.png", ""},
        {"fff.png", ""},
        {"I_am_an_artist.png", ""},
        {"I_can_afford.png", ""},
        {"materei_voyaka.png", ""},
        {"KDS_atlas_1.png", ""},
        {"oh.png", ""},
        {"YT_Atlas_1.png", ""},
        {"YT_Atlas_2.png", ""},
        {"YT_Atlas_Map 1.png", ""},
        {"YT_GF_Transparent.png", ""},
        {"upgrade_fail.png", ""},
        {"upgrade_success.png", ""},
        {"upgrade_success_plus.png", ""},
        {"W_1.png", ""},
        {"skin13.png", ""},
        {"skin16.png", ""},
        {"skin18.png", ""},
        {"skin20.png", ""},
        {"skin24.png", ""},
        {"skin26.png", ""},
        {"skin27.png", ""},
        {"skin28.png", ""},
        {"PixelFontInterface1.ttf", ""},
        {"BattleRoyale1.png", ""},
        {"skin_bot1.png", ""},
        {"skin_bot8.png", ""},
        {"AndroidManifest.xml", "/Plugins/Android/"},
        {"RelayServerSettings", ""},
    };
};
