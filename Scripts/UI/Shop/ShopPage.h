#pragma once
#include <algorithm>

#include "Engine/Interface/Interface.h"
#include "ItemLoader.h"
#include "ShopNotifier.h"

// The way to a page of the shop. It shows the best of what one can have there.
class ShopPage : public Component {
public:
    void Show(const std::string& category, const std::string& page, const std::string& title) const {
        _title->SetText(title);
        _new->SetActive(ShopNotifier::IsAnyNew(category, page));
        std::vector<ShopItem> items = ItemLoader::GetPage(category, page);
        const auto closed = std::ranges::partition(items, &ShopItem::IsOpen);
        if (closed.begin() != items.begin()) items.erase(closed.begin(), items.end());
        if (!items.empty()) _picture->SetTexture(std::ranges::max_element(items, {}, &ShopItem::OpenLevel)->Picture());
    }

private:
    Ref<Label> _title;
    Ref<TextureWidget> _picture;
    Ref<SceneObject> _new;

    DESCRIBE(ShopPage, (Component), (), (_title, _picture, _new))
};
