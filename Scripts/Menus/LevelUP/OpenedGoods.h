#pragma once
#include "Engine/Engine.h"
#include "ShopItem.h"

// What new levels have opened in the shop, with the way there:
// the dearest of each kind, which stands for its whole set.
class OpenedGoods : public Component {
public:
    struct Good {
        std::string category;  // of the shop
        ShopItem item;
    };
    HandlerList<> onLeave;  // he goes to the shop

    // Of all levels after `before`, up to `level`.
    static std::vector<Good> Of(int before, int level, size_t most);
    void Show(int before, int level);

private:
    Ref<SceneObject> _slots, _slot;  // where they stand, and what they are copies of

    void GoTo(const Good& good) const;

    DESCRIBE(OpenedGoods, (Component), (Show), (_slots, _slot))
};
