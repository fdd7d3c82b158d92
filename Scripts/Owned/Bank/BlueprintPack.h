#pragma once
#include "BlueprintController.h"
#include "Engine/Drawing/Texture.h"
#include "Price.h"
#include "Prize.h"

// So many blueprints of a rank, from 0.
struct Blueprint {
    int rank = 0, count = 0;

    Texture GetTexture() const {
        return Texture::Load("BattleRoyalRes/PrintPackIcons/weapon_box_" + std::to_string(rank + 1));
    }
    std::string GetLocalizedTitle() const;
};

// A pack of blueprints, as its table describes it: so many of each rank. Which ones, chance decides when it is bought.
// For those that the player has no use for he gets gems back.
class BlueprintPack {
public:
    explicit BlueprintPack(const std::string& packKey);

    std::string key, titleLocKey;
    Price price;  // always in gems
    std::vector<Blueprint> prints;

    bool IsOfUse() const;  // the player can use at least one of them
    int Grade() const;     // 1 to 5: the best rank in it

    struct Contents {
        std::vector<BattleRoyale::Item*> items;
        int compensation = 0;  // gems
        std::vector<Prize> Prizes() const;
    };
    std::optional<Contents> Buy() const;  // what came out; none when it wasn't sold
    Contents Open() const;                // one that he was given

private:
    Contents Draw() const;
    static void Give(const Contents& drawn);
};
