#pragma once
#include "ShopItem.h"

// A whole set of armor: its pieces, and those that the player lacks for one price. He gets all of them or none. After
// its season only what he has is left of one.
class ArmorSetOffer {
public:
    explicit ArmorSetOffer(const std::string& set);  // its key in the tables

    const std::vector<ShopItem>& Pieces() const { return _pieces; }
    std::vector<ShopItem> Missing() const;
    Price GetAllSetPrice() const;  // INVALID when he has them all
    bool IsOpen() const;           // he has the level for each that is missing
    bool Buy() const;              // and wears the whole set; who is refused has been told why

private:
    std::string _set;
    std::vector<ShopItem> _pieces;
};
