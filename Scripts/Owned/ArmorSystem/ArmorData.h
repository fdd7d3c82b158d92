#pragma once
#include "ArmorSet.h"
#include "Engine/Events/HandlerList.h"
#include "Engine/Routines/Routine.h"
#include "ServerCopy.h"
#include "Singleton.h"

// What the server knows the player to wear.
class ArmorData : public Singleton<ArmorData> {
public:
    static Routine LoadData();
    static ServerCopy Copy;
    static inline HandlerList<const ArmorSet&> onLoaded;
    void SaveData() const;

    void Use(const std::string& setName, ArmorSlot slot);  // an unknown piece changes nothing
    void Use(const ArmorSet& set) { _used = set; }
    std::string GetArmor(ArmorSlot slot) const { return _used.GetSetNameInSlot(slot); }
    const ArmorSet& GetUsedSet() const { return _used; }
    void ResetUsed() { _used = {}; }

private:
    static int IdOf(const std::string& setName, ArmorSlot slot);  // -1 when there is no such piece
    ArmorSet _used;
};
