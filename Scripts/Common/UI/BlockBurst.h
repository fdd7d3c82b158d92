#pragma once
#include "Engine/Interface/Widget.h"

// Little blocks that fly out of the middle of their widget when it appears, for a reason to be glad.
class BlockBurst : public Widget {
public:
    int count = 44;
    float seconds = 1.4f;

private:
    struct Block {
        Vector2 way;  // units a second at first, y down
        float size = 0;
        ::Color color;
    };
    std::vector<Block> _blocks;
    float _time = 0;

    void OnActivated() override;
    void OnFrame() override;
    void Draw(Brush& brush) override;

    DESCRIBE(BlockBurst, (Widget), (count, seconds))
};
