#pragma once
#include "Engine/Events/HandlerList.h"

// What the slots of weapons and armor on the battle's screen listen to.
class Inventory {
public:
    static inline HandlerList<> onUpdateSlots;  // their contents have changed
    static void UpdateData() { onUpdateSlots(); }
};

class InventorySlot {
public:
    static inline HandlerList<int> onSelect;  // the slot, from 0
};
