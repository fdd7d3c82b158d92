/*
 * Draws coins on their way across the widget. Fly gives each picture a start and a bend, OnFrame
 * moves one clock shared by them, and Draw finds each place from that clock alone.
 */
#include "FlyingCoins.h"

#include "Engine/Engine.h"
#include "Engine/Interface/Brush.h"
#include "Engine/Interface/Style.h"

void FlyingCoins::Fly(int coins) {
    constexpr int handful = 14;
    _time = 0;
    _coins.clear();
    // Fourteen pictures set out within 0.045 * 13 = 0.585 seconds, whatever the number of coins
    // above that.
    for (int i = 0; i < std::min(coins, handful); i++)
        _coins.push_back({0.045f * float(i), Random::Between(15.f, 120.f)});
}

void FlyingCoins::OnFrame() {
    if (_coins.empty()) return;
    _time += std::min(Time::RealDelta(), 1 / 30.f);
    if (_time > _coins.back().start + Way) _coins.clear();
    Redraw();
}

// Slowly at first, and smaller toward the purse.
void FlyingCoins::Draw(Brush& brush) {
    const Vector2 size = LocalSize();
    for (const Coin& coin : _coins) {
        const float share = (_time - coin.start) / Way;
        if (share <= 0 || share >= 1) continue;
        const float way = share * share * (3 - 2 * share);
        // Nothing at both ends and the full bend half way: 4 * 0.5 * 0.5 = 1.
        const float aside = 4 * way * (1 - way) * coin.bend;
        const float wide = 28 - 8 * way;
        const float x = size.x * way - aside - wide / 2, y = size.y * (1 - way) - aside - wide / 2;
        brush.Sprite("icon coins", {x, y, wide, wide}, Style::ColorOf("money"));
    }
}
