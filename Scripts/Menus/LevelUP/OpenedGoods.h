#pragma once
#include "Engine/Engine.h"
#include "ShopItem.h"

// What a new level has opened in the shop, with the way there: the dearest of each kind, which stands for its whole set.
class OpenedGoods : public Component {
public:
    struct Good {
        std::string category;  // of the shop
        ShopItem item;
    };
    HandlerList<> onLeave;  // he goes to the shop

    static std::vector<Good> Of(int level, size_t most);
    void Show(int level);

private:
    Ref<SceneObject> _slots, _slot;  // where they stand, and what they are copies of

    void GoTo(const Good& good) const;

    DESCRIBE(OpenedGoods, (Component), (Show), (_slots, _slot))
};
