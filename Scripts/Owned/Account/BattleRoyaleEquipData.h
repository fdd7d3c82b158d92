#pragma once
#include <string>

// The parachutes, gliders and trails that the player owns, and the two that he falls with. Everybody has the plain
// ones. The server keeps the others with his blueprints.
class BattleRoyaleEquipData {
public:
    static constexpr int DEFAULT_FLIER = 0, DEFAULT_TRAIL = 14;
    static int NumberOf(const std::string& key);  // -1 when the tables have none
    static bool Has(const std::string& key);

    // What the player doesn't own on this account isn't used.
    static int CurFlierID() { return Current("br_user_cur_flier", DEFAULT_FLIER); }
    static int CurTrailID() { return Current("br_user_cur_trail", DEFAULT_TRAIL); }
    static bool IsItemEquip(int id) { return id == CurFlierID() || id == CurTrailID(); }
    static void AddItem(int id);  // and uses it at once
    static void Equip(int id);
    static void UnEquipFlier() { Equip(DEFAULT_FLIER); }
    static void UnEquipTrail() { Equip(DEFAULT_TRAIL); }

    static bool IsUserHaveItem(int id);
    static bool IsUserHaveLine() { return HasMoreThanPlain("Lines"); }
    static bool IsUserHaveFlier() { return HasMoreThanPlain("Fliers"); }
    static std::string GetNameById(int id);  // its key; empty when there is none
    static std::string GetSlotById(int id);  // "Fliers" or "Lines"

private:
    static int Current(const char* setting, int plain);
    static bool HasMoreThanPlain(const std::string& slot);
};
