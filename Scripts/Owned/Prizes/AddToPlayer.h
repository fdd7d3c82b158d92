#pragma once
#include <string>

// Gives the player something, or takes money from him: the one way for
// whatever rewards and sells. What it answers is whether it was done.
class AddToPlayer {
public:
    // A negative number spends. More than there is can't be spent. What is too much for a purse fills it up.
    static bool AddCoins(int coins);
    static bool AddEnergy(int energy);  // gems
    static bool AddBuildModules(int modules);
    static bool AddRoyaleTags(int tags);
    static bool AddUpgradePoints(int points);
    static void AddScore(int score);
    static void AddKeys(int keys);
    static void TakeMoney(const std::string& gift);  // that had to wait until the balance was loaded: see ServerCopy

    // These do nothing without a network.
    static void AddWeapon(const std::string& weapon);  // and equips it
    static void AddArmor(const std::string& armor);    // and puts it on
    static void AddEmotion(const std::string& emotion);

    static bool UpgradeItemNow(const std::string& prizeId);  // of something that he owns

    // What the player picks up in battle is his only there.
    static void GiveGunInBattle(const std::string& weapon, int ammo);  // 0: as many rounds as it begins with
    static void GiveArmorInBattle(const std::string& armor);
};
