#pragma once
#include "CurrencyType.h"
#include "Engine/Drawing/Texture.h"
#include "PrizeType.h"

// Something that a player is given, as configuration, gifts and quests write it.
struct Prize {
    PrizeType type = PrizeType::NONE;
    std::string prizeId;        // the item; empty for money
    std::string forcedTexture;  // a picture in place of its usual one
    int count = 0;

    std::string GetLocalizedTitle() const;  // without its count
    std::string GetName() const;            // "30 coins", "Lamp Oil ×3", or only the name of what one has once
    std::string GetKind() const;            // "Emote"; nothing for money
    Texture GetTexture() const;
    bool WeHaveThis() const;
    bool CanBeGiven() const;  // or whoever wrote it down has made a mistake
    // Answers whether the player has it now. It is his before anybody is told, so an
    // error of theirs changes nothing: whoever sells it can rely on that.
    bool Give() const;
    void ApplyReward(CurrencyLogCategory log) const;
    int GetCatalogID() const;  // the number that the server knows the item by; -1 when there is none

    DESCRIBE(Prize, (), (type, prizeId, forcedTexture, count))
};
