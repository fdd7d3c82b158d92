#pragma once
#include "ShopItem.h"

// One value of an item as the shop shows it, such as "Fire rate 4.3", and by how much its next upgrade raises it, once one has it.
struct InfoParameterData {
    std::string LocalizationKey, Value;
    int Gain = 0;

    static std::vector<InfoParameterData> Of(const ShopItem& item);
};
