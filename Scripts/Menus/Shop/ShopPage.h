#pragma once
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"

// A page of the shop as its category shows it: its name, the best of its goods, and the way to all of them.
class ShopPage : public Component {
public:
    // Few are all there; of many those that fill a line.
    static size_t RoomFor(size_t count) { return count <= 8 ? count : 4; }

    const Ref<SceneObject>& Goods() const { return _goods; }
    const Ref<Button>& All() const { return _all; }
    void Show(const std::string& title, size_t count) const {
        _title->SetText(title);
        _all->Object()->SetActive(RoomFor(count) < count);
        _count->SetText(Localization::Text("shop.all", int(count)));
    }

private:
    Ref<Label> _title, _count;
    Ref<Button> _all;
    Ref<SceneObject> _goods;

    DESCRIBE(ShopPage, (Component), (), (_title, _count, _all, _goods))
};
