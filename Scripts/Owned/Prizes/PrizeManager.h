#pragma once
#include "CurrencyType.h"
#include "Engine/Drawing/Texture.h"

enum class PrizeType : uint8_t;

// Hands over prizes and shows them. What makes up each kind stands in ItemKinds.cpp.
class PrizeManager {
public:
    // Nothing happens without a network.
    static void GetReward(PrizeType type, const std::string& itemId, int count, CurrencyLogCategory log);
    // Like "100 coins".
    static std::string GetLocalizedTitle(PrizeType type, const std::string& addCount, const std::string& itemId);
    static Texture GetTexture(PrizeType type, const std::string& itemId, const std::string& forceAnotherTexture = "");
    static bool CheckWeHaveThis(PrizeType type, const std::string& itemId);
    // What an item is, from the table that it stands in.
    static PrizeType GetItemType(const std::string& itemId);
};
