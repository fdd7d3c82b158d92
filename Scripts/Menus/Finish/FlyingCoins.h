#pragma once
#include "Engine/Interface/Widget.h"

// Coins that fly through their widget, from its lower left corner to its upper right one: it lies between the place
// where they come from and the purse. They keep above the straight way: below it stands how many they are.
class FlyingCoins : public Widget {
public:
    static constexpr float Way = 0.55f;  // seconds of each

    void Fly(int coins);  // a picture for each, up to a handful

private:
    struct Coin {
        float start = 0, bend = 0;  // seconds; how far it flies off the straight way
    };
    std::vector<Coin> _coins;
    float _time = 0;

    void OnFrame() override;
    void Draw(Brush& brush) override;

    DESCRIBE(FlyingCoins, (Widget), (Fly))
};
